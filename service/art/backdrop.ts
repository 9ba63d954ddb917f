/*
 * Draws the scenery behind the characters as SVG fragments, which callers join in painting order,
 * the back first. The functions take size, colours and random values from a `Stage`. They share
 * its dice, so an extra or missing draw in one function changes what later ones produce from the
 * same seed. Some return finished shapes, while `ridge`, `hills` and `pine` give path data that
 * the caller still has to fill.
 */
import { type Dice, times } from './dice.ts';
import type { Hero } from './hero.ts';
import { light, mix, type Palette } from './palettes.ts';
import { box, disc, dotted, fill, line, round, type Sheet, svg } from './sheet.ts';

/** Drawing context of a scene: its size, free area, colours and characters. */
export interface Stage {
	sheet: Sheet;
	dice: Dice;
	palette: Palette;
	hero: Hero;
	rival: Hero;
	width: number;
	height: number;
	/** No text covers the area between `top` and `bottom`; `x` is the centre of the main subject. */
	top: number;
	bottom: number;
	x: number;
	/** Title or motif of the picture, which some scenes depict. */
	words: string;
}

/** y coordinate at a share (0 to 1) of the stage's free height. */
export const place = ({ top, bottom }: Stage, share: number) => top + (bottom - top) * share;

/** Length unit of a scene, which scales with the free area. */
export const unit = ({ width, top, bottom }: Stage) => Math.min(width, (bottom - top) * 1.02) / 100;

export const sky = ({ sheet, palette, width, height }: Stage) =>
	box(
		0,
		0,
		width,
		height,
		sheet.linear([
			[0, palette.sky[0]],
			[0.5, palette.sky[1]],
			[1, palette.sky[2]]
		])
	);

/**
 * Judges by the first colour of the gradient alone, which is the one at the start of the sky.
 */
export const isDark = (stage: Stage) => light(stage.palette.sky[0]) < 0.45;

/** Large sun in one of several graphic styles. */
export function sun({ palette, dice }: Stage, x: number, y: number, radius: number): string {
	const tint = mix(palette.sun, palette.far, 0.4);
	const glow =
		disc(x, y, radius * 1.32, palette.sun, 'fill-opacity=".14"') +
		disc(x, y, radius * 1.14, palette.sun, 'fill-opacity=".2"');
	const face = disc(x, y, radius, palette.sun);
	// Gives half the width of the disc at a height, so that lines drawn with it end at the disc's
	// edge.
	const reach = round(y, radius);
	switch (dice.int(0, 5)) {
		case 0:
			return glow + face + dotted(x, y - radius, radius * 2, reach, tint, 10, 2);
		case 1: {
			// Six stripes in the colour `far`, which look like gaps in the lower half and grow
			// thicker downwards. With a radius of 100, the first is 8 below the centre and 2.2
			// thick, the last 83 below and 8.2 thick. Their butt ends keep them from sticking out
			// of the disc.
			const cuts = times(6, (index) => {
				const cutY = y + radius * (0.08 + index * 0.15);
				return line(
					svg`M${x - reach(cutY)} ${cutY}H${x + reach(cutY)}`,
					palette.far,
					radius * (0.022 + index * 0.012),
					'stroke-linecap="butt"'
				);
			});
			return glow + face + cuts.join('');
		}
		case 2:
			// Three rings that fade outwards: widths 3, 2 and 1 with opacities 0.8, 0.6 and 0.4.
			return (
				glow +
				face +
				[1.16, 1.34, 1.56]
					.map(
						(grow, index) =>
							svg`<circle cx="${x}" cy="${y}" r="${radius * grow}" fill="none" stroke="${palette.sun}" stroke-width="${3 - index}" stroke-opacity="${0.8 - index * 0.2}"/>`
					)
					.join('')
			);
		case 3:
			return (
				glow +
				face +
				disc(x - radius * 0.3, y - radius * 0.25, radius * 0.2, tint, 'fill-opacity=".5"') +
				disc(x + radius * 0.35, y + radius * 0.1, radius * 0.13, tint, 'fill-opacity=".5"') +
				disc(x - radius * 0.05, y + radius * 0.5, radius * 0.24, tint, 'fill-opacity=".5"')
			);
		default:
			return glow + face;
	}
}

/**
 * A faint halo and a crescent that opens to the upper right. Its two arcs run between the same two
 * tips, the outer one the long way round the lower left.
 */
export function moon(stage: Stage, x: number, y: number, radius: number): string {
	const { palette } = stage;
	return (
		disc(x, y, radius * 1.5, palette.sun, 'fill-opacity=".1"') +
		fill(
			svg`M${x - radius * 0.3} ${y - radius}A${radius} ${radius} 0 1 0 ${x + radius} ${y + radius * 0.3}A${radius * 0.86} ${radius * 0.86} 0 0 1 ${x - radius * 0.3} ${y - radius}Z`,
			palette.sun
		)
	);
}

