/*
 * Draws an emblem for a reward, coin package or event on a decorated background. A caller can turn
 * a text into a Thing with thingFor and pass it to drawThing, which paints the backdrop from the
 * stage's palette and places the object in the middle. The object functions know nothing of the
 * stage: they get an outline colour and up to two fill colours, and return markup around 0, 0.
 * Within each of them, later parts cover earlier ones.
 */
import { halftone, rays, type Stage } from './backdrop.ts';
import { times } from './dice.ts';
import { mix } from './palettes.ts';
import { box, disc, fill, line, oval, put, svg } from './sheet.ts';

/**
 * Fixed metal and paper colours, which stay the same whatever the palette; gold also stands in for
 * a second colour in drawThing.
 */
const gold = '#ffc53d';
const amber = '#e58f14';
const cream = '#fff3c4';

/** Objects for rewards, coin packages and events, about 100 units wide and centred on 0, 0. */
const things = {
	coins: (ink: string) => {
		const edge = svg`stroke="${ink}" stroke-width="2.4"`;
		// The rim is a wall 8 high with a rounded bottom, and the oval added afterwards closes it
		// as the top face.
		const coin = (x: number, y: number) =>
			fill(svg`M${x - 22} ${y}v8a22 8 0 0 0 44 0v-8Z`, amber, edge) +
			oval(x, y, 22, 8, gold, edge) +
			oval(x, y, 14, 4.4, cream);
		// Stacks from the bottom up in steps of 9, so each coin covers part of the one beneath. A
		// pile with low 18 and count 4 has its tops at 18, 9, 0 and -9.
		const pile = (x: number, low: number, count: number) =>
			times(count, (index) => coin(x, low - index * 9)).join('');
		return (
			pile(-26, 18, 4) +
			pile(25, 14, 6) +
			pile(0, 32, 2) +
			put(
				disc(0, 0, 19, gold, edge) +
					disc(0, 0, 13, amber) +
					fill('M0-10L3-3 10-3 4.4 1.6 6.4 9 0 4.6-6.4 9-4.4 1.6-10-3-3-3Z', cream),
				-16,
				-38,
				1,
				-12
			)
		);
	},
	cup: (ink: string, accent: string) => {
		const edge = svg`stroke="${ink}" stroke-width="2.6" stroke-linejoin="round"`;
		// The handles are stroked twice, 11 wide in ink and then 6 in gold, which leaves an
		// outline of 2.5 on either side. The cup follows and hides their ends.
		return (
			line('M-24-30C-52-34-46 2-18 2M24-30C52-34 46 2 18 2', ink, 11) +
			line('M-24-30C-52-34-46 2-18 2M24-30C52-34 46 2 18 2', gold, 6) +
			fill('M-28-40H28C28-4 18 12 6 14V28H18V40H-18V28H-6V14C-18 12-28-4-28-40Z', gold, edge) +
			fill('M8-38H26C26-6 18 8 6 12Z', amber) +
			box(-24, 38, 48, 12, accent, edge) +
			fill('M0-30L4-20 14-20 6-13 9-3 0-9-9-3-6-13-14-20-4-20Z', cream)
		);
	},
	gift: (ink: string, accent: string, other: string) => {
		const edge = svg`stroke="${ink}" stroke-width="2.6" stroke-linejoin="round"`;
		return (
			box(-36, -8, 72, 52, accent, edge) +
			box(10, -6, 25, 49, mix(accent, ink, 0.25)) +
			box(-42, -24, 84, 20, accent, edge) +
			box(-8, -24, 16, 68, other, edge) +
			fill(
				'M0-24C-12-54-44-50-32-32C-26-24-10-24 0-24C10-24 26-24 32-32C44-50 12-54 0-24Z',
				other,
				edge
			) +
			disc(0, -25, 6, cream, edge)
		);
	},
	star: (ink: string, accent: string) => {
		const edge = svg`stroke="${ink}" stroke-width="2.8" stroke-linejoin="round"`;
		// The second shape repeats the right half of the outline, closed along x 0, as a shadow.
		// The face comes after it to stay undimmed.
		return (
			fill('M0-46L14-16 46-12 22 10 29 42 0 26-29 42-22 10-46-12-14-16Z', gold, edge) +
			fill('M0-46L14-16 46-12 22 10 29 42 0 26Z', amber, 'fill-opacity=".5"') +
			oval(-10, 0, 4, 6, ink) +
			oval(10, 0, 4, 6, ink) +
			line('M-7 11Q0 18 7 11', ink, 3) +
			disc(-17, 9, 4, accent, 'fill-opacity=".6"') +
			disc(17, 9, 4, accent, 'fill-opacity=".6"')
		);
	},
	books: (ink: string, accent: string, other: string) => {
		const edge = svg`stroke="${ink}" stroke-width="2.4" stroke-linejoin="round"`;
		// Takes y before x, unlike coin above. Each book is 17 high, so the calls with y 24, 7 and
		// -10 stack without gaps, and the open book rests on the top at -10.
		const book = (y: number, x: number, colour: string) =>
			fill(
				svg`M${x - 36} ${y}H${x + 36}V${y + 17}H${x - 36}Q${x - 44} ${y + 8} ${x - 36} ${y}Z`,
				colour,
				edge
			) +
			box(x - 30, y + 4, 66, 9, cream) +
			line(svg`M${x - 28} ${y + 8.5}H${x + 35}`, amber, 1.2);
		return (
			book(24, 0, accent) +
			book(7, 5, other) +
			book(-10, -4, gold) +
			put(
				fill(
					'M0 0C-12-10-30-10-38-5V-36C-30-42-12-42 0-32C12-42 30-42 38-36V-5C30-10 12-10 0 0Z',
					cream,
					edge
				) +
					line(
						'M0-31V-1M-30-29Q-18-33-8-27M-30-20Q-18-24-8-18M30-29Q18-33 8-27M30-20Q18-24 8-18',
						ink,
						1.8
					),
				0,
				-10
			)
		);
	},
	ticket: (ink: string, accent: string) => {
		const edge = svg`stroke="${ink}" stroke-width="2.6" stroke-linejoin="round"`;
		// The arcs of radius 9 curve inwards and cut a notch into both short sides, between y -9
		// and 9.
		return put(
			fill('M-46-26H46V-9A9 9 0 0 0 46 9V26H-46V9A9 9 0 0 0-46-9Z', accent, edge) +
				line('M18-24V24', cream, 2.6, 'stroke-dasharray="1 7"') +
				fill('M-14-16L-9-5 3-4-6 4-3 16-14 9-25 16-22 4-31-4-19-5Z', cream) +
				line('M28-8H36M28 0H36M28 8H36', cream, 3),
			0,
			0,
			1,
			-12
		);
	},
	// The small gold heart repeats the same path at scale 0.34. Its stroke of 5 shrinks with it to
	// 1.7, so a width of 2.8 would look too thin there.
	heart: (ink: string, accent: string) =>
		fill(
			'M0 42C-60 4-48-40-20-40C-8-40-2-32 0-24C2-32 8-40 20-40C48-40 60 4 0 42Z',
			accent,
			svg`stroke="${ink}" stroke-width="2.8"`
		) +
		line('M-33-12Q-32-27-20-28', cream, 6) +
		put(
			fill(
				'M0 42C-60 4-48-40-20-40C-8-40-2-32 0-24C2-32 8-40 20-40C48-40 60 4 0 42Z',
				gold,
				svg`stroke="${ink}" stroke-width="5"`
			),
			42,
			-34,
			0.34,
			14
		),
	flame: (ink: string, accent: string) =>
		fill(
			'M0 46C-38 46-44 10-26-12C-24-2-18 2-14 2C-20-20-6-40 8-50C4-34 20-26 28-8C32-12 32-18 31-22C48 6 42 46 0 46Z',
			accent,
			svg`stroke="${ink}" stroke-width="2.8" stroke-linejoin="round"`
		) +
		fill(
			'M0 43C-20 43-24 24-12 8C-8 16-4 14-4 4C-2-6 4-12 8-16C8-2 22 8 20 24C19 36 10 43 0 43Z',
			gold
		) +
		fill('M0 41C-9 41-11 30-3 20C0 14 4 14 4 14C4 20 10 24 9 32C8 38 5 41 0 41Z', cream)
};
export type Thing = keyof typeof things;

