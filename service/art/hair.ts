/*
 * Draws a hero's hair in two layers so that the face fits between them: `backHair` goes behind the
 * head, `frontHair` over it. Both read the haircut's entry in `styles`, and some haircuts add
 * shapes of their own. `cap` turns a style into the closed front shape by running over the skull
 * and back along the fringe. `fringe` returns that same shape for the shadow on the forehead, so
 * hair and shadow match when both get the same turn.
 */
import type { Cut, Hero } from './hero.ts';
import { disc, fill, line, type Sheet, svg } from './sheet.ts';
import { times } from './dice.ts';

type Point = [x: number, y: number];

interface Style {
	/** Half the width of the hair; `top` is its height above the centre of the head. */
	side: number;
	/**
	 * Also sets the height of the highlights and strands.
	 */
	top: number;
	/** Tips of the fringe from right to left; the first and last ones are side locks. */
	tips: Point[];
	/** Depth of the gaps between the tips of the fringe. */
	parting: number;
	/** SVG path of the hair behind the head. */
	back?: string;
}

/**
 * `cap` needs the tips from right to left, since it closes the outline in that direction. `bald`
 * has none, so callers must return before they reach `cap`.
 */
const styles: Record<Cut, Style> = {
	bob: {
		side: 64,
		top: 90,
		tips: [
			[55, 52],
			[34, 4],
			[14, 8],
			[-8, 5],
			[-28, 6],
			[-56, 52]
		],
		parting: 14,
		back: 'M-62-24C-78 20-74 56-58 72Q0 54 58 72C74 56 78 20 62-24Z'
	},
	long: {
		side: 62,
		top: 88,
		tips: [
			[57, 92],
			[38, 2],
			[18, 6],
			[0, 3],
			[-18, 7],
			[-38, 2],
			[-57, 92]
		],
		parting: 10,
		back: 'M-62-30C-78 40-84 120-82 190L-66 178-52 198-34 182 0 196 30 182 50 198 64 180 82 192C84 120 78 40 62-30Z'
	},
	spiky: {
		side: 58,
		top: 78,
		tips: [
			[52, 20],
			[36, 8],
			[12, 10],
			[-4, -2],
			[-30, 12],
			[-52, 22]
		],
		parting: 24
	},
	messy: {
		side: 60,
		top: 86,
		tips: [
			[53, 26],
			[42, -2],
			[22, 8],
			[6, -4],
			[-14, 12],
			[-34, 0],
			[-54, 28]
		],
		parting: 20,
		back: 'M-60-20C-68 16-62 34-50 52L-40 40-30 54 0 44 30 54 42 38 52 50C62 34 68 16 60-20Z'
	},
	parted: {
		side: 57,
		top: 86,
		tips: [
			[51, 18],
			[44, -12],
			[-2, -24],
			[-36, 6],
			[-52, 20]
		],
		parting: 10
	},
	ponytail: {
		side: 56,
		top: 82,
		tips: [
			[52, 46],
			[44, -14],
			[14, -2],
			[-6, -6],
			[-44, -14],
			[-52, 46]
		],
		parting: 16,
		back: 'M20-70C60-112 116-84 112-20C110 40 92 76 104 124C70 96 62 60 70 14C74-20 60-44 30-50Z'
	},
	twintails: {
		side: 58,
		top: 84,
		tips: [
			[54, 44],
			[36, 3],
			[14, 7],
			[-10, 4],
			[-32, 6],
			[-54, 44]
		],
		parting: 13,
		back: 'M-50-50C-104-92-132-30-122 30C-116 80-124 110-108 146C-88 112-72 60-76 10C-76-14-62-34-44-40ZM50-50C104-92 132-30 122 30C116 80 124 110 108 146C88 112 72 60 76 10C76-14 62-34 44-40Z'
	},
	bun: {
		side: 56,
		top: 82,
		tips: [
			[53, 40],
			[46, -16],
			[8, -24],
			[-46, -16],
			[-53, 40]
		],
		parting: 8
	},
	curly: {
		side: 66,
		top: 92,
		tips: [
			[56, 36],
			[30, -4],
			[6, 0],
			[-18, -4],
			[-56, 36]
		],
		parting: 8
	},
	slick: {
		side: 54,
		top: 84,
		tips: [
			[49, 10],
			[42, -32],
			[0, -40],
			[-42, -32],
			[-49, 10]
		],
		parting: 4
	},
	bald: { side: 0, top: 0, tips: [], parting: 0 },
	crest: {
		side: 49,
		top: 66,
		tips: [
			[46, -10],
			[42, -34],
			[14, -31],
			[-14, -31],
			[-42, -34],
			[-46, -10]
		],
		parting: 2
	},
	braid: {
		side: 58,
		top: 84,
		tips: [
			[53, 50],
			[44, -10],
			[16, -4],
			[-10, -22],
			[-44, -8],
			[-53, 50]
		],
		parting: 10
	},
	wavy: {
		side: 68,
		top: 92,
		tips: [
			[58, 70],
			[46, -8],
			[12, -16],
			[-16, 4],
			[-46, -2],
			[-58, 70]
		],
		parting: 10,
		back: 'M-62-34C-92 0-72 30-88 62C-104 96-78 118-90 158C-60 176-34 160 0 168C34 160 60 176 90 158C78 118 104 96 88 62C72 30 92 0 62-34Z'
	}
};

