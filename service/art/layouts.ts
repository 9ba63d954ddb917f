import type { Dice } from './dice.ts';
import type { Room } from './balloons.ts';
import { svg } from './sheet.ts';

type Point = [x: number, y: number];

export interface Panel {
	path: string;
	/** Bounding box of the panel; `inner` is the largest rectangle inside its slanted edges. */
	outer: Room;
	inner: Room;
}

type Row = [height: number, columns: number[]];

const grids: Row[][] = [
	[
		[5, [1]],
		[4, [3, 2]]
	],
	[
		[3, [1]],
		[3, [1, 1]],
		[3, [1]]
	],
	[
		[4, [1]],
		[3, [2, 3]],
		[2, [1]]
	],
	[
		[3, [3, 2]],
		[4, [1]],
		[3, [2, 3]]
	],
	[
		[3, [2, 3]],
		[3, [3, 2]],
		[3, [1]]
	],
	[
		[2, [1]],
		[4, [1, 1]],
		[3, [3, 2]]
	],
	[
		[3, [1, 1]],
		[4, [1]],
		[3, [1, 1]]
	],
	[
		[3, [3, 2]],
		[3, [2, 3]],
		[3, [3, 2]]
	],
	[
		[3, [1, 1]],
		[3, [3, 2]],
		[2, [1]],
		[3, [2, 3]]
	]
];

const size = (grid: Row[]) => grid.reduce((sum, [, columns]) => sum + columns.length, 0);

/** Picks a grid with at least one panel per line of dialogue, and up to two more. */
export function chooseGrid(dice: Dice, talk: number): Row[] {
	const wanted = Math.min(7, Math.max(3, talk));
	const fitting = grids.filter((grid) => size(grid) >= wanted && size(grid) <= wanted + 2);
	return dice.pick(fitting);
}

/**
 * Returns the panels in reading order. Edges between panels may be slanted, those of the page are
 * straight.
 */
export function layPanels(
	dice: Dice,
	grid: Row[],
	frame: Room,
	toLeft: boolean,
	gutter: number
): Panel[] {
	const width = frame.right - frame.left;
	const height = frame.bottom - frame.top;
	const middle = (frame.left + frame.right) / 2;
	const total = grid.reduce((sum, [share]) => sum + share, 0);
	const panels: Panel[] = [];
	let top = frame.top;
	let topSlant = 0;
	grid.forEach(([share, columns], row) => {
		const last = row === grid.length - 1;
		const bottom = last ? frame.bottom : top + (share / total) * height;
		const bottomSlant = last || dice.chance(0.6) ? 0 : dice.range(8, 16) * dice.side();
		const level = (x: number, y: number, slant: number) => y + (slant * (x - middle)) / (width / 2);
		const wide = columns.reduce((sum, column) => sum + column, 0);
		let left = frame.left;
		let leftSlant = 0;
		const line: Panel[] = columns.map((column, index) => {
			const end = index === columns.length - 1;
			const right = end ? frame.right : left + (column / wide) * width;
			const rightSlant = end || dice.chance(0.5) ? 0 : dice.range(7, 14) * dice.side();
			const gapLeft = index ? gutter / 2 : 0;
			const gapRight = end ? 0 : gutter / 2;
			const gapTop = row ? gutter * 0.7 : 0;
			const gapBottom = last ? 0 : gutter * 0.7;
			const corner = (x: number, y: number, slant: number, gap: number): Point => [
				x,
				level(x, y, slant) + gap
			];
			const [a, b, c, d] = [
				corner(left + leftSlant + gapLeft, top, topSlant, gapTop),
				corner(right + rightSlant - gapRight, top, topSlant, gapTop),
				corner(right - rightSlant - gapRight, bottom, bottomSlant, -gapBottom),
				corner(left - leftSlant + gapLeft, bottom, bottomSlant, -gapBottom)
			] as const;
			[left, leftSlant] = [right, rightSlant];
			return {
				path: svg`M${a}L${b}L${c}L${d}Z`,
				outer: {
					left: Math.min(a[0], d[0]),
					top: Math.min(a[1], b[1]),
					right: Math.max(b[0], c[0]),
					bottom: Math.max(c[1], d[1])
				},
				inner: {
					left: Math.max(a[0], d[0]),
					top: Math.max(a[1], b[1]),
					right: Math.min(b[0], c[0]),
					bottom: Math.min(c[1], d[1])
				}
			};
		});
		panels.push(...(toLeft ? line.reverse() : line));
		[top, topSlant] = [bottom, bottomSlant];
	});
	return panels;
}
