/*
 * Draws a head as layered SVG: `head` combines a hero's fixed looks with a pose made of a mood and
 * a turn. The mood selects eyebrow, eye and mouth settings from `expressions`, while the turn
 * shifts the features sideways and narrows the far side. Eyes and eyebrows are drawn for the right
 * side and mirrored for the left. The result depends on the drawing order, since later parts cover
 * earlier ones, and clip paths from the shared sheet keep shadows and irises inside their
 * outlines.
 */
import { backHair, fringe, frontHair } from './hair.ts';
import type { Hero, Inks } from './hero.ts';
import { disc, fill, line, oval, put, type Sheet, svg } from './sheet.ts';

/**
 * Source of the `Mood` type; a new entry also needs a row in `expressions`, or the type check
 * fails.
 */
export const moods = [
	'calm',
	'happy',
	'grin',
	'angry',
	'sad',
	'shock',
	'smirk',
	'shout',
	'joy'
] as const;
export type Mood = (typeof moods)[number];

interface Expression {
	/** Vertical offset of the eyebrows; `lean` tilts them inwards (angry) or outwards (sad). */
	brow: number;
	/**
	 * Positive values lower the inner ends and raise the outer ones.
	 */
	lean: number;
	/**
	 * Factor for the height of the eyes; exactly 0 draws a closed, curved line instead.
	 */
	open: number;
	mouth: keyof typeof mouths;
	blush?: boolean;
}

const expressions: Record<Mood, Expression> = {
	calm: { brow: 0, lean: 0, open: 1, mouth: 'soft' },
	happy: { brow: -3, lean: -1, open: 1, mouth: 'smile', blush: true },
	grin: { brow: -3, lean: 1, open: 1, mouth: 'grin' },
	angry: { brow: 5, lean: 7, open: 0.84, mouth: 'teeth' },
	sad: { brow: -2, lean: -6, open: 0.86, mouth: 'down' },
	shock: { brow: -8, lean: -2, open: 1.14, mouth: 'small' },
	smirk: { brow: 1, lean: 4, open: 0.8, mouth: 'smirk' },
	shout: { brow: 4, lean: 6, open: 1.02, mouth: 'shout' },
	joy: { brow: -5, lean: -1, open: 0, mouth: 'laugh', blush: true }
};

/**
 * These are functions because the colours differ per hero and because `cavity` is defined further
 * down, so it must not be called while this object is being built.
 */
const mouths = {
	soft: (ink: Inks) => line('M-8 0Q0 4 9-1', ink.line, 2.6),
	smile: (ink: Inks) => line('M-12-3Q0 9 12-3', ink.line, 2.8),
	smirk: (ink: Inks) => line('M-8 2Q4 4 13-5M13-8Q16-5 14-2', ink.line, 2.8),
	down: (ink: Inks) => line('M-9 3Q0-4 9 3M-3 9H3', ink.line, 2.6),
	small: (ink: Inks) => oval(0, 3, 5, 7, ink.mouth, svg`stroke="${ink.line}" stroke-width="2"`),
	// The last argument of `cavity` sets how far the teeth reach down: 5 puts their lower corners
	// at y 3, while 1 puts them at y -1.
	grin: (ink: Inks) => cavity('M-15-5Q0 1 15-6Q13 12-1 12Q-13 11-15-5Z', ink, 5),
	laugh: (ink: Inks) => cavity('M-16-6Q0-2 16-6Q14 17 0 17Q-14 17-16-6Z', ink, 5),
	shout: (ink: Inks) => cavity('M-14-6Q0-12 14-6Q18 18 0 19Q-18 18-14-6Z', ink, 1),
	teeth: (ink: Inks) =>
		fill(
			'M-13 1Q0-8 13 1Q14 8 10 9Q0 4-10 9Q-14 8-13 1Z',
			ink.white,
			svg`stroke="${ink.line}" stroke-width="2.4" stroke-linejoin="round"`
		) + line('M-11 3Q0-3 11 3M-5-2V6M5-2V6', ink.line, 1.2)
};