/** Front hair: a cap over the skull whose lower edge is the fringe. */
function cap({ side, top, tips, parting }: Style, turn: number): { path: string; edge: string } {
	// The fringe follows the face by 9 units per turn, the side locks by 3: at turn 1 the `spiky`
	// tips at 52 and 36 move to 55 and 45.
	const moved = tips.map(([x, y], index): Point => {
		const outer = index === 0 || index === tips.length - 1;
		return [x + turn * (outer ? 3 : 9), y];
	});
	const [first, last] = [moved[0]!, moved.at(-1)!];
	// Runs from the left side lock up over the crown and down to the right one, where the fringe
	// starts.
	const skull = svg`M${last[0]} ${last[1]}C${-side - 3} ${last[1] - 20} ${-side} -8 ${-side} -22C${-side} ${-top * 0.72} ${-side * 0.62} ${-top} 0 ${-top}C${side * 0.62} ${-top} ${side} ${-top * 0.72} ${side} -22C${side} -8 ${side + 3} ${first[1] - 20} ${first[0]} ${first[1]}`;
	let locks = '';
	for (let index = 1; index < moved.length; index++) {
		const [fromX, fromY] = moved[index - 1]!;
		const [toX, toY] = moved[index]!;
		// Width of the side locks, which separate from the fringe at the temples.
		const lock = Math.max(fromY, toY) < 30 ? 2 : 8;
		// The outer gaps lie close to the inner tip, so that the side lock stands apart; the
		// others lie halfway. For `bob` without a turn, the first gap is at 34 + 8 = 42 and the
		// second at 24.
		const valleyX =
			index === 1 ? toX + lock : index === moved.length - 1 ? fromX - lock : (fromX + toX) / 2;
		// Measured from the higher of the two tips: 4 - 14 = -10 for the first gap of `bob`.
		const valleyY = Math.min(fromY, toY) - parting;
		locks += svg`Q${fromX - 6} ${(fromY + valleyY) / 2} ${valleyX} ${valleyY}Q${toX + (valleyX - toX) * 0.25} ${(toY + valleyY) / 2 + 2} ${toX} ${toY}`;
	}
	// `path` is closed for filling; `edge` holds the fringe alone, for haircuts that are outlined
	// just there.
	return { path: `${skull}${locks}Z`, edge: svg`M${first}${locks}` };
}

/**
 * Places circles along an arc around the head, both ends included: 9 curls from 200 to 340 degrees
 * are 17.5 apart, and 270 points up. Dividing by `count - 1` requires at least two curls.
 */
function curls(count: number, radius: number, from: number, to: number): string {
	return times(count, (index) => {
		const angle = ((from + ((to - from) * index) / (count - 1)) * Math.PI) / 180;
		const size = 19 + (index % 3) * 3;
		const x = Math.cos(angle) * radius;
		const y = -22 + Math.sin(angle) * radius * 1.04;
		return svg`M${x - size} ${y}a${size} ${size} 0 1 0 ${size * 2} 0a${size} ${size} 0 1 0 ${-size * 2} 0`;
	}).join('');
}

const spikes =
	'M-52 24Q-66 18-84 20Q-70 6-66-6Q-84-12-102-8Q-84-28-70-38Q-84-54-96-58Q-72-66-58-68Q-62-88-70-102Q-46-96-32-92Q-22-112-6-126Q-4-106 6-94Q24-110 46-114Q40-98 42-82Q66-88 86-82Q70-64 66-48Q86-44 100-32Q80-26 68-12Q78 0 84 16Q66 14 52 24Z';

const comb =
	'M-24-40Q-34-62-30-84Q-36-92-34-104Q-24-100-18-96Q-16-114-4-124Q0-110 8-104Q18-114 32-112Q28-100 30-90Q40-88 44-78Q36-72 34-62Q32-48 24-40Q0-50-24-40Z';

/**
 * Six links that narrow from 15 to 8.5; each is 28 tall and sits 21 below the previous one, so
 * neighbours overlap by 7.
 */
const plait = times(6, (index) => {
	const y = 66 + index * 21;
	const size = 15 - index * 1.3;
	return svg`M${-50 - index * 2} ${y - 13}C${-50 - size * 1.7} ${y - 8} ${-50 - size * 1.5} ${y + 12} ${-52 - index * 2} ${y + 15}C${-50 + size * 1.3} ${y + 12} ${-50 + size * 1.4} ${y - 8} ${-50 - index * 2} ${y - 13}Z`;
}).join('');

