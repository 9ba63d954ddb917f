export interface Point {
	x: number;
	y: number;
}

/** Transform of the content: scaled from its upper left corner, then moved. */
export interface View extends Point {
	factor: number;
}

export interface Size {
	width: number;
	height: number;
}

export interface Area extends Size {
	/** Size of the image that is centred in the content. Panning stops at the image's edges. */
	picture?: Size;
}

export const WHOLE: View = { factor: 1, x: 0, y: 0 };

/** Smallest and largest offset at which the image leaves no gap. */
function rangeOf(size: number, picture: number, factor: number): [number, number] {
	const room = Math.max(0, size - picture * factor) / 2;
	const start = ((size - picture) / 2) * factor;
	return [size - room - start - picture * factor, room - start];
}

const within = (value: number, [min, max]: [number, number]) => Math.min(max, Math.max(min, value));

function clampView({ factor, x, y }: View, { width, height, picture }: Area): View {
	return {
		factor,
		x: within(x, rangeOf(width, picture?.width ?? width, factor)),
		y: within(y, rangeOf(height, picture?.height ?? height, factor))
	};
}

/** Zooms by a factor within the limits. The content under the point `at` doesn't move. */
export function zoom(view: View, by: number, at: Point, area: Area, limits: [number, number]) {
	const factor = within(view.factor * by, limits);
	const growth = factor / view.factor;
	const x = at.x - (at.x - view.x) * growth;
	const y = at.y - (at.y - view.y) * growth;
	return clampView({ factor, x, y }, area);
}

export function move(view: View, by: Point, area: Area): View {
	return clampView({ ...view, x: view.x + by.x, y: view.y + by.y }, area);
}

/** Tolerance in px, because users rarely pan exactly to the edge. */
const EDGE_MARGIN = 8;

/** Whether the image's left and right edges are visible, or almost. */
export function edges({ factor, x }: View, { width, picture }: Area) {
	const [min, max] = rangeOf(width, picture?.width ?? width, factor);
	const margin = EDGE_MARGIN * factor;
	return { left: max - x <= margin, right: x - min <= margin };
}