/**
 * The first match wins, so the order is part of the meaning: "Bonus monete" gives coins, although
 * "bonus" alone gives gift. The patterns are mostly word stems without endings, ignore case and
 * match anywhere in the text.
 */
const names: [RegExp, Thing][] = [
	[/monet|coin|saldo|portafogl/i, 'coins'],
	[/premi|coppa|trofe|classific|livell|torneo/i, 'cup'],
	[/regal|bonus|sorpres|compleann/i, 'gift'],
	[/event|stella|badge|novit|record|medagli/i, 'star'],
	[/collezion|libr|volum|lettur|biblio|raccolt|catalog/i, 'books'],
	[/bigliett|abbonament|pass|coupon|buono|stagion/i, 'ticket'],
	[/preferit|cuore|amic|grazie/i, 'heart'],
	[/serie di giorni|streak|fiamm|tendenz|popolar/i, 'flame']
];

export const thingFor = (motif: string): Thing | undefined =>
	names.find(([pattern]) => pattern.test(motif))?.[1];

export function drawThing(name: Thing, stage: Stage): string {
	const { width, height, palette, sheet, dice } = stage;
	const accent = palette.accent;
	const ground = box(
		0,
		0,
		width,
		height,
		sheet.linear([
			[0, palette.near],
			[1, palette.mid]
		])
	);
	// All the sparks form one path and are filled together. Each reaches 7 units from its centre,
	// so the margin of 20 keeps them at least 13 from the edges.
	const sparks = times(
		9,
		() =>
			svg`M${dice.range(20, width - 20)} ${dice.range(20, height - 20)}m0 -7l2 5 5 2-5 2-2 5-2-5-5-2 5-2Z`
	).join('');
	// The scale of width / 150 makes an object of 100 units fill two thirds of the width: at 300
	// wide it is 200. If the title colour equals the accent, gold replaces it, so that a ribbon
	// does not vanish against its box.
	return (
		ground +
		rays(stage, width / 2, height / 2, palette.far, 20, 0.3, 0.4) +
		disc(width / 2, height / 2, width * 0.36, palette.sun, 'fill-opacity=".22"') +
		halftone(0, height, width, -height * 0.4, palette.ink, 11, 0.4) +
		fill(sparks, palette.sun, 'fill-opacity=".9"') +
		oval(width / 2, height * 0.8, width * 0.26, width * 0.035, palette.ink, 'fill-opacity=".45"') +
		put(
			things[name](palette.ink, accent, palette.title === accent ? gold : palette.title),
			width / 2,
			height * 0.52,
			width / 150
		)
	);
}
