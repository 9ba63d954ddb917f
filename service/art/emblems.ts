/*
 * Draws a square logo from a seed and a name and returns it as a WebP picture. Seeded dice choose
 * the colours, font, frame and layout, so the same input gives the same choices. The logo shows
 * initials, a symbol above the full name, or a symbol alone, depending on those choices and on how
 * much room the name needs. Symbols are drawn around 0, 0 and moved into place by a group.
 */
import { Dice, times } from './dice.ts';
import { measure, write } from './letters.ts';
import { light, mix, palettes } from './palettes.ts';
import { box, disc, fill, line, Sheet, svg, toWebp } from './sheet.ts';
import type { Picture } from './types.ts';

/**
 * `ground` is the colour behind the symbol: holes and inner lines are painted in it rather than
 * cut out.
 */
type Mark = (colour: string, ground: string) => string;

/**
 * Divides by `count`, so 8 elements sit at 0, 45 and so on up to 315 degrees, without doubling the
 * first one at 360.
 */
const ring = (count: number, draw: (angle: number) => string) =>
	times(count, (index) => draw((index / count) * 360)).join('');

/** Symbols for logos, about 100 units wide and centred on 0, 0. */
const marks: Mark[] = [
	(colour, ground) =>
		fill('M-44 30V-30L0 8 44-30V30H24V4L0 26-24 4V30Z', colour) +
		disc(0, -30, 9, ground === colour ? ground : colour),
	(colour) =>
		ring(
			8,
			(angle) =>
				svg`<path d="M0-14Q14-34 0-50Q-14-34 0-14Z" transform="rotate(${angle})" fill="${colour}"/>`
		) + disc(0, 0, 8, colour),
	(colour, ground) =>
		disc(0, 0, 46, colour) +
		disc(16, -10, 36, ground) +
		fill('M18-24L23-12 36-11 26-2 29 11 18 4 7 11 10-2 0-11 13-12Z', colour),
	(colour, ground) =>
		fill('M0-46L44-22V24L0 46-44 24V-22Z', colour) + line('M-44-22L0 2 44-22M0 2V46', ground, 7),
	(colour, ground) =>
		fill('M-46 8C-20-40 20-40 46 8C20 40-20 40-46 8Z', colour) +
		disc(0, 4, 19, ground) +
		disc(0, 4, 9, colour),
	(colour) =>
		[0, 1, 2]
			.map((index) => line(svg`M-42 ${-22 + index * 22}q21 -22 42 0t42 0`, colour, 11))
			.join(''),
	(colour, ground) =>
		fill('M-40 42V-16L-40-44-18-30H18L40-44V-16V42Z', colour) +
		disc(-16, 0, 7, ground) +
		disc(16, 0, 7, ground) +
		fill('M-7 16H7L0 24Z', ground),
	(colour, ground) =>
		fill('M-34-42H20L38-24V42H-34Z', colour) +
		fill('M20-42V-24H38Z', mix(colour, ground, 0.45)) +
		line('M-18-10H20M-18 6H20M-18 22H4', ground, 7),
	(colour) => fill('M4-50L-32 8H-4L-10 50 32-12H4Z', colour),
	(colour, ground) =>
		disc(0, 0, 46, colour) + line('M-46 0H46M0-46V46M-32-32Q0-8 32-32M-32 32Q0 8 32 32', ground, 6)
];

/** Logo of a publisher: a symbol or initials that also fit into a circle. */
export async function drawEmblem(seed: string, name: string): Promise<Picture> {
	const dice = new Dice(`emblem ${seed} ${name}`);
	const palette = dice.pick(palettes);
	const sheet = new Sheet(200, 200);
	const ground = dice.pick([palette.near, palette.title, palette.accent, palette.ink]);
	// Candidates for the symbol's colour; the first one with enough contrast to the background is used.
	const colours = [
		...dice.shuffle([palette.accent, palette.title, palette.near]),
		'#ffffff',
		palette.ink
	];
	const colour =
		colours.find((other) => Math.abs(light(other) - light(ground)) > 0.42) ?? palette.ink;
	// Drops short words without a digit: "House of Cards" gives HC and "Studio 9" gives S9. With
	// fewer than two words left, the first two characters of the name are used, or V if the name
	// is empty.
	const words = name.split(/[^\p{L}\d]+/u).filter((word) => word.length > 2 || /\d/.test(word));
	const initials =
		(words.length > 1
			? words
					.slice(0, 2)
					.map((word) => word[0])
					.join('')
			: name.slice(0, 2)
		).toUpperCase() || 'V';
	const font = dice.pick(['black', 'slant'] as const);
	const lettered = dice.chance(0.4);
	const shape = dice.int(0, 2);
	// The box frame leaves 104 units for the initials, the other shapes 128: a measure of 2 gives
	// size 52 or 64.
	const size = Math.min(104, (shape ? 128 : 104) / measure(initials, font));
	const frame =
		shape === 0
			? box(30, 30, 140, 140, 'none', svg`rx="40" stroke="${colour}" stroke-width="6"`)
			: shape === 1
				? svg`<circle cx="100" cy="100" r="84" fill="none" stroke="${colour}" stroke-width="6"/>`
				: '';
	const label = name.toUpperCase();
	// A label that would have to shrink to 12 or less is left out, which happens once its measure
	// reaches about 11.7.
	const small = Math.min(20, 140 / measure(label, 'black'));
	const body = lettered
		? fill(write(initials, font, size, 100, 100 + size * 0.35), colour) + frame
		: small > 12 && shape === 2
			? svg`<g transform="translate(100 80) scale(0.95)">${dice.pick(marks)(colour, ground)}</g>` +
				fill(write(label, 'black', small, 100, 157), colour)
			: svg`<g transform="translate(100 100) scale(${[0.95, 1.05, 1.35][shape]})">${dice.pick(marks)(colour, ground)}</g>` +
				frame;
	return {
		data: await toWebp(sheet.finish(box(0, 0, 200, 200, ground) + body, 256), 90),
		type: 'image/webp'
	};
}