/**
 * Splits the stars into three sizes, 1.2, 2.1 and 3 wide, with one path for each size. A star is a
 * stroke of almost no length, which shows as a dot only with round line ends.
 */
export const stars = ({ dice, width, palette }: Stage, count: number, low: number) =>
	times(3, (size) =>
		line(
			times(count / 3, () => svg`M${dice.range(0, width)} ${dice.range(0, low)}h.01`).join(''),
			palette.sun,
			1.2 + size * 0.9,
			svg`stroke-opacity="${0.9 - size * 0.1}"`
		)
	).join('');

/** Halftone dots that become smaller upwards or downwards from `y`. */
export function halftone(
	x: number,
	y: number,
	width: number,
	height: number,
	colour: string,
	gap = 9,
	opacity = 0.35
): string {
	// Rows are half a gap apart: a height of 90 with a gap of 9 gives 20 rows. A negative height
	// makes the rows go upwards from `y`.
	const rows = Math.abs(height) / (gap * 0.5);
	return times(rows, (row) => {
		const share = 1 - row / rows;
		const rowY = y + Math.sign(height) * row * gap * 0.5;
		// Dashes of length 0 with round ends become dots, one per `gap`. Odd rows start half a gap
		// later, which staggers the dots. Rows run past the right edge by up to 1.5 gaps, so the
		// caller has to clip or cover them.
		return line(
			svg`M${x + (row % 2) * 0.5 * gap} ${rowY}h${width + gap}`,
			colour,
			gap * 0.78 * share,
			svg`stroke-opacity="${opacity}" stroke-dasharray="0 ${gap}"`
		);
	}).join('');
}

export function rays(
	{ width, height }: Stage,
	x: number,
	y: number,
	colour: string,
	count = 28,
	turn = 0,
	opacity = 1
): string {
	// Longer than the diagonal, so the rays leave the picture from any starting point inside it.
	const reach = width + height;
	const path = times(count, (index) => {
		const angle = ((index + turn) / count) * Math.PI * 2;
		// Half the angle of a ray, wide and narrow in turn. With 28 rays, one starts every 12.9
		// degrees and is about 7.6 or 4.9 degrees wide. Since both divisors are above 1,
		// neighbours don't touch outside the centre.
		const half = Math.PI / count / (index % 2 ? 2.6 : 1.7);
		return svg`M${x} ${y}L${x + Math.cos(angle - half) * reach} ${y + Math.sin(angle - half) * reach}L${x + Math.cos(angle + half) * reach} ${y + Math.sin(angle + half) * reach}Z`;
	}).join('');
	return fill(path, colour, svg`fill-opacity="${opacity}"`);
}

/** Speed lines around an empty centre. */
export function burst(
	{ width, height, dice }: Stage,
	x: number,
	y: number,
	colour: string,
	inner: number,
	count = 70
): string {
	const reach = width + height;
	// Each line is a thin triangle with its tip near the centre and its base outside the picture.
	// The random shift of at most 0.3 steps keeps the lines in order but uneven, and the tips lie
	// at 1 to 1.5 times `inner`, so that the empty area has a ragged edge.
	const path = times(count, (index) => {
		const angle = ((index + dice.range(-0.3, 0.3)) / count) * Math.PI * 2;
		const start = inner * dice.range(1, 1.5);
		const half = dice.range(0.006, 0.024);
		return svg`M${x + Math.cos(angle) * start * 1.05} ${y + Math.sin(angle) * start}L${x + Math.cos(angle - half) * reach} ${y + Math.sin(angle - half) * reach}L${x + Math.cos(angle + half) * reach} ${y + Math.sin(angle + half) * reach}Z`;
	}).join('');
	return fill(path, colour);
}

/**
 * `x` is the middle and `y` the flat lower edge. The top stays below 0.36 of the width, because
 * the curves can't pass their control points.
 */
export function cloud(x: number, y: number, width: number, colour: string, more = ''): string {
	const u = width / 10;
	return fill(
		svg`M${x - u * 5} ${y}C${x - u * 5.4} ${y - u * 1.5} ${x - u * 3.6} ${y - u * 2} ${x - u * 3} ${y - u * 1.5}C${x - u * 2.6} ${y - u * 3.4} ${x + u * 0.2} ${y - u * 3.6} ${x + u * 0.7} ${y - u * 2}C${x + u * 1.6} ${y - u * 3} ${x + u * 3.4} ${y - u * 2.4} ${x + u * 3.2} ${y - u * 1.1}C${x + u * 4.6} ${y - u * 1.6} ${x + u * 5.4} ${y - u * 0.5} ${x + u * 5} ${y}Z`,
		colour,
		more
	);
}

export const clouds = (
	{ dice, width }: Stage,
	from: number,
	to: number,
	colour: string,
	count = 5
) =>
	times(count, () =>
		cloud(
			dice.range(0, width),
			dice.range(from, to),
			dice.range(0.25, 0.6) * width,
			colour,
			svg`fill-opacity="${dice.range(0.35, 0.85)}"`
		)
	).join('');

