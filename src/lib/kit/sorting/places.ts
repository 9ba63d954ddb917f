export interface Point {
	x: number;
	y: number;
}

/** Position and size of an item in its list, in px. */
export interface Box extends Point {
	width: number;
	height: number;
}

export interface Move {
	from: number;
	to: number;
}

/** Returns the list with one item moved. */
export function reordered<T>(list: readonly T[], { from, to }: Move): T[] {
	return list.toSpliced(from, 1).toSpliced(to, 0, list[from]!);
}

/** Returns the positions to which an item can move without passing a locked one. */
export function openPlaces(place: number, locked: readonly boolean[]): number[] {
	const first = locked.lastIndexOf(true, place) + 1;
	const end = locked.indexOf(true, place);
	return [...locked.keys()].slice(first, end === -1 ? undefined : end);
}

export const centreOf = ({ x, y, width, height }: Box): Point => ({
	x: x + width / 2,
	y: y + height / 2
});

export function nearestPlace(boxes: readonly Box[], { x, y }: Point, places: number[]): number {
	const distanceTo = (place: number) => {
		const centre = centreOf(boxes[place]!);
		return Math.hypot(centre.x - x, centre.y - y);
	};
	return places.reduce((best, place) => (distanceTo(place) < distanceTo(best) ? place : best));
}

/** Returns the position to which an arrow key moves an item; at the edge, its current one. */
export function placeBeside(
	boxes: readonly Box[],
	place: number,
	key: string,
	places: number[]
): number {
	const { y } = boxes[place]!;
	const isAhead = {
		ArrowLeft: (other: number) => other === place - 1,
		ArrowRight: (other: number) => other === place + 1,
		ArrowUp: (other: number) => boxes[other]!.y < y,
		ArrowDown: (other: number) => boxes[other]!.y > y
	}[key];
	const ahead = isAhead ? places.filter(isAhead) : [];
	return ahead.length > 0 ? nearestPlace(boxes, centreOf(boxes[place]!), ahead) : place;
}

/** Offsets in px that display each item where it will be after the move. */
export function shiftsFor(boxes: readonly Box[], move: Move): Point[] {
	const shifts: Point[] = [];
	const isColumn = boxes.every(({ x }) => x === boxes[0]!.x);
	let top = boxes[0]!.y;
	reordered([...boxes.keys()], move).forEach((index, place) => {
		const box = boxes[index]!;
		const target = boxes[place]!;
		// The rows of a column can differ in height, so their positions are added up. The cells of a grid
		// can't.
		shifts[index] = { x: target.x - box.x, y: (isColumn ? top : target.y) - box.y };
		const gap = (boxes[place + 1]?.y ?? 0) - (target.y + target.height);
		top += box.height + gap;
	});
	return shifts;
}
