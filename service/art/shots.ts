/*
 * Composes the picture of one comic panel in a chosen framing, from a close-up of the eyes to a
 * tiny figure under the stars. Each framing computes its scale and position from the panel size
 * and the free area between top and bottom, then layers a background, the characters and any
 * effects into one string. The background is either a pattern that depends on the mood or the
 * scene of the chapter. Where a mouth position is returned, it is derived from the same numbers as
 * the figure and has to change together with them.
 */
import {
	burst,
	cloud,
	grass,
	halftone,
	hills,
	rays,
	sky,
	stars,
	sun,
	type Stage
} from './backdrop.ts';
import { bust } from './bust.ts';
import { times } from './dice.ts';
import { head, type Mood } from './face.ts';
import { person } from './figure.ts';
import type { Hero } from './hero.ts';
import { write } from './letters.ts';
import { drawScene, type SceneName } from './scenes.ts';
import { box, disc, dotted, fill, line, put, striped, svg } from './sheet.ts';

/** Picture of a panel, with the position of the speaker's mouth. */
export interface Shot {
	drawing: string;
	/**
	 * In panel coordinates. It is absent for framings that give no speaker position, and may lie
	 * outside the panel, as in tone.
	 */
	mouth?: [x: number, y: number];
}

export interface Take extends Stage {
	mood: Mood;
	/** Scene in which the chapter is set. */
	setting: SceneName;
	/** Width around x that no speech balloon covers. */
	free: number;
}

/** Background that expresses the mood of the face in front. */
function mindset(take: Take): string {
	// Moods without a branch of their own, such as calm, reach the random choice at the end.
	const { width, height, palette, dice, x, mood } = take;
	const y = height * 0.5;
	const flat = (colour: string) => box(0, 0, width, height, colour);
	if (mood === 'shout' || mood === 'angry' || mood === 'shock') {
		return flat(palette.title) + burst(take, x, y, palette.ink, Math.min(width, height) * 0.5, 90);
	}
	if (mood === 'sad') {
		return (
			flat(palette.mid) +
			halftone(0, 0, width, height * 0.9, palette.ink, 8, 0.7) +
			striped(0, 0, width, height, palette.far, 15, 1, -0.3)
		);
	}
	if (mood === 'joy' || mood === 'happy') {
		const lights = times(9, () =>
			disc(
				dice.range(0, width),
				dice.range(0, height),
				dice.range(5, 20),
				palette.title,
				'fill-opacity=".8"'
			)
		).join('');
		return (
			flat(palette.far) + lights + halftone(0, height, width, -height * 0.6, palette.mid, 8, 0.6)
		);
	}
	// The options are functions, and only the picked one is called. Plain strings would build all
	// four backgrounds and let the unused ones draw from the dice and add to the sheet.
	return dice.pick([
		() => flat(palette.title) + dotted(width / 2, 0, height, width / 2 + 6, palette.far, 7, 1.5),
		() => flat(palette.far) + rays(take, x, y, palette.title, 22, 0.3, 0.7),
		() => sky(take) + halftone(0, height, width, -height * 0.6, palette.mid, 8, 0.5),
		() => flat(palette.near) + striped(0, 0, width, height, palette.mid, 10, 3)
	])();
}

/**
 * Turns a face towards the middle of the panel: at 30% of the width it gives 0.7, to the right,
 * and at 70% it gives -0.7. Between 45% and 55% the face looks straight ahead.
 */
const turnOf = ({ x, width }: Stage) => (x > width * 0.55 ? -0.7 : x < width * 0.45 ? 0.7 : 0);

const dressOf = ({ inks }: Hero) => ({
	body: inks.cloth,
	legs: inks.clothShade,
	skin: inks.skin,
	hair: inks.hair,
	line: inks.line,
	shine: '#ffffff'
});

