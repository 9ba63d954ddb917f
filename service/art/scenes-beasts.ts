/*
 * Composes scenes around one large creature or machine. Each method takes a stage and returns SVG
 * text joined from back to front, so the order of the additions decides what covers what. The
 * figures are written in fixed units around 0, 0, then moved and scaled by `put` with the stage's
 * unit `u`, while skies, houses and clouds are placed in the coordinates of the stage. Colours
 * come mostly from the palette, which keeps a figure in tune with its backdrop.
 */
import {
	birds,
	cloud,
	clouds,
	halftone,
	isDark,
	place,
	rays,
	ridge,
	sky,
	stars,
	sun,
	unit,
	type Stage
} from './backdrop.ts';
import { times } from './dice.ts';
import { mix } from './palettes.ts';
import { skyline } from './scenes-city.ts';
import { wanderer } from './scenes-land.ts';
import { box, disc, fill, dotted, line, oval, put, round, svg } from './sheet.ts';

/**
 * Italian stems by animal. The keys double as names of the heads in `beast`, so an animal added
 * here needs a head there.
 */
const animals = { fox: /volp/i, wolf: /lup/i, cat: /gatt/i, owl: /guf/i, crow: /corv/i };
type Animal = keyof typeof animals;
/**
 * Goes by the order of `animals`, not of the words: `Il gatto e il lupo` gives the wolf. Without a
 * match the result is undefined, which leaves the choice to the dice.
 */
const named = (words: string) =>
	(Object.keys(animals) as Animal[]).find((name) => animals[name].test(words));

