/*
 * Draws wide illustrated slides as SVG text and turns them into WebP pictures. A name is checked
 * with isSlide, then drawSlide builds a fresh sheet and stage, runs the matching entry of slides
 * and passes its markup to the sheet's finish. Each entry returns one string whose parts are
 * painted in order, so whatever is added later covers what came before. Gradients and clip paths
 * are made on the same sheet that finishes the drawing, so an entry must use the sheet of its own
 * stage.
 */
import { type Stage, halftone, rays } from './backdrop.ts';
import { bust } from './bust.ts';
import { castOf } from './covers.ts';
import { Dice, times } from './dice.ts';
import type { Hero } from './hero.ts';
import { box, disc, fill, line, oval, put, Sheet, svg, toWebp } from './sheet.ts';
import type { Picture } from './types.ts';

/*
 * Size of the wide pictures that the app covers with text in the middle.
 * Their subjects are near the left and right edges, where no screen cuts them off.
 */
const width = 747;
const height = 420;
/**
 * Horizontal centres of the two subjects. They mirror each other almost exactly: 84 from the left
 * edge, and 747 - 664 = 83 from the right one.
 */
const LEFT = 84;
const RIGHT = 664;

const ground = (sheet: Sheet, top: string, middle: string, low: string) =>
	box(
		0,
		0,
		width,
		height,
		sheet.linear([
			[0, top],
			[0.55, middle],
			[1, low]
		])
	);

/**
 * Each bubble is a faint disc with a small bright highlight, moved up and left by 0.3 of the
 * radius. Every call draws from the shared dice, so adding or reordering calls moves the bubbles
 * that follow.
 */
const bubbles = (dice: Dice, x: number, colour: string) =>
	times(11, () => {
		const size = dice.range(2, 7);
		const at = [x + dice.range(-56, 56), dice.range(20, 330)] as const;
		return (
			disc(...at, size, colour, 'fill-opacity=".16"') +
			disc(at[0] - size * 0.3, at[1] - size * 0.3, size * 0.3, colour, 'fill-opacity=".7"')
		);
	}).join('');

/** Character that looks into the picture from the right edge. */
const visitor = (sheet: Sheet, hero: Hero, mood: 'joy' | 'grin', x: number, scale: number) =>
	put(bust(sheet, hero, { mood, turn: -0.6 }), x, 212, scale, -4);

/**
 * The keys are the public slide names and also feed the SlideName type, so a new entry needs no
 * registration elsewhere here.
 */
