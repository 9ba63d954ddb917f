/*
 * Composes one tall segment of a vertically scrolled chapter as SVG. The dialogue decides how many
 * scenes there are, their heights and gaps decide the segment's height, and a loop then walks down
 * the page, choosing a shot, placing its picture and adding its balloons. Pictures and balloons
 * are collected in separate lists so that no later picture covers an earlier balloon. All random
 * choices come from dice seeded with the series, chapter and page, and their order of use matters.
 */
import { balloon, type Room } from './balloons.ts';
import { halftone } from './backdrop.ts';
import { castOf } from './covers.ts';
import { Dice, times } from './dice.ts';
import { chooseTreatment, letterTitle } from './lettering.ts';
import { linesFor } from './lines.ts';
import { light, mix } from './palettes.ts';
import { box, disc, put, Sheet, svg } from './sheet.ts';
import { type ShotName, shots, type Take } from './shots.ts';
import { moodOf, settingOf, shareTalk } from './talk.ts';
import type { PageSpec } from './types.ts';

const width = 400;
/**
 * Layout is done in drawing units; only the finished size is multiplied. Heights of 600 to 2000
 * units thus become 1200 to 4000 pixels.
 */
const scale = 2;
const [lowest, highest] = [600, 2000];

/** Background colour between two segments, so that they join without a visible edge. */
function seam(seed: string, page: number): string {
	const { ink, near, mid, title } = castOf(seed).palette;
	// The seed leaves out the chapter, so a given page number has the same seam in all chapters of
	// a series.
	return new Dice(`seam ${seed} ${page}`).pick([ink, near, title, mid, mix(near, ink, 0.5)]);
}

export interface Strip {
	drawing: string;
	width: number;
	height: number;
}