export const beasts = {
	/** Giant monster behind a town. */
	colossus(stage: Stage): string {
		const { x, width, height, palette, dice } = stage;
		const u = unit(stage);
		const y = place(stage, 0.5);
		// Decides between the two monsters: 0 shows the horned one, 1 the one with tentacles. Both
		// are composed either way, which costs no further rolls.
		const kind = dice.int(0, 1);
		// One tentacle, kept as a path so that both sides can use it. The second set is mirrored,
		// a little smaller and 6 units higher, so that the sides do not look like exact copies.
		const arm = 'M-16 60C-40 40-34 10-50 2C-58-2-62 8-54 12C-66 14-68-8-52-10C-32-10-30 20-12 34Z';
		const kraken =
			fill(
				arm +
					'M-10 60C-30 30-48 40-58 30C-62 22-52 18-50 26C-52 10-70 18-66 32C-60 50-40 48-24 66Z',
				palette.ink
			) +
			put(
				fill(
					arm +
						'M-10 60C-30 30-48 40-58 30C-62 22-52 18-50 26C-52 10-70 18-66 32C-60 50-40 48-24 66Z',
					palette.ink
				),
				0,
				-6,
				0.96,
				0,
				-1
			) +
			fill(
				'M0-54C26-50 34-26 26-6C22 8 22 20 30 70H-30C-22 20-22 8-26-6C-34-26-26-50 0-54Z',
				palette.ink
			) +
			oval(0, 2, 13, 10, palette.accent) +
			oval(0, 2, 3.4, 9, palette.ink) +
			disc(-5, -2, 2, '#ffffff') +
			[-12, -4, 6, 13]
				.map((dx, index) => disc(dx, -34 + (index % 2) * 8, 3 - (index % 3) * 0.6, palette.mid))
				.join('');
		const horned =
			fill(
				'M-46 70C-50 34-42 10-30 0C-30-12-26-22-20-28C-36-34-42-50-34-62C-32-48-22-40-12-38Q0-42 12-38C22-40 32-48 34-62C42-50 36-34 20-28C26-22 30-12 30 0C42 10 50 34 46 70Z',
				palette.ink
			) +
			fill('M-19-16L-5-10-16-7ZM19-16L5-10 16-7Z', palette.accent) +
			fill('M-14 6Q0-1 14 6L10 13 6 8 2 14-2 8-6 14-10 8Z', palette.title);
		// Both rows of houses come after the monster and hide its lower end, which makes it stand
		// behind the town. The nearer row has lower but wider houses than the farther one, 42
		// against 34.
		return (
			sky(stage) +
			rays(stage, x, y, palette.sun, 18, 0.4, 0.16) +
			sun(stage, x, y - 12 * u, 40 * u) +
			put(kind ? kraken : horned, x, y + 4 * u, u) +
			skyline(stage, place(stage, 0.95), height * 0.2, palette.mid, palette.sun, 34) +
			skyline(stage, place(stage, 1.02), height * 0.12, palette.near, palette.accent, 42) +
			birds(stage, x + 30 * u, y - 30 * u, palette.ink, 4, 40) +
			halftone(0, height, width, -height * 0.2, palette.ink, 10, 0.7)
		);
	},
	robot(stage: Stage): string {
		const { x, width, height, palette, sheet, dice } = stage;
		const u = unit(stage);
		const edge = svg`stroke="${palette.ink}" stroke-width="1.6" stroke-linejoin="round"`;
		// The metal is the title colour moved 22 percent towards the far layer, and its shade is
		// derived from that result. Both therefore follow the palette without colours of their
		// own.
		const steel = mix(palette.title, palette.far, 0.22);
		const shade = mix(steel, palette.ink, 0.35);
		// The shapes describe the right-hand side; a `side` of -1 mirrors them through `put`. The
		// torso is drawn after both wings and covers their inner ends.
		const wing = (side: number) =>
			put(
				fill('M28 26C40 18 60 20 68 34L72 62 52 66 34 52Z', palette.accent, edge) +
					fill('M58 66L76 62 82 120H60Z', steel, edge) +
					fill('M40 30L60 30 64 40 42 40Z', palette.title, edge),
				0,
				0,
				1,
				0,
				side
			);
		// The last addition but one: the visor lies in the accent colour on a dark plate, so each
		// variant has to fit within that plate.
		const visor = dice.pick([
			'M-17-12H17L13-3H-13Z',
			'M-18-13L-3-7-5-2-16-5ZM18-13L3-7 5-2 16-5Z',
			'M-14-8a14 7 0 1 0 28 0a14 7 0 1 0-28 0'
		]);
		return (
			box(
				0,
				0,
				width,
				height,
				sheet.linear([
					[0, palette.near],
					[1, palette.sky[1]]
				])
			) +
			rays(stage, x, place(stage, 0.4), palette.far, 20, 0.2, 0.45) +
			disc(x, place(stage, 0.36), 38 * u, palette.sun) +
			halftone(0, height, width, -height * 0.5, palette.ink, 11, 0.5) +
			put(
				wing(-1) +
					wing(1) +
					fill('M-34 24L-12 16H12L34 24 30 72 16 130H-16L-30 72Z', steel, edge) +
					fill('M-24 32H-4L-8 56H-20ZM24 32H4L8 56H20Z', palette.near, edge) +
					fill('M-14 62H14L9 110H-9Z', shade, edge) +
					disc(0, 46, 6.5, palette.accent, edge) +
					disc(-1.6, 44.4, 2.2, palette.title) +
					fill('M-9 10H9V20H-9Z', shade, edge) +
					fill('M-22-8L-17-30Q0-40 17-30L22-8 14 12H-14Z', steel, edge) +
					line('M-14-24H14', shade, 2) +
					line('M0-38V-50', palette.ink, 2.4) +
					disc(0, -53, 4.4, palette.accent, edge) +
					disc(-24, -13, 5.5, palette.accent, edge) +
					disc(24, -13, 5.5, palette.accent, edge) +
					fill('M-21-16H21L17 1H-17Z', palette.ink) +
					fill(visor, palette.accent) +
					line('M-7 5V10M0 5V10M7 5V10', palette.ink, 1.6),
				x,
				place(stage, 0.44),
				u * 1.02
			)
		);
	},
	/** Head of an animal in front of the sun. */
	beast(stage: Stage): string {
		const { x, width, height, palette, dice } = stage;
		const u = unit(stage);
		const y = place(stage, 0.5);
		const [coat, shade] = [palette.title, mix(palette.title, palette.mid, 0.45)];
		const ink = palette.ink;
		// One eye, on the left. The wolf includes it in its half, and mirroring supplies the
		// other.
		const eyes = fill('M-21-3L-8 3-9 7-18 4Z', palette.accent) + disc(-13.5, 3, 1.8, ink);
		// Draws a half and its reflection across x = 0. The main outline of a half has to close on
		// that axis, or a gap would run down the middle of the head. Noses and mouths that cross
		// the axis are added after the mirroring.
		const mirrored = (half: string) => half + put(half, 0, 0, 1, 0, -1);
		// All five heads are composed on each call and one is used. None of them rolls the dice,
		// so the unused ones do not affect the picture. The crow is seen from the side and is
		// therefore the one head drawn without mirroring.
		const heads = {
			fox:
				mirrored(
					fill(
						'M0-22C-8-26-14-26-18-24L-36-48C-40-30-38-14-34-4L-42 10-26 18-8 38H0Z',
						palette.accent
					) +
						fill('M-33-38C-35-26-33-16-30-11L-21-21Z', ink) +
						fill('M0 4L-12 8-42 10-26 18-8 38H0Z', coat) +
						fill('M-22-2Q-14-8-7 1Q-14 4-22-2Z', ink) +
						disc(-14, -2, 1.3, coat)
				) + fill('M-6 30Q0 27 6 30L0 38Z', ink),
			wolf:
				mirrored(
					fill('M0-28L-14-24-28-46-32-18-42-8-34 0-42 12-28 14-26 24-12 28-8 42H0Z', shade) +
						fill('M-25-34L-27-18-18-21Z', ink) +
						fill('M0-12L-8 2-24 10-24 20-12 28-8 42H0Z', coat) +
						eyes
				) +
				fill('M-7 31H7L0 40Z', ink) +
				line('M0 40V45M-8 44Q0 49 8 44', ink, 1.6),
			cat:
				mirrored(
					fill('M0-24C-8-26-14-25-18-23L-34-42C-38-26-38-10-36 2C-34 22-18 34 0 34Z', ink) +
						fill('M-31-33C-33-22-32-14-30-10L-21-20Z', palette.accent) +
						oval(-15, 2, 8, 9, palette.accent) +
						oval(-15, 2, 2, 8, ink) +
						line('M-20 18L-44 14M-20 21L-43 24', coat, 1.2)
				) +
				fill('M-4 14H4L0 19Z', palette.accent) +
				line('M0 19Q-4 25-9 22M0 19Q4 25 9 22', coat, 1.4),
			crow:
				fill(
					'M-34 44C-34 20-34-4-24-18C-14-34 8-36 18-24C24-20 40-14 50-2C38-4 28-2 22 2C24 18 30 30 34 44Z',
					ink
				) +
				fill('M18-22C28-18 40-14 50-2C38-4 30-4 20-1Z', palette.mid) +
				disc(8, -15, 5, palette.accent) +
				disc(9, -15, 2.4, ink) +
				line('M-22 8q8 8 16 2M-24 20q10 10 20 2M-12 32q10 8 18 0', palette.mid, 2.2),
			owl:
				mirrored(
					fill('M0-30C-10-28-20-34-32-44C-30-34-36-22-36-4C-36 24-20 40 0 46Z', palette.mid) +
						line('M-30 12q5 6 10 0M-22 22q5 6 10 0M-28 26q4 5 8 0M-12 32q5 5 9 0', coat, 2) +
						disc(-15, -6, 16, coat) +
						disc(-15, -6, 10.5, palette.accent) +
						disc(-15, -6, 6, ink) +
						disc(-17.5, -9, 2.2, '#ffffff')
				) + fill('M-5 2L0-4 5 2 0 15Z', '#ffb52e')
		};
		const name = named(stage.words) ?? dice.pick(Object.keys(heads) as (keyof typeof heads)[]);
		// The dots share the sun's circle: its centre is at y - 4u and its radius is 45u, so they
		// begin at y - 49u and run for 90u. These numbers have to change together, or the pattern
		// would no longer fit the disc.
		return (
			sky(stage) +
			disc(x, y - 4 * u, 45 * u, palette.sun) +
			dotted(
				x,
				y - 49 * u,
				90 * u,
				round(y - 4 * u, 45 * u),
				mix(palette.sun, palette.far, 0.45),
				11,
				2.2
			) +
			times(11, (index) => {
				// Leaves alternate between the sides, even ones on the left, and climb as the
				// index grows. Index 3 stands on the right, 53u from the centre and 25u below `y`;
				// index 6 on the left, 48u out and 16u below.
				const side = index % 2 ? 1 : -1;
				const lx = x + side * (38 + (index % 4) * 5) * u;
				const ly = y + (34 - index * 3) * u;
				// The leaf is drawn upright from its root and then rotated outwards, by 20 degrees
				// at first and 5 more for each following one. Every third leaf takes the colour of
				// the middle layer.
				return fill(
					svg`M0 0Q${9 * u} ${-9 * u} 0 ${-26 * u}Q${-9 * u} ${-9 * u} 0 0Z`,
					index % 3 ? palette.near : palette.mid,
					svg`transform="translate(${lx} ${ly + 14 * u}) rotate(${side * (20 + index * 5)})"`
				);
			}).join('') +
			put(heads[name], x, y, u * 0.98) +
			halftone(0, height, width, -height * 0.3, ink, 11, 0.45)
		);
	},
	dragon(stage: Stage): string {
		const { x, width, height, palette, dice } = stage;
		const u = unit(stage);
		const side = dice.side();
		// Centre line shared by three strokes of different width, so a change of the curve moves
		// spines, body and belly marks together. It ends at -10, -24, where the skull is laid over
		// it.
		const body = 'M26 58C-20 60-46 44-34 26C-24 10 24 18 30 2C34-12 2-16-10-24';
		// Lies beneath the body stroke. Of its width of 17 the body covers 12.5, which leaves
		// spines of 2.25 units on either edge. The flat line ends keep the short dashes narrow.
		const spine = line(body, palette.accent, 17, 'stroke-dasharray="1 7" stroke-linecap="butt"');
		const skull =
			fill(
				'M8-24C2-36-12-44-24-40L-46-32C-50-28-48-24-44-23L-32-22-42-17C-38-12-26-10-18-14C-10-10 2-14 8-24Z',
				palette.near
			) +
			fill(
				'M-2-36C8-44 16-46 28-44C18-40 12-36 8-28ZM-8-40C-4-52 4-58 14-60C6-52 4-46 2-38Z',
				palette.title
			) +
			fill('M-24-33L-13-31-21-28Z', palette.accent) +
			fill('M-42-23L-40-18-37-22-34-18-31-22Z', palette.title) +
			line('M-44-30C-58-34-62-20-54-14M-40-33C-52-44-64-40-66-30', palette.accent, 1.8) +
			fill('M4-18C14-20 20-14 22-6C14-10 8-10 0-12Z', palette.accent);
		// Unmirrored, the dragon looks to the left, and the swordsman stands on that side; a
		// `side` of -1 flips both, so they face each other either way. The five clouds follow the
		// dragon and veil its lower coils, and the dark ridge comes later still to give the small
		// figure its ground.
		return (
			sky(stage) +
			(isDark(stage) ? stars(stage, 60, height * 0.6) : '') +
			sun(stage, x + side * 8 * u, place(stage, 0.4), 33 * u) +
			clouds(stage, place(stage, 0.3), place(stage, 0.9), palette.far, 4) +
			put(
				spine +
					line(body, palette.near, 12.5) +
					line(body, palette.far, 3.4, 'transform="translate(0 3)" stroke-dasharray="3 3"') +
					skull,
				x + side * 4 * u,
				place(stage, 0.52),
				u * 0.9,
				0,
				side
			) +
			times(5, () =>
				cloud(
					dice.range(0, width),
					place(stage, dice.range(0.78, 1.02)),
					width * dice.range(0.4, 0.7),
					palette.title,
					'fill-opacity=".85"'
				)
			).join('') +
			fill(ridge(stage, place(stage, 1.0), height * 0.07).path, palette.ink) +
			wanderer(stage, x - side * width * 0.24, place(stage, 1), height * 0.1, 'stand', 'sword')
		);
	}
};