const slides = {
	/** Bakery at the bottom of the sea, with a whale as its customer. */
	'la-panetteria-in-fondo-al-mare'({ sheet, dice }: Stage): string {
		const edge = 'stroke="#06192b" stroke-width="3" stroke-linejoin="round"';
		// Drawn around its own origin with the eye at x -29, so the head points left until put
		// places it.
		const whale =
			fill(
				'M-44-2C-38-24 6-30 30-12C36-8 42-8 48-16C46-26 56-30 64-28C62-20 62-18 58-14C66-16 72-12 74-6C64-2 56-4 50-6C42 8 20 20-8 18C-32 16-46 8-44-2Z',
				'#3d8fc4'
			) +
			fill('M-44 0C-28 8-2 8 20 4C10 16-2 19-12 18C-32 16-44 8-44 0Z', '#e9f6fb') +
			line('M-36 5Q-14 13 12 9M-30 9Q-14 15 4 13', '#3d8fc4', 1) +
			fill('M-8 10Q0 24 14 28Q12 14 4 8Z', '#246a9c') +
			disc(-29, -4, 2.4, '#ffffff') +
			disc(-29.6, -4, 1.4, '#06192b');
		// Six strips of 20 units run from x -60 to 60, each ending in a half circle of radius 10.
		// The wall spans -54 to 54, so the awning juts out 6 units on both sides.
		const awning = times(6, (index) =>
			fill(
				svg`M${-60 + index * 20} 0h20v20a10 10 0 0 1-20 0Z`,
				index % 2 ? '#fff1d6' : '#f2644d',
				edge
			)
		).join('');
		const loaf = (x: number) =>
			oval(x, 0, 15, 9, '#d98a3d') + line(svg`M${x - 6}-5l4 7M${x + 1}-6l4 7`, '#fbe3b4', 2);
		// The roof comes after the chimney to hide its foot, and the loaves after the window.
		// Their centre at 43 plus their radius of 9 puts them on the window's lower edge at 52.
		const bakery =
			fill('M30-78h18v-30h-18Z', '#b94a3c', edge) +
			fill('M-62-46C-58-104 58-104 62-46Z', '#f6c469', edge) +
			line('M-30-50Q-26-78-14-88M0-50V-90M30-50Q26-78 14-88', '#d98a3d', 3) +
			fill('M-54-46H54V96H-54Z', '#f9e2bd', edge) +
			fill('M-42 6H14V52H-42Z', '#ffd35c', edge) +
			put(loaf(-28) + loaf(0), 0, 43) +
			fill('M24 96V26a12 12 0 0 1 24 0V96Z', '#2f7f94', edge) +
			disc(42, 58, 2.6, '#ffd35c') +
			put(awning, 0, -18);
		// Two curves of half the height each; the "t" mirrors the bend, which gives the S shape.
		// With tall 120 the weed climbs from y 400 through 340 to 280. The sand painted last hides
		// its foot.
		const weed = (x: number, tall: number) =>
			line(
				svg`M${x} 400q-14 ${-tall * 0.25} 0 ${-tall * 0.5}t0 ${-tall * 0.5}`,
				'#1f8a7a',
				9,
				'stroke-opacity=".75"'
			);
		return (
			ground(sheet, '#12607f', '#0b3c5a', '#061a2e') +
			[30, 120, 610, 700]
				.map((x) =>
					fill(svg`M${x}-10L${x - 90} 420h70L${x + 44}-10Z`, '#9fe4ea', 'fill-opacity=".07"')
				)
				.join('') +
			disc(RIGHT, 214, 118, '#ffd35c', 'fill-opacity=".09"') +
			disc(RIGHT, 214, 88, '#ffd35c', 'fill-opacity=".1"') +
			put(whale, LEFT - 10, 190, 1.66, 6, -1) +
			bubbles(dice, LEFT, '#d5f4f6') +
			fill('M0 344Q90 318 190 372T420 398T600 330T747 316V420H0Z', '#08243a') +
			weed(26, 120) +
			weed(50, 78) +
			weed(126, 60) +
			put(bakery, RIGHT, 232) +
			weed(742, 130) +
			bubbles(dice, RIGHT + 38, '#d5f4f6') +
			fill('M0 384Q120 356 240 396T520 400T747 326V420H0Z', '#051726')
		);
	},
	/** Heart with a battery charge of eight percent. */
	'cuore-a-bassa-batteria'({ sheet, hero }: Stage): string {
		// One outline serves as clip, dark filling and border, so the three stay aligned when the
		// shape changes.
		const heart = 'M0 58C-70 10-74-26-58-44C-40-64-12-58 0-34C12-58 40-64 58-44C74-26 70 10 0 58Z';
		// Trims the charge, a plain box wider than the heart. The box starts at y 30 and the
		// heart's tip is at 58, so only the lowest 28 units are filled.
		const charge = sheet.clip(heart);
		return (
			ground(sheet, '#3b1463', '#2d0f4d', '#140726') +
			halftone(-10, 420, 780, -150, '#ff5f9e', 13, 0.13) +
			disc(692, 200, 132, '#ff7ab8', 'fill-opacity=".2"') +
			disc(692, 200, 100, '#ffb3d4', 'fill-opacity=".3"') +
			line('M84 262C84 420 200 396 330 400S560 420 640 372', '#ff8fc0', 4, 'stroke-opacity=".4"') +
			disc(LEFT, 206, 96, '#ff5f9e', 'fill-opacity=".13"') +
			put(
				box(-11, -66, 22, 14, '#ffe3f0', 'rx="4" transform="translate(0 12)"') +
					fill(heart, '#1c0a35') +
					`<g clip-path="${charge}">${box(-80, 30, 160, 40, '#ff4f8f')}${line('M-80 30q20-7 40 0t40 0t40 0t40 0', '#ff9cc4', 4)}</g>` +
					line(heart, '#ffe3f0', 6) +
					fill('M6-34L-18 4H-2L-8 30L18-8H2Z', '#ffd35c'),
				LEFT,
				206,
				1.02,
				-8
			) +
			visitor(sheet, hero, 'joy', 692, 1.12)
		);
	},
	/** Grandmother with lit dynamite. */
	'nonna-dinamite'(stage: Stage): string {
		const { sheet, hero } = stage;
		const edge = 'stroke="#22070d" stroke-width="3" stroke-linejoin="round"';
		// Sticks are 26 wide and stand 27 apart; the 3-unit outlines close the gap of 1. The
		// middle one is added last and lies in front.
		const stick = (x: number, tint: string) =>
			fill(svg`M${x - 13}-44h26v96h-26Z`, tint, edge) +
			oval(x, -44, 13, 5, '#ffe0b8', edge) +
			line(svg`M${x - 6}-30v70`, '#ffffff', 3, 'stroke-opacity=".35"');
		const spark = 'M0-26L6-8 24-12 10 0 24 12 6 8 0 26-6 8-24 12-10 0-24-12-6-8Z';
		// A copy, so the hero of the cast stays as it is. The four fields come after the spread in
		// order to win over the hero's own.
		const grandmother: Hero = { ...hero, age: 'old', beard: false, cut: 'bun', extra: 'glasses' };
		// The rays cover a wide area, so a dark gradient is laid over them. It keeps 0.94 opacity
		// up to 0.72 of its run and is clear from 0.92, which leaves the rays visible only towards
		// one end.
		return (
			ground(sheet, '#5c1426', '#43101d', '#1e070e') +
			`<g opacity=".5">${rays(stage, 690, 206, '#8f2330', 30, 0.2, 0.5)}</g>` +
			box(
				0,
				0,
				width,
				height,
				sheet.linear(
					[
						[0, '#3a0d19', 0.94],
						[0.72, '#3a0d19', 0.94],
						[0.92, '#3a0d19', 0]
					],
					0
				)
			) +
			disc(678, 204, 106, '#ffb547', 'fill-opacity=".85"') +
			disc(678, 204, 128, '#ffb547', 'fill-opacity=".2"') +
			disc(LEFT + 22, 128, 58, '#ffc857', 'fill-opacity=".16"') +
			put(
				stick(-27, '#d9343f') +
					stick(27, '#d9343f') +
					stick(0, '#ef4b4b') +
					box(-44, -8, 88, 22, '#3b2a2a', 'rx="3"') +
					disc(0, 3, 17, '#fff3dc', edge) +
					line('M0 3V-8M0 3L7 7', '#22070d', 3) +
					line('M0-46C2-66 26-54 26-78', '#f3dcb4', 4) +
					put(fill(spark, '#ffd35c') + disc(0, 0, 7, '#fff6d6'), 26, -88, 0.9),
				LEFT,
				222,
				1.08,
				-8
			) +
			visitor(sheet, grandmother, 'grin', 674, 1.2)
		);
	}
};

export type SlideName = keyof typeof slides;
/**
 * Object.hasOwn accepts own keys only; the "in" operator would also let through inherited names
 * such as "toString".
 */
export const isSlide = (name: string): name is SlideName => Object.hasOwn(slides, name);

export async function drawSlide(name: SlideName): Promise<Picture> {
	const sheet = new Sheet(width, height);
	const stage: Stage = {
		...castOf(name),
		sheet,
		dice: new Dice(`slide ${name}`),
		width,
		height,
		top: 0,
		bottom: height,
		x: RIGHT,
		words: ''
	};
	// The slide function runs before finish does, because it is an argument. By then its gradients
	// and clips have been made on the sheet.
	return { data: await toWebp(sheet.finish(slides[name](stage), 1280)), type: 'image/webp' };
}
