/*
 * Draws the single pictures of a series: banner, avatar, character portrait and tile. Each
 * function derives its cast and its dice from the seed and the names given, composes SVG on a
 * fresh sheet and has the finished drawing turned into WebP. Since the dice are seeded by text, a
 * roll added or moved between others can change the pictures of known seeds.
 */
import { halftone, rays, type Stage, sun } from './backdrop.ts';
import { bust } from './bust.ts';
import { castOf } from './covers.ts';
import { Dice } from './dice.ts';
import { type Mood, moods } from './face.ts';
import { calledBy, drawScene, type SceneName } from './scenes.ts';
import { box, dotted, put, Sheet, striped, toWebp } from './sheet.ts';
import { mix } from './palettes.ts';
import { drawThing, thingFor } from './things.ts';
import type { Picture } from './types.ts';

const picture = async (drawing: string): Promise<Picture> => ({
	data: await toWebp(drawing),
	type: 'image/webp'
});

/**
 * Serves twice: as a filter for the scenes a banner title calls up, and as the stock to pick from
 * when nothing else decides.
 */
const wide: SceneName[] = [
	'halo',
	'flash',
	'mountains',
	'forest',
	'wave',
	'deep',
	'desert',
	'hill',
	'islands',
	'rooftop',
	'train',
	'planet',
	'rocket',
	'colossus',
	'duel',
	'dragon',
	'beacon',
	'petals',
	'relic',
	'town',
	'balloons',
	'lamplight',
	'ghost',
	'ball',
	'robot',
	'food',
	'room',
	'beast'
];

/** Scenes for series whose title matches no other scene. */
const faces: SceneName[] = ['halo', 'flash', 'petals'];

/** Wide picture of a series; its subject is on the right, since texts cover the left side. */
export function drawBanner(
	{ seed, title = '' }: { seed: string; title?: string },
	size = { width: 1280, height: 720 }
): Promise<Picture> {
	const cast = castOf(seed);
	const dice = new Dice(`banner ${seed}`);
	const height = 420;
	// The layout height is fixed at 420 units and the width follows the requested ratio, about 747
	// for 1280 by 720. Line widths and pattern steps thus keep their proportion to the picture's
	// height.
	const width = (height * size.width) / size.height;
	const sheet = new Sheet(width, height);
	const fitting = calledBy(title).filter((name) => wide.includes(name));
	// A title with matching scenes picks among those, a title without a match falls back to
	// `faces`, and a missing or empty title opens the whole list.
	const name = dice.pick(fitting.length ? fitting : title ? faces : wide);
	const stage: Stage = {
		...cast,
		sheet,
		dice,
		width,
		height,
		top: 8,
		bottom: height - 6,
		x: width * (width > height ? 0.7 : 0.5),
		words: title
	};
	const { ink } = cast.palette;
	// The veil has faded out at 0.66 of its run, just before the 0.7 of the width where the
	// subject of a landscape banner stands. Square and upright banners centre the subject instead.
	const veil = sheet.linear(
		[
			[0, ink, 0.86],
			[0.38, ink, 0.6],
			[0.66, ink, 0]
		],
		0
	);
	return picture(sheet.finish(drawScene(name, stage) + box(0, 0, width, height, veil), size.width));
}

export function drawAvatar(seed: string): Promise<Picture> {
	// The prefix gives the avatar a cast of its own, apart from the one the bare seed yields.
	const { palette, hero } = castOf(`avatar ${seed}`);
	const dice = new Dice(`avatar ${seed}`);
	const sheet = new Sheet(200, 200);
	const ground = dice.pick([palette.sky[1], palette.accent, palette.far, palette.mid, palette.sun]);
	const tint = mix(ground, palette.ink, 0.16);
	// The entries are functions, and the trailing call runs just the chosen one.
	const pattern = dice.pick([
		() => dotted(100, 0, 200, 110, tint, 16, 3.4),
		() => striped(0, 0, 200, 200, tint, 18, 7),
		() => `<circle cx="100" cy="92" r="78" fill="${tint}"/>`
	])();
	const mood = dice.pick<Mood>(['happy', 'grin', 'smirk', 'joy', 'calm', 'happy']);
	const head = put(
		bust(sheet, hero, { mood, turn: dice.pick([0, 0.6, -0.6]) }),
		100,
		104,
		0.98,
		dice.pick([-4, 0, 4])
	);
	return picture(sheet.finish(box(0, 0, 200, 200, ground) + pattern + head, 256));
}

/** Portrait of a character, which is always the same for a series and name. */
export function drawCharacter(seed: string, name: string): Promise<Picture> {
	// Colours come from the series alone and the figure from series and name, so characters of one
	// series share a palette but not a face.
	const { palette } = castOf(seed);
	const { hero } = castOf(`${seed} ${name}`);
	const dice = new Dice(`character ${seed} ${name}`);
	const sheet = new Sheet(400, 600);
	const stage: Stage = {
		sheet,
		dice,
		palette,
		hero,
		rival: hero,
		width: 400,
		height: 600,
		top: 30,
		bottom: 420,
		x: 200,
		words: ''
	};
	// Choosing among functions matters here: the gradient is requested from the sheet only if its
	// ground is the one picked.
	const ground = dice.pick([
		() => box(0, 0, 400, 600, palette.mid) + rays(stage, 200, 250, palette.far, 24, 0.2, 0.7),
		() =>
			box(
				0,
				0,
				400,
				600,
				sheet.linear([
					[0, palette.sky[0]],
					[1, palette.sky[2]]
				])
			) + sun(stage, 200, 230, 165),
		() =>
			box(0, 0, 400, 600, palette.accent) +
			striped(0, 0, 400, 600, mix(palette.accent, palette.ink, 0.14), 26, 10)
	])();
	// Only the first seven moods are eligible, so the order of `moods` counts. The turn also leans
	// the bust: 0.6 is passed on to `put` as 1.8.
	const pose = { mood: dice.pick(moods.slice(0, 7)), turn: dice.pick([0, 0.6, -0.6, 0.9]) };
	return picture(
		sheet.finish(
			ground +
				halftone(0, 600, 400, -220, palette.ink, 11, 0.4) +
				put(bust(sheet, hero, pose), 200, 262, 1.72, pose.turn * 3),
			480
		)
	);
}

/** Square picture of the object that `motif` names, or of a scene that fits it. */
export function drawTile(seed: string, motif: string): Promise<Picture> {
	const cast = castOf(`tile ${seed} ${motif}`);
	const dice = new Dice(`tile ${seed} ${motif}`);
	const sheet = new Sheet(360, 360);
	const thing = thingFor(motif);
	const called = calledBy(motif);
	const stage: Stage = {
		...cast,
		sheet,
		dice,
		width: 360,
		height: 360,
		top: 10,
		bottom: 350,
		x: 180,
		words: motif
	};
	// A known object comes first, then a scene the motif calls up, then one from `wide`. Scenes
	// called up here are not limited to `wide`, unlike those of a banner.
	const body = thing
		? drawThing(thing, stage)
		: drawScene(called.length ? dice.pick(called) : dice.pick(wide), stage);
	return picture(sheet.finish(body, 400));
}
