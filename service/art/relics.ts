/*
 * Supplies emblems such as a key, a mask, a crown or a clock to go with the words of a title. A
 * table pairs patterns of Italian word stems with drawing functions, and the lookup hands back the
 * function, so the caller decides later on the colours and the place. Rows are tried from the top
 * and the first match wins. That order carries meaning: `temporale` must meet the umbrella's
 * `temporal` before the clock's `tempo`, which would match it too.
 */
import { type Dice, times } from './dice.ts';
import { mix } from './palettes.ts';
import { box, disc, fill, line, oval, put, svg } from './sheet.ts';

/**
 * Colours a relic is drawn with. They come in with each call, so the same shape can follow
 * whatever palette is in use.
 */
interface Tints {
	/**
	 * Used for outlines and for dark details such as eyeholes, clock hands and the sword's grip.
	 */
	ink: string;
	/**
	 * Fills the main surface of most shapes, though the umbrella, the violin and the clock's rim
	 * take `spot` for theirs.
	 */
	face: string;
	spot: string;
	/**
	 * Read by the cake alone; the sword mixes its own darker tone from `face` and `ink`.
	 */
	shade: string;
}

/**
 * Returns attributes, not an element: the text goes inside a tag, either through the last argument
 * of a shape helper or directly into a hand-written path. A caller can therefore append more, as
 * the letter does with its `rx`.
 */
export const border = (ink: string) =>
	svg`stroke="${ink}" stroke-width="2" stroke-linejoin="round"`;

