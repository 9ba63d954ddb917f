export interface Point {
	x: number;
	y: number;
}

/** How content that fills an area is shown in it: enlarged from its corner, then moved. */
export interface View extends Point {
	factor: number;
}

export interface Size {
	width: number;
	height: number;
}

export interface Area extends Size {
	/** In the middle of the content, where it doesn't fill that. Nobody wants to see what is around. */
	picture?: Size;
}

export const WHOLE: View = { factor: 1, x: 0, y: 0 };

/** How far content can be moved along one side before its picture leaves a gap. */
function rangeOf(size: number, picture: number, factor: number): [number, number] {
	const room = Math.max(0, size - picture * factor) / 2;
	const start = ((size - picture) / 2) * factor;
	return [size - room - start - picture * factor, room - start];
}

const within = (value: number, [min, max]: [number, number]) => Math.min(max, Math.max(min, value));

function keepInside({ factor, x, y }: View, { width, height, picture }: Area): View {
	return {
		factor,
		x: within(x, rangeOf(width, picture?.width ?? width, factor)),
		y: within(y, rangeOf(height, picture?.height ?? height, factor))
	};
}

/** Enlarges by `by` within the limits; what lies under `at` stays there. */
export function zoom(view: View, by: number, at: Point, area: Area, limits: [number, number]) {
	const factor = within(view.factor * by, limits);
	const growth = factor / view.factor;
	const x = at.x - (at.x - view.x) * growth;
	const y = at.y - (at.y - view.y) * growth;
	return keepInside({ factor, x, y }, area);
}

export function move(view: View, by: Point, area: Area): View {
	return keepInside({ ...view, x: view.x + by.x, y: view.y + by.y }, area);
}

/** Fingers don't hit an edge exactly. */
const EDGE_MARGIN = 8;

/** Which sides of the picture are in sight, or nearly. */
export function edges({ factor, x }: View, { width, picture }: Area) {
	const [min, max] = rangeOf(width, picture?.width ?? width, factor);
	const margin = EDGE_MARGIN * factor;
	return { left: max - x <= margin, right: x - min <= margin };
}
