export interface Point {
	x: number;
	y: number;
}

/** How content that fills an area is shown in it: enlarged from its corner, then moved. */
export interface View extends Point {
	factor: number;
}

export interface Area {
	width: number;
	height: number;
}

export const WHOLE: View = { factor: 1, x: 0, y: 0 };

/** Content never leaves a gap at the edges of its area. */
function keepInside({ factor, x, y }: View, { width, height }: Area): View {
	const within = (value: number, size: number) => Math.min(0, Math.max(size * (1 - factor), value));
	return { factor, x: within(x, width), y: within(y, height) };
}

/** Enlarges by `by` within the limits; what lies under `at` stays there. */
export function zoom(view: View, by: number, at: Point, area: Area, [min, max]: [number, number]) {
	const factor = Math.min(max, Math.max(min, view.factor * by));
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

/** Which sides of the content are in sight, or nearly. */
export function edges({ factor, x }: View, { width }: Area): { left: boolean; right: boolean } {
	const margin = EDGE_MARGIN * factor;
	return { left: -x <= margin, right: x - width * (1 - factor) <= margin };
}