/** Objects for titles with matching words, about 80 units tall and centred on 0, 0. */
const relics: [call: RegExp, draw: (tints: Tints) => string][] = [
	[
		/chiav|port[ae]|soglia/i,
		({ ink, face, spot }) =>
			line('M0-8V38', ink, 13) +
			line('M4 22H17M4 35H21', ink, 11) +
			line('M0-8V38M4 22H16M4 35H20', face, 6.5) +
			`<path fill-rule="evenodd" d="M0-44a18 18 0 1 0 .1 0ZM0-34a8 8 0 1 1-.1 0Z" fill="${face}" ${border(ink)}/>` +
			disc(0, -26, 3.6, spot)
	],
	[
		/mascher|fantasm|segret/i,
		({ ink, face, spot }) =>
			fill(
				'M0-40C24-42 38-34 38-14C38 16 18 38 0 42C-18 38-38 16-38-14C-38-34-24-42 0-40Z',
				face,
				border(ink)
			) +
			fill('M-29-10Q-18-22-6-8Q-18-2-29-10ZM29-10Q18-22 6-8Q18-2 29-10Z', ink) +
			fill('M-13 16Q0 11 13 16Q0 30-13 16Z', spot, border(ink)) +
			fill('M0-34L5-24 0-16-5-24Z', spot) +
			line('M-24 4V14M24 4V14', spot, 3.6)
	],
	[
		/\bre\b|regin|princip|imperator|coron/i,
		({ ink, face, spot }) =>
			fill('M-38 26L-44-18-20 0 0-34 20 0 44-18 38 26Z', face, border(ink)) +
			box(-38, 22, 76, 13, spot, border(ink)) +
			disc(-44, -21, 5, spot, border(ink)) +
			disc(44, -21, 5, spot, border(ink)) +
			disc(0, -38, 6, spot, border(ink)) +
			disc(0, 12, 5, ink) +
			disc(-20, 14, 3.6, ink) +
			disc(20, 14, 3.6, ink)
	],
	[
		/ombrell|pioggi|temporal/i,
		({ ink, face, spot }) =>
			line('M0-36V30Q0 42 11 40Q17 38 16 31', ink, 5) +
			fill(
				'M-44 2C-44-28-22-40 0-40C22-40 44-28 44 2Q36-6 29 2Q15-8 0 2Q-15-8-29 2Q-36-6-44 2Z',
				spot,
				border(ink)
			) +
			fill('M-15 0C-15-22-8-36 0-40C8-36 15-22 15 0Q0-7-15 0Z', face, border(ink)) +
			line('M0-40V-46', ink, 4)
	],
	[
		/violin|tango|valzer|musi|canzon|concert/i,
		({ ink, face, spot }) =>
			put(
				line('M0-46V-6', ink, 6) +
					fill(
						'M0-14C12-16 18-8 14 0C10 6 12 10 17 16C24 30 14 42 0 42C-14 42-24 30-17 16C-12 10-10 6-14 0C-18-8-12-16 0-14Z',
						spot,
						border(ink)
					) +
					line('M0-42V30M-3-42V30M3-42V30', face, 0.9) +
					line('M-9 10Q-6 16-9 22M9 10Q6 16 9 22M-6 27H6', ink, 2) +
					line('M28-42L22 40', face, 2.4),
				0,
				0,
				1,
				12
			)
	],
	[
		/orolog|minut|\bore\b|\bora\b|tempo|ieri|domani|notte/i,
		({ ink, face, spot }) =>
			disc(0, -45, 5, spot, border(ink)) +
			disc(0, 2, 40, spot, border(ink)) +
			disc(0, 2, 32, face, border(ink)) +
			times(
				12,
				(index) =>
					svg`<path d="M0-25V-28.5" transform="translate(0 2) rotate(${index * 30})" stroke="${ink}" stroke-width="2.4"/>`
			).join('') +
			line('M0 2L-11-13M0 2L17-4', ink, 3.6) +
			disc(0, 2, 3.4, ink)
	],
	[
		/campan|torre/i,
		({ ink, face, spot }) =>
			fill(
				'M0-38C20-38 24-16 26 2C28 16 34 22 40 28H-40C-34 22-28 16-26 2C-24-16-20-38 0-38Z',
				face,
				border(ink)
			) +
			disc(0, 33, 8, spot, border(ink)) +
			line('M-33 21H33M-22-10H22', spot, 3) +
			line('M-7-42a7 7 0 1 1 14 0', ink, 3.4)
	],
	[
		/lettera|lettere|postin|baci|diario|quadern/i,
		({ ink, face, spot }) =>
			put(
				box(-42, -27, 84, 56, face, svg`${border(ink)} rx="3"`) +
					line('M-41 28L-8 0M41 28L8 0', ink, 2) +
					fill('M-42-26L0 10 42-26Z', face, border(ink)) +
					disc(0, 8, 11, spot, border(ink)) +
					fill('M0 14C-9 7-6 1-3 2Q-1 3 0 5Q1 3 3 2C6 1 9 7 0 14Z', face),
				0,
				0,
				1,
				-8
			)
	],
	[
		/spad|cavalier|eroi|fucil|pistol/i,
		({ ink, face, spot }) =>
			put(
				fill('M-5 16V-38L0-48 5-38V16Z', face, border(ink)) +
					line('M0-38V14', mix(face, ink, 0.4), 1.8) +
					fill('M-20 14H20L16 21H-16Z', spot, border(ink)) +
					box(-3.6, 21, 7.2, 17, ink) +
					disc(0, 42, 5.4, spot, border(ink)),
				0,
				0,
				1,
				20
			)
	],
	[
		/torta|zuccher|panett|cannell|minestr|cuoc/i,
		({ ink, face, spot, shade }) =>
			fill('M-38-2H38V30Q0 44-38 30Z', face, border(ink)) +
			oval(0, -2, 38, 12, face, border(ink)) +
			fill(
				'M-38-2C-38-16 38-16 38-2C38 12 30 12 29 4C26 16 17 14 15 8C12 20 0 20-3 10C-8 18-17 16-19 7C-23 15-38 12-38-2Z',
				spot,
				border(ink)
			) +
			line('M-37 22Q0 34 37 22', shade, 3) +
			disc(0, -17, 7.6, shade, border(ink)) +
			line('M0-24Q3-34 11-36', ink, 2)
	]
];

/**
 * Tests the words row by row and returns the drawing function of the first hit. `La torre di
 * notte` gets the clock, since `notte` stands in an earlier row than `torre`. Most stems match
 * inside longer words as well, while short ones such as `re` and `ora` are bounded by `\b`. The
 * dice are rolled only when no row matches, so a matched title leaves them untouched. The patterns
 * have no `g` flag, hence `test` carries no position over from one call to the next.
 */
export const relicFor = (words: string, dice: Dice): ((tints: Tints) => string) =>
	(relics.find(([call]) => call.test(words)) ?? dice.pick(relics))[1];