/** Tall segment of a chapter for vertical scrolling. */
export function drawStrip({ seed, chapter = 1, page, pages, title, lines }: PageSpec): Strip {
	const cast = castOf(seed);
	const dice = new Dice(`strip ${seed} ${chapter} ${page}`);
	const setting = settingOf(seed, title, page);
	// Given lines are used as they are. The fallback takes one extra number from the dice, so the
	// layout differs between the two cases.
	const talk = lines.length
		? lines
		: linesFor(`${seed} ${chapter}`, page, 5).slice(0, dice.int(2, 5));
	// Neighbours share a seam by number: page 3 ends with seam 4, and page 4 begins with it.
	const [above, below] = [seam(seed, page), seam(seed, page + 1)];

	// About one scene for 1.5 lines, between 1 and 4: two lines give 2 scenes, five give 4.
	const scenes = Math.min(4, Math.max(1, Math.ceil(talk.length / 1.5)));
	const opening = page === 0 ? 210 : 0;
	const ending = page === pages - 1 ? 170 : 60;
	const parts = times(scenes, () => ({ tall: dice.int(290, 400), gap: dice.int(60, 110) }));
	const spare = opening + ending + parts.reduce((sum, { gap }) => sum + gap, 0);
	const wanted = parts.reduce((sum, { tall }) => sum + tall, 0);
	const height = Math.round(Math.min(highest, Math.max(lowest, spare + wanted)));
	// Only the pictures stretch; gaps and margins keep their size. One scene of 300 with a gap of
	// 60 and an ending of 60 needs 420, is raised to 600, and gets a stretch of 480 / 300 = 1.6.
	const stretch = (height - spare) / wanted;

	const sheet = new Sheet(width, height);
	const ground = (y: number) => mix(above, below, y / height);
	// Fades a picture's edge into the page colour at that height. The extra unit on both sides
	// covers the hairline at the clip edge.
	const melt = (y: number, tall: number, down: boolean) => {
		const colour = ground(down ? y : y + tall);
		return box(
			0,
			y - 1,
			width,
			tall + 2,
			sheet.linear([
				[0, colour, down ? 1 : 0],
				[1, colour, down ? 0 : 1]
			])
		);
	};
	const drifting = times(height / 60, () => {
		const y = dice.range(0, height);
		return disc(
			dice.range(0, width),
			y,
			dice.range(2, 7),
			light(ground(y)) > 0.5 ? cast.palette.mid : cast.palette.sun,
			'fill-opacity=".35"'
		);
	}).join('');

	// The cap of three lines a scene matches the balloon placement below; lines beyond it are
	// dropped.
	const shares = shareTalk(
		parts.map(({ tall }) => tall),
		Math.min(talk.length, scenes * 3)
	);
	let at = 0;
	let y = opening;
	const used: ShotName[] = [];
	const pictures: string[] = [];
	const speech: string[] = [];
	parts.forEach(({ tall: planned, gap }, index) => {
		const tall = planned * stretch;
		y += gap;
		const said = talk.slice(at, (at += shares[index]!));
		const names: ShotName[] = ['face', 'pair', 'walk', 'face'];
		if (index === 0) names.push('place', 'place');
		if (said.length < 2) names.push('deed', 'place');
		// No shot follows itself, and "place" appears at most once. The pool cannot run empty,
		// since it holds three other kinds and only the last one used is barred.
		const name = dice.pick(
			names.filter((other) => other !== used.at(-1) && !(other === 'place' && used.includes(other)))
		);
		used.push(name);
		const framed = name === 'deed' || (name !== 'place' && dice.chance(0.35));
		const margin = framed ? 18 : 0;
		const wide = width - margin * 2;
		const turned = dice.chance(0.4) ? { ...cast, hero: cast.rival, rival: cast.hero } : cast;
		const take: Take = {
			...turned,
			sheet,
			dice,
			width: wide,
			height: tall,
			top: said.length ? 52 : 12,
			bottom: framed || name === 'walk' ? tall : tall - 50,
			x: wide / 2,
			free: wide,
			words: title,
			mood: moodOf(said[0] ?? '!', dice),
			setting
		};
		const { drawing, mouth } = shots[name](take);
		const slant = framed ? dice.range(-12, 12) : 0;
		// Opposite slants at the two sides tilt the top and bottom edges in parallel; a slant of 0
		// leaves a rectangle.
		const path = svg`M0 ${slant}L${wide} ${-slant}V${tall - slant}L0 ${tall + slant}Z`;
		pictures.push(
			put(`<g clip-path="${sheet.clip(path)}">${drawing}</g>`, margin, y) +
				(framed
					? svg`<path d="${path}" transform="translate(${margin} ${y})" fill="none" stroke="${cast.palette.ink}" stroke-width="3"/>`
					: melt(y, 70, true) + melt(y + tall - 80, 80, false))
		);
		const side = dice.chance(0.5) ? 'left' : 'right';
		const room: Room = { left: 22, top: y - 44, right: width - 22, bottom: y + tall + 26 };
		// The shot reports the mouth in its own coordinates, so the margin and the picture's top
		// are added.
		const mouthAt: [number, number] = mouth
			? [mouth[0] + margin, mouth[1] + y]
			: [width / 2, y + tall];
		said.forEach((text, order) => {
			// The second of three balloons is placed beside the picture's centre, the others above and below.
			const own = order === 1 && said.length > 2 ? { ...room, top: y + tall * 0.42 } : room;
			// Later lines point to a speaker outside the strip, at x 430 for the second and -30
			// for the third.
			const aim: [number, number] = order
				? [order % 2 ? width + 30 : -30, y + tall * 0.7]
				: mouthAt;
			speech.push(
				balloon(
					text,
					own,
					order % 2 ? (side === 'left' ? 'right' : 'left') : side,
					order > 0 && !(order === 1 && said.length > 2),
					name === 'place' ? undefined : aim
				).drawing
			);
		});
		y += tall;
	});

	// Seeded by the series alone, so the title and the closing words get the same treatment in
	// every chapter. The paint is overridden after the spread.
	const letters = (text: string, top: number, tall: number) => {
		const how = {
			...chooseTreatment(new Dice(`letters ${seed}`), 'webcomic'),
			paint: 'sticker' as const
		};
		return letterTitle(
			sheet,
			text,
			how,
			{ ...cast.palette, title: '#ffffff' },
			{ x: 40, y: top, width: width - 80, height: tall },
			true
		).drawing;
	};
	const drawing = sheet.finish(
		box(
			0,
			0,
			width,
			height,
			sheet.linear([
				[0, above],
				[1, below]
			])
		) +
			drifting +
			halftone(0, height, width, -90, below, 10, 0.6) +
			pictures.join('') +
			speech.join('') +
			(page === 0 ? letters(title, 50, 170) : '') +
			(page === pages - 1 ? letters('Fine del capitolo', height - 120, 80) : ''),
		width * scale
	);
	return { drawing, width: width * scale, height: height * scale };
}