/** Open mouth with teeth and tongue. */
const cavity = (path: string, ink: Inks, teeth: number) =>
	fill(path, ink.mouth) +
	svg`<path d="M-12 -4Q0 ${-1 + teeth / 4} 12 -4L10 ${teeth - 2}Q0 ${teeth + 1} -10 ${teeth - 2}Z" fill="${ink.white}"/>` +
	oval(0, 12, 7, 3.6, ink.blush) +
	line(path, ink.line, 2.4);

function eye(sheet: Sheet, hero: Hero, open: number, side: number): string {
	const { inks } = hero;
	if (open === 0) return line('M-12 5Q0-9 13 4', inks.line, 4);
	const sharp = hero.eyes === 'sharp';
	const grown = hero.age !== 'young';
	// The factors multiply: a grown hero with sharp eyes in the angry mood gets 0.84 * 0.8 * 0.78,
	// about 0.52 of the full height.
	const tall = open * (sharp ? 0.8 : hero.eyes === 'calm' ? 0.86 : 1) * (grown ? 0.78 : 1);
	const tilt = sharp ? -3 : 0;
	// Shape of the right eye; the left one is mirrored.
	const shape = svg`M-12 ${4}C-11 ${-9 * tall} 4 ${-15 * tall} 13 ${-2 + tilt}C13 ${7 * tall} 8 ${13 * tall} -1 ${13 * tall}C-8 ${13 * tall} -12 ${10 * tall} -12 4Z`;
	const lid = svg`M-14 5C-12 ${-11 * tall} 3 ${-20 * tall} 15 ${-4 + tilt}L19 ${-8 + tilt}L17 ${2 + tilt}L13 ${1 + tilt}C5 ${-13 * tall} -8 ${-8 * tall} -14 5Z`;
	const size = grown ? 0.82 : 1;
	// `head` mirrors the left eye, so the sign is flipped here to keep the large highlight on the
	// left of both irises.
	const lit = side * 3.4;
	const iris =
		oval(0, 0, 8.6 * size, 11.4 * size, inks.line) +
		oval(0, 0.4, 7.2 * size, 10 * size, inks.eye) +
		fill(
			svg`M${-7.2 * size} 0A${7.2 * size} ${10 * size} 0 0 1 ${7.2 * size} 0Q0 ${-4 * size} ${-7.2 * size} 0Z`,
			inks.line,
			'fill-opacity=".55"'
		) +
		oval(0, 0, 3.2 * size, 5 * size, inks.line) +
		oval(0, 7 * size, 4.4 * size, 2.2 * size, inks.white, 'fill-opacity=".5"') +
		disc(-lit, -5 * size, 3.3 * size, inks.white) +
		disc(lit * 0.9, 4.6 * size, 1.5 * size, inks.white);
	// The iris keeps its size when the eye narrows, so the clip path cuts off what exceeds the
	// white. The lid comes afterwards to cover the upper edge.
	return (
		fill(shape, inks.white) +
		`<g clip-path="${sheet.clip(shape)}"><g transform="translate(0 ${grown ? 0 : 1})">${iris}</g>` +
		fill(svg`M-14 -20H16V${-6 * tall}Q0 ${-13 * tall} -14 4Z`, inks.line, 'fill-opacity=".16"') +
		'</g>' +
		fill(lid, inks.line) +
		line(svg`M-3 ${13.4 * tall}Q7 ${13 * tall} 11 ${6 * tall}`, inks.line, 1.4) +
		line(svg`M-8 ${-14 * tall - 2}Q2 ${-23 * tall} 13 ${-12 * tall + tilt}`, inks.skinShade, 1.6)
	);
}