/**
 * Outline of a landscape, closed along the bottom of the picture. `at` gives the y coordinate of
 * its upper edge, so that things can be placed on it.
 */
export interface Ridge {
	path: string;
	at: (x: number) => number;
}

/** Mountain silhouette by midpoint displacement; `rough` is the height of its peaks. */
export function ridge({ dice, width, height }: Stage, y: number, rough: number, steps = 4): Ridge {
	let line = [y + dice.range(-0.5, 0.5) * rough, y + dice.range(-0.5, 0.5) * rough];
	// Each step puts a shifted point between every two neighbours, so 4 steps turn 2 points into
	// 17. The shift shrinks each time, for example 100, 52, 27 and 14, so the first steps shape
	// the mountains and the last ones only roughen them.
	for (let step = 0, sway = rough; step < steps; step++, sway *= 0.52) {
		line = line.flatMap((value, index) =>
			index + 1 < line.length
				? [value, (value + line[index + 1]!) / 2 + dice.range(-1, 1) * sway]
				: [value]
		);
	}
	const gap = width / (line.length - 1);
	return {
		path: svg`M0 ${height}L${line.map((value, index) => svg`${index * gap} ${value}`).join('L')}L${width} ${height}Z`,
		at: (x) => {
			// Stops just before the last point, so that `index + 1` still exists: with 17 points,
			// the highest index is 15. An x outside the picture gets the height near that end.
			const place = Math.min(line.length - 1.001, Math.max(0, x / gap));
			const index = Math.floor(place);
			const level = line[index]!;
			return level + (line[index + 1]! - level) * (place - index);
		}
	};
}

export function hills({ dice, width, height }: Stage, y: number, rough: number): Ridge {
	const first = dice.range(0, 6);
	const bend = dice.range(0.8, 1.5);
	// The sum of a long and a short wave, which stays within 0.82 of `rough` above or below `y`.
	const at = (x: number) =>
		y +
		Math.sin(first + (x / width) * 4 * bend) * rough * 0.6 +
		Math.sin(first * 2 + (x / width) * 9) * rough * 0.22;
	// The path joins 25 points of the curve by straight lines, so between them `at` can differ
	// slightly from the drawn edge.
	const points = times(25, (index) => svg`${(index * width) / 24} ${at((index * width) / 24)}`);
	return { path: svg`M0 ${height}L${points.join('L')}L${width} ${height}Z`, at };
}

export const birds = (
	{ dice }: Stage,
	x: number,
	y: number,
	colour: string,
	count = 5,
	spread = 70
) =>
	line(
		times(count, () => {
			const size = dice.range(4, 9);
			const [left, low] = [-size, -size * 0.4];
			// Two curved wings that meet in the bird's body, with both tips 0.4 of `size` above
			// it.
			return svg`M${x + dice.range(-1, 1) * spread + left} ${y + dice.range(-0.5, 0.5) * spread + low}q${size * 0.6} ${-size * 0.3} ${size} ${size * 0.4}q${size * 0.4} ${-size * 0.7} ${size} ${low}`;
		}).join(''),
		colour,
		1.8
	);

export function grass(
	{ dice, width, height }: Stage,
	y: number,
	colour: string,
	tall = 22
): string {
	// One blade for every 7 units, shifted a little. Blades start 6 below `y`, inside the ground,
	// so that no gap shows at their roots.
	const blades = times(width / 7, (index) => {
		const x = index * 7 + dice.range(-3, 3);
		const lean = dice.range(-6, 10);
		return svg`M${x - 3} ${y + 6}Q${x + lean * 0.3} ${y - tall * 0.4} ${x + lean} ${y - dice.range(0.4, 1) * tall}Q${x + lean * 0.5 + 2} ${y - tall * 0.2} ${x + 4} ${y + 6}Z`;
	}).join('');
	return fill(`${blades}${svg`M0 ${y}H${width}V${height}H0Z`}`, colour);
}

export function pine(x: number, y: number, size: number): string {
	// One layer of branches; `low`, `high` and `wide` are shares of the tree's size. With a size
	// of 100, the layers span heights 10 to 62, 32 to 82 and 55 to 100, so they overlap and the
	// top is exactly 100 above `y`. The trunk goes 4 below `y` to stand in the ground.
	const tier = (low: number, high: number, wide: number) =>
		svg`M${x} ${y - high * size}L${x + wide * size} ${y - low * size}Q${x} ${y - (low + 0.08) * size} ${x - wide * size} ${y - low * size}Z`;
	return (
		tier(0.1, 0.62, 0.26) +
		tier(0.32, 0.82, 0.2) +
		tier(0.55, 1, 0.14) +
		svg`M${x - size * 0.03} ${y + 4}V${y - size * 0.2}H${x + size * 0.03}V${y + 4}Z`
	);
}