export function backHair({ cut, inks }: Hero, turn: number): string {
	const edge = svg`stroke="${inks.line}" stroke-width="2.4" stroke-linejoin="round"`;
	// Hair at the back takes the shade colour by default, which sets it off from the front.
	const shape = (path: string, colour = inks.hairShade) => fill(path, colour, edge);
	const { back } = styles[cut];
	// These are functions, so that just the chosen haircut is drawn. They take precedence over
	// `back`; a haircut with neither gets an empty group.
	const shapes = {
		bun: () => disc(0, -92, 25, inks.hair, edge) + line('M-14-96Q0-108 15-95', inks.hairLight, 3),
		// Draws one outline below all curls, so that they merge into one shape.
		curly: () => {
			// Ending at 410 degrees, which equals 50, leaves a gap at the bottom for the neck.
			const cloud = curls(15, 62, 130, 410);
			return line(cloud, inks.line, 5) + fill(cloud, inks.hair);
		},
		spiky: () => shape(spikes, inks.hair)
	};
	const drawn = cut in shapes ? shapes[cut as keyof typeof shapes]() : back ? shape(back) : '';
	// Moves against the turn, while the fringe moves with it.
	return svg`<g transform="translate(${-turn * 6} 0)">${drawn}</g>`;
}

export function frontHair(sheet: Sheet, hero: Hero, turn: number): string {
	const { cut, inks } = hero;
	if (cut === 'bald') return '';
	const { path, edge: lower } = cap(styles[cut], turn);
	const edge = svg`stroke="${inks.line}" stroke-width="2.4" stroke-linejoin="round"`;
	const { top } = styles[cut];
	// Height of the highlight on the hair.
	const y = -top * 0.6;
	// The dashes break both arcs into uneven glints.
	const shine =
		line(
			svg`M-44 ${y + 16}Q0 ${y - 22} 44 ${y + 16}`,
			inks.hairLight,
			8,
			'stroke-opacity=".8" stroke-dasharray="24 12 5 14 34 13 8 40"'
		) +
		line(
			svg`M-40 ${y + 28}Q0 ${y - 8} 40 ${y + 28}`,
			inks.hairLight,
			3,
			'stroke-opacity=".6" stroke-dasharray="12 16 20 20"'
		);
	// One strand per inner tip: it starts near the crown at a quarter of the tip's x and ends 18
	// above the tip, shifted by the same 9 units per turn as in `cap`.
	const strands = line(
		styles[cut].tips
			.slice(1, -1)
			.map(
				([x, low]) =>
					svg`M${x * 0.25 + turn * 8} ${-top + 5}Q${x * 1.15 + turn * 8} ${-top * 0.62} ${x + turn * 9} ${low - 18}`
			)
			.join(''),
		inks.hairShade,
		1.8
	);
	let extra = '';
	if (cut === 'crest')
		extra =
			fill(comb, inks.hair, edge) +
			line('M-8-56Q-14-80-6-100M10-56Q12-78 20-96', inks.hairLight, 3);
	if (cut === 'curly') {
		extra =
			fill(curls(9, 52, 200, 340), inks.hair) +
			line('M-30-82Q-14-94 4-88M22-84Q36-80 42-68', inks.hairLight, 4);
	}
	if (cut === 'messy')
		extra = fill('M-6-82C-10-104 6-112 20-108C12-102 10-94 12-82Z', inks.hair, edge);
	if (cut === 'braid') extra = fill(plait, inks.hair, edge);
	if (cut === 'slick')
		extra = line('M-30-36Q-24-66 0-78M-8-40Q-2-62 14-76M16-38Q20-56 30-68', inks.hairLight, 2.4);
	// The arcs and strands can run past the hair, so they are clipped to its outline.
	const clip = sheet.clip(path);
	// Haircuts with an outline only at the fringe, since a full outline would look like a helmet.
	const loose = cut === 'spiky' || cut === 'crest' || cut === 'curly';
	// `crest` fills the cap with the shade colour, so that the comb stands out from it; `extra`
	// comes last to lie on top of the cap.
	return (
		(loose
			? fill(path, cut === 'crest' ? inks.hairShade : inks.hair) + line(lower, inks.line, 2.4)
			: fill(path, inks.hair, edge)) +
		(cut === 'slick' || cut === 'curly' || cut === 'crest'
			? ''
			: `<g clip-path="${clip}">${strands}${shine}</g>`) +
		extra
	);
}

/** Shape of the fringe, which casts a shadow on the forehead. */
export const fringe = (hero: Hero, turn: number): string =>
	hero.cut === 'bald' ? '' : cap(styles[hero.cut], turn).path;