function jaw(hero: Hero, turn: number): string {
	// Turning narrows the side that faces away: at turn 1 the right half is 42 wide, the left
	// stays at 48 and the chin moves 9 to the right.
	const right = 48 - Math.max(0, turn) * 6;
	const left = 48 + Math.min(0, turn) * 6;
	const chin = turn * 9;
	// Beards and these haircuts get a broader chin: 13 instead of 9 for the young, 21 instead of
	// 13 for the others.
	const strong = hero.beard || ['slick', 'crest', 'parted', 'bald'].includes(hero.cut);
	const wide = hero.age === 'young' ? (strong ? 13 : 9) : strong ? 21 : 13;
	const low = hero.age === 'young' ? 62 : 68;
	return svg`M${-left} -22C${-left} 14 ${-left * 0.9 + chin * 0.3} ${low - 30} ${chin - wide} ${low - 4}Q${chin} ${low + 5} ${chin + wide} ${low - 4}C${right * 0.9 + chin * 0.3} ${low - 30} ${right} 14 ${right} -22C${right} -86 ${-left} -86 ${-left} -22Z`;
}

const beard = (inks: Inks, chin: number, old: boolean) =>
	fill(
		old
			? svg`M-46 8C-44 40 -30 62 -22 86Q${chin} 124 ${chin + 22} 88C32 62 44 40 46 8C43 32 32 42 ${chin + 17} 38Q${chin + 9} 33 ${chin} 35Q${chin - 9} 33 ${chin - 17} 38C-32 42 -43 32 -46 8Z`
			: svg`M-46 4C-44 40 -28 62 ${chin - 16} 68Q${chin} 80 ${chin + 16} 68C30 62 44 40 46 4C43 32 32 42 ${chin + 17} 38Q${chin + 9} 34 ${chin} 36Q${chin - 9} 34 ${chin - 17} 38C-32 42 -43 32 -46 4Z`,
		inks.hair,
		svg`stroke="${inks.line}" stroke-width="2"`
	);

/**
 * The band and the earring give an empty string here, as `head` draws them after the front hair.
 */
function extras({ extra, inks }: Hero, shift: number): string {
	if (extra === 'glasses') {
		const glass = (x: number) =>
			svg`<rect x="${x - 19}" y="-4" width="37" height="31" rx="13" fill="#fff" fill-opacity=".16" stroke="${inks.line}" stroke-width="3"/>`;
		return (
			glass(shift - 23) +
			glass(shift + 23) +
			line(svg`M${shift - 5} 8Q${shift} 4 ${shift + 5} 8`, inks.line, 3)
		);
	}
	if (extra === 'scar')
		return line(
			svg`M${shift + 12} -16L${shift + 30} 38M${shift + 14} 28L${shift + 32} 24`,
			inks.skinShade,
			2.6
		);
	if (extra === 'patch') {
		return (
			line(svg`M${shift - 48} -18L${shift + 46} 12`, inks.line, 4) +
			fill(
				svg`M${shift + 6} -4Q${shift + 24} -12 ${shift + 42} 2Q${shift + 38} 30 ${shift + 22} 30Q${shift + 8} 26 ${shift + 6} -4Z`,
				inks.line
			)
		);
	}
	if (extra === 'freckles') {
		return [-30, -24, -18, 18, 24, 30]
			.map((x, index) => disc(x + shift, 29 + (index % 2) * 3, 1.4, inks.skinShade))
			.join('');
	}
	if (extra === 'plaster') {
		return svg`<g transform="translate(${shift} 22) rotate(-8)"><rect x="-11" y="-4" width="22" height="8" rx="3" fill="${inks.white}" stroke="${inks.line}" stroke-width="1.6"/></g>`;
	}
	return '';
}

export interface Pose {
	mood: Mood;
	/** From -1 (looking left) to 1 (looking right). */
	turn: number;
}

