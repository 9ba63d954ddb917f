/*
 * Turns a cover specification into a WebP picture with lettering, a scene and an optional volume
 * sign. `drawCover` rasterises the drawing from `coverDrawing`, which letters the title first
 * because the space it takes decides where the scene, the veil and the sign go. Choices meant for
 * a whole series come from dice seeded without the volume, while the scene's details use dice that
 * include it. Dice hand out numbers in sequence, so adding or moving a draw changes the later
 * choices.
 */
import type { Stage } from './backdrop.ts';
import { Dice } from './dice.ts';
import { createHero, type Hero } from './hero.ts';
import { chooseTreatment, letterTitle, type Treatment, volumeSign } from './lettering.ts';
import { choosePalette, type Palette } from './palettes.ts';
import { calledBy, drawScene, portraits, type SceneName, sceneNames } from './scenes.ts';
import { Sheet, svg, toWebp } from './sheet.ts';
import type { CoverSpec, Picture } from './types.ts';

export interface Cast {
	palette: Palette;
	hero: Hero;
	rival: Hero;
}

/** Colours and characters that all pictures of a series share. */
export function castOf(seed: string): Cast {
	const palette = choosePalette(new Dice(`palette ${seed}`));
	const hero = createHero(seed, palette);
	let rival = createHero(`${seed} rival`, palette);
	// Draws again until the rival differs in both haircut and hair colour; sharing one of them is
	// enough for another round.
	for (let other = 2; rival.cut === hero.cut || rival.inks.hair === hero.inks.hair; other++) {
		rival = createHero(`${seed} rival ${other}`, palette);
	}
	return { palette, hero, rival };
}

/** Scene for a volume's cover: the first one usually fits the title, later volumes use other scenes. */
function sceneOf({ seed, title, volume = 1 }: CoverSpec): SceneName {
	const dice = new Dice(`scenes ${seed}`);
	const called = calledBy(title);
	const first =
		called.length && dice.chance(0.72)
			? dice.pick(called)
			: dice.pick(dice.chance(0.42) ? portraits : sceneNames);
	const others = dice.shuffle(sceneNames.filter((name) => name !== first));
	// Volume 1 or lower takes index 0, and volumes beyond the end of the list start over. The
	// order depends on seed and title, so both must stay the same for neighbouring volumes to get
	// different scenes.
	return [first, ...others][(Math.max(1, volume) - 1) % sceneNames.length]!;
}

const width = 400;
const height = 600;

function coverDrawing(spec: CoverSpec, pixels: number): string {
	const { seed, title, kind = 'manga', volume, layer } = spec;
	const cast = castOf(seed);
	const sheet = new Sheet(width, height);
	const dice = new Dice(`cover ${seed} ${volume ?? 0}`);
	const series = new Dice(`letters ${seed}`);
	const chosen = chooseTreatment(series, kind);
	// Titles of 3 to 6 letters may run vertically along one side.
	const stacked = /^\p{L}{3,6}$/u.test(title) && series.chance(0.5);
	const how: Treatment = stacked
		? { ...chosen, stacked, warp: 'straight', align: 0.5, bounce: false }
		: chosen;
	const atTop = stacked || series.chance(0.5);
	const signSize = volume === undefined ? 0 : 25;
	const atLeft = series.chance(0.5);
	const room = stacked
		? { x: atLeft ? 16 : width - 108, y: 20, width: 92, height: height - 40 }
		: { x: 18, y: atTop ? 20 : 380, width: width - 36, height: 200 };
	const { drawing, area } = letterTitle(sheet, title, how, cast.palette, room, atTop);
	// Lets the scene run under the lettering by 12% of its height: for a title on top at y 20 with
	// height 100, `top` is 108.
	const gap = area.height * 0.12;
	const stage: Stage = {
		...cast,
		sheet,
		dice,
		width,
		height,
		top: stacked ? 30 : atTop ? area.y + area.height - gap : 14,
		bottom: atTop ? height - 10 : area.y + gap,
		x: stacked ? width / 2 + (atLeft ? 48 : -48) : width / 2,
		words: title
	};
	const scene = drawScene(sceneOf(spec), stage);
	// A vertical title puts the sign on the opposite side.
	const signX = (stacked ? !atLeft : dice.chance(0.5)) ? 46 : width - 46;
	const signY = atTop ? height - 46 : 46;
	const veil = stacked
		? 'none'
		: sheet.linear(
				[
					[0, cast.palette.ink, 0],
					[1, cast.palette.ink, 0.62]
				],
				atTop ? -90 : 90
			);
	const dim = svg`<rect x="0" y="${atTop ? 0 : area.y - 50}" width="${width}" height="${atTop ? area.y + area.height + 50 : height}" fill="${veil}"/>`;
	const sign =
		volume === undefined ? '' : volumeSign(series, volume, cast.palette, signX, signY, signSize);
	// `layer` filters at the end, so a scene and a title made separately share one layout.
	const back = layer === 'title' ? '' : scene + dim;
	const front = layer === 'scene' ? '' : drawing + sign;
	return sheet.finish(back + front, pixels);
}

export async function drawCover(spec: CoverSpec, pixels = 480): Promise<Picture> {
	return { data: await toWebp(coverDrawing(spec, pixels)), type: 'image/webp' };
}