export const shots = {
	face(take: Take): Shot {
		const { sheet, hero, mood, x, top, bottom, height } = take;
		// Scale at which a speech balloon covers the hair, but not the eyes and mouth.
		const under = Math.min(height / 190, (height - top * 1.3) / 84);
		// Fills the free height, but not below the size in under, and the width cap wins over
		// both. In a panel of 320 by 380 with top 100 and bottom 360, the free height gives 1.51,
		// under gives 2 and the cap is 2, so the scale is 2.
		const scale = Math.min(Math.max((bottom - top) / 172, under), take.width / 160);
		// The lower limit is applied last and therefore wins. In the example above, 292 would be
		// the wanted position, but 380 - 124 = 256 is used.
		const y = Math.min(Math.max(top + scale * 96, height * 0.5), height - scale * 62);
		const turn = turnOf(take);
		return {
			drawing: mindset(take) + put(bust(sheet, hero, { mood, turn }), x, y, scale, turn * 4),
			mouth: [x + turn * 10 * scale, y + 44 * scale]
		};
	},
	eyes(take: Take): Shot {
		const { sheet, hero, mood, width, height } = take;
		// The larger ratio makes an area of 128 by 92 units cover the panel in both directions,
		// and the excess is cut off. A panel of 256 by 92 gives 2 rather than 1.
		const scale = Math.max(width / 128, height / 92);
		const y = height * 0.56 - 8 * scale;
		return {
			drawing: mindset(take) + put(head(sheet, hero, { mood, turn: 0 }), width / 2, y, scale)
		};
	},
	pair(take: Take): Shot {
		const { sheet, hero, rival, mood, width, top, bottom, height, x, free } = take;
		const under = Math.min(height / 200, (height - top * 1.3) / 84);
		// The busts stand 132 scaled units apart, so dividing the free width by 265 leaves about
		// half a bust of room on each outer side.
		const scale = Math.min(Math.max((bottom - top) / 180, under), free / 265);
		const y = Math.min(Math.max(top + scale * 96, height * 0.55), height - scale * 66);
		// The scene ignores the free area and is centred on the panel, since a half-transparent
		// veil pushes it back behind the characters. The hero is drawn last and overlaps the
		// rival.
		return {
			drawing:
				drawScene(take.setting, { ...take, x: width / 2, top: -20, bottom: height }) +
				box(0, 0, width, height, take.palette.title, 'fill-opacity=".5"') +
				put(
					bust(sheet, rival, { mood: 'calm', turn: -0.8 }),
					x + scale * 66,
					y + 6 * scale,
					scale
				) +
				put(bust(sheet, hero, { mood, turn: 0.8 }), x - scale * 66, y, scale),
			mouth: [x - scale * 58, y + 44 * scale]
		};
	},
	place(take: Take): Shot {
		return { drawing: drawScene(take.setting, { ...take, top: 0, bottom: take.height }) };
	},
	/** Both characters from head to foot, outdoors. */
	walk(take: Take): Shot {
		const { sheet, dice, hero, rival, mood, palette, width, height, top, bottom } = take;
		const low = bottom - 8;
		// The width limit keeps both figures near the free area: with 200 free they are at most
		// 220 tall and stand 55 to the left and 57 to the right of x.
		const tall = Math.min((bottom - top) * 0.85, take.free * 1.1);
		const ground = hills(take, low - tall * 0.3, height * 0.05);
		const who = (
			person_: Hero,
			x: number,
			pose: 'walk' | 'stand' | 'reach',
			feeling: Mood,
			facing: 1 | -1
		) =>
			person(
				x,
				low,
				tall,
				pose,
				{
					...dressOf(person_),
					coat: ['cape', 'kimono', 'suit'].includes(person_.outfit),
					face: (body) => head(sheet, person_, { mood: feeling, turn: 0.7 }, body)
				},
				facing
			);
		// Kept in a variable because the mouth position below must follow the hero, not the rival.
		const first = take.x - tall * 0.25;
		return {
			drawing:
				sky(take) +
				sun(take, width * dice.range(0.3, 0.7), height * 0.36, Math.min(width, height) * 0.24) +
				times(3, () =>
					cloud(
						dice.range(0, width),
						height * dice.range(0.2, 0.5),
						width * 0.34,
						palette.title,
						'fill-opacity=".7"'
					)
				).join('') +
				fill(ground.path, palette.far) +
				grass(take, low - 4, palette.mid, 12) +
				who(hero, first, dice.pick(['walk', 'stand']), mood, 1) +
				who(rival, take.x + tall * 0.26, dice.pick(['stand', 'reach']), 'calm', -1),
			mouth: [first + tall * 0.05, low - tall * 0.9]
		};
	},
	deed(take: Take): Shot {
		const { sheet, dice, hero, palette, width, height } = take;
		const tall = Math.min(height * 0.86, width * 0.7);
		// The figure is shifted slightly against this direction, and the lettering tilts by 7
		// degrees with the opposite sign.
		const facing = dice.side();
		const x = width / 2 - facing * tall * 0.05;
		const noises = [
			'SBAM!',
			'ZAC!',
			'CRASH!',
			'SWOOSH',
			'VROOM',
			'TUM',
			'WHAM!',
			'SPLASH!',
			'CRACK!'
		];
		// The word comes back as path data, not as text, so it can be filled twice below: first
		// with a thick dark outline, then in colour with a thin light one.
		const noise = write(
			dice.pick(noises),
			'black',
			Math.min(height * 0.24, width * 0.2),
			width * 0.5,
			height * 0.91
		);
		const tilt = svg`transform="rotate(${-7 * facing} ${width / 2} ${height * 0.8})" stroke-linejoin="round"`;
		return {
			drawing:
				box(0, 0, width, height, palette.title) +
				burst(take, x, height * 0.46, palette.ink, tall * 0.42, 110) +
				person(
					x,
					height * 0.46 + tall * 0.6,
					tall,
					dice.pick(['leap', 'run', 'guard']),
					{
						...dressOf(hero),
						coat: dice.chance(0.5),
						scarf: palette.accent,
						tool: dice.chance(0.5) ? 'sword' : undefined,
						shine: palette.far,
						face: (body) => head(sheet, hero, { mood: 'shout', turn: 0.8 }, body)
					},
					facing
				) +
				fill(noise, palette.ink, svg`${tilt} stroke="${palette.ink}" stroke-width="9"`) +
				fill(noise, palette.accent, svg`${tilt} stroke="${palette.title}" stroke-width="2.4"`)
		};
	},
	/** Background without a character, while the speaker is outside the panel. */
	tone(take: Take): Shot {
		// The mouth lies 24 below the bottom edge, at the middle of the width, and replaces the
		// missing one from shots.place.
		const drawing = take.dice.chance(0.6) ? shots.place(take).drawing : mindset(take);
		return { drawing, mouth: [take.width / 2, take.height + 24] };
	},
	/** Small figure under a starry sky, as a pause between two scenes. */
	silence(take: Take): Shot {
		const { width, height, palette, dice } = take;
		// The ground line and the person share the height of 0.9, so changing one without the
		// other separates the figure from the ground.
		return {
			drawing:
				box(0, 0, width, height, palette.ink) +
				stars(take, width / 3, height) +
				line(svg`M0 ${height * 0.9}H${width}`, palette.far, 1.6) +
				person(
					width * dice.range(0.3, 0.7),
					height * 0.9,
					height * 0.42,
					dice.pick(['stand', 'walk']),
					{ body: palette.title },
					dice.side()
				)
		};
	}
};
export type ShotName = keyof typeof shots;