/** Head with hair, about 120 units wide and centred on 0, 0. */
export function head(sheet: Sheet, hero: Hero, { mood, turn }: Pose, body = ''): string {
	const { inks, age } = hero;
	const look = expressions[mood];
	const shape = jaw(hero, turn);
	// Eyes, brows and nose move by 11 units per turn, more than the chin's 9, while the ears move
	// 5 the other way, which gives the flat shapes some depth.
	const shift = turn * 11;
	const edge = svg`stroke="${inks.line}" stroke-width="2.4" stroke-linejoin="round"`;
	const ear = (side: number) =>
		put(
			oval(0, 0, 8, 13, inks.skin, edge) + line('M-2-5Q4 0-1 6', inks.skinShade, 2.4),
			side * 49 - turn * 5,
			12,
			1,
			0,
			side
		);
	// Width factor of an eye or brow: at turn 1 the right one shrinks to 0.8 and the left one
	// stays at 1.
	const near = (side: number) => 1 - Math.max(0, turn * side) * 0.2;
	const eyeAt = (side: number) => {
		const x = side * (23 - Math.abs(turn) * 2) + shift;
		const width = near(side);
		return svg`<g transform="translate(${x} 12) scale(${side * width} 1)">${eye(sheet, hero, look.open, side)}</g>`;
	};
	const browAt = (side: number) => {
		const x = side * 23 + shift;
		const y = (age === 'young' ? -17 : -12) + look.brow;
		const heavy = hero.beard || age === 'old' ? 1.5 : 1;
		// White hair uses the outline colour, so that the brows stand out from the skin.
		const colour = inks.hair === '#ffffff' ? inks.line : inks.hairShade;
		// The inner end is at x -13: a lean of 7 puts it at y 8 and the outer end at y -6, a
		// frown, while -6 gives -5 and 7.
		return svg`<g transform="translate(${x} ${y}) scale(${side * near(side)} 1)"><path d="M-13 ${look.lean + 1}Q2 ${-5 - look.lean * 0.2} 15 ${-look.lean + 1}Q2 ${-1 * heavy} -12 ${look.lean + 4 * heavy}Z" fill="${colour}"/></g>`;
	};
	const shadow = fringe(hero, turn);
	const cheeks = look.blush
		? [-1, 1]
				.map((side) => oval(side * 31 + shift, 31, 9, 4.6, inks.blush, 'fill-opacity=".42"'))
				.join('')
		: '';
	const wrinkles =
		age === 'old'
			? line(
					svg`M${shift - 14} 32Q${shift - 20} 38 ${shift - 19} 45M${shift + 14} 32Q${shift + 20} 38 ${shift + 19} 45M-20 -34Q0 -38 20 -34`,
					inks.skinShade,
					2.2
				)
			: '';
	const nose =
		age === 'young'
			? line(
					svg`M${shift + turn * 4} 29L${shift + 3 + turn * 6} 33.5L${shift + turn * 4 - 1} 34.5`,
					inks.line,
					1.9
				)
			: line(
					svg`M${shift + turn * 3 + 2} 16L${shift + 6 + turn * 6} 33Q${shift + 2} 38 ${shift - 4} 35`,
					inks.line,
					2.1
				);
	// The order matters: `body` covers the back hair but lies under the face, the beard precedes
	// nose and mouth so that they stay visible, and the brows come after the front hair so that a
	// fringe cannot hide the mood.
	return (
		backHair(hero, turn) +
		body +
		ear(-1) +
		ear(1) +
		fill(shape, inks.skin, edge) +
		`<g clip-path="${sheet.clip(shape)}">` +
		(shadow && fill(shadow, inks.skinShade, 'transform="translate(0 7)"')) +
		fill(svg`M52 -40Q${34 + shift} 24 ${shift + 4} 74H70Z`, inks.skinShade, 'fill-opacity=".55"') +
		'</g>' +
		cheeks +
		wrinkles +
		(hero.beard ? beard(inks, turn * 9, age === 'old') : '') +
		nose +
		put(
			mouths[look.mouth](inks),
			turn * 10,
			age === 'young' ? 45 : 49,
			age === 'young' ? 0.9 : 0.95
		) +
		eyeAt(-1) +
		eyeAt(1) +
		extras(hero, shift) +
		frontHair(sheet, hero, turn) +
		browAt(-1) +
		browAt(1) +
		(hero.extra === 'band' && hero.cut !== 'bald'
			? fill('M-58-36Q0-64 58-36L59-24Q0-52-59-24Z', inks.trim, edge)
			: '') +
		(hero.extra === 'earring' ? disc(-52 - turn * 5, 29, 4, inks.trim, edge) : '')
	);
}
