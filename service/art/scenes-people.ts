/*
 * Composes character pictures as SVG strings, with a bust as the main subject. Most scenes paint a
 * backdrop and hand a randomly picked pose to portrait, which sizes the bust to the free area
 * between stage.top and stage.bottom. The scenes with two characters or several strips fix their
 * poses themselves and cut each bust to its own shape with a clip path. Markup added later lies in
 * front, so effects placed after a bust overlap it.
 */
import { burst, halftone, isDark, moon, rays, sky, stars, sun, type Stage } from './backdrop.ts';
import { bust } from './bust.ts';
import { times } from './dice.ts';
import type { Mood, Pose } from './face.ts';
import { mix } from './palettes.ts';
import { box, disc, fill, line, put, striped, svg } from './sheet.ts';

/**
 * The calm mood fills two of the six entries, which gives it more weight in the pick.
 */
const front: Mood[] = ['calm', 'smirk', 'grin', 'happy', 'angry', 'calm'];

/** Large character that fills the free area of the picture. */
function portrait(stage: Stage, pose: Pose, grow = 1, hero = stage.hero): string {
	const room = stage.bottom - stage.top;
	// The smaller ratio wins, so the bust fits both the free height and the width. A room of 356
	// and a width of 570 give min(2, 3), a scale of 2 before grow is applied.
	const scale = Math.min(room / 178, stage.width / 190) * grow;
	const middle = stage.top + room * 0.55;
	const low = Math.max(stage.height, middle + 30);
	return put(bust(stage.sheet, hero, pose), stage.x, Math.min(middle, low), scale, pose.turn * 3);
}

/**
 * The mood is drawn before the turn, and both come from the stage's dice. The turn also tilts the
 * bust in portrait, where 0.85 becomes 2.55.
 */
const pose = ({ dice }: Stage, moods = front): Pose => ({
	mood: dice.pick(moods),
	turn: dice.pick([0, 0.5, -0.5, 0.85, -0.85])
});

export const people = {
	halo(stage: Stage): string {
		const { x, top, bottom, width, height, palette, dice } = stage;
		const room = bottom - top;
		const side = dice.side() * width * 0.1;
		return (
			sky(stage) +
			(isDark(stage) ? stars(stage, 60, height * 0.6) : '') +
			sun(stage, x + side, top + room * 0.42, Math.min(room, width) * 0.46) +
			halftone(0, height, width, -height * 0.5, palette.near, 11, 0.4) +
			portrait(stage, pose(stage))
		);
	},
	flash(stage: Stage): string {
		const { x, top, bottom, width, height, palette } = stage;
		const y = top + (bottom - top) * 0.5;
		return (
			box(0, 0, width, height, palette.mid) +
			rays(stage, x, y, palette.accent, 26, 0.5) +
			burst(stage, x, y, palette.ink, Math.min(width, height) * 0.42, 60) +
			halftone(0, height, width, -height * 0.36, palette.ink, 11, 0.5) +
			portrait(stage, pose(stage, ['grin', 'shout', 'angry', 'joy']), 0.98)
		);
	},
	/** Three horizontal strips with different faces. */
	glances(stage: Stage): string {
		const { width, height, palette, hero, rival, sheet } = stage;
		const looks: [who: typeof hero, how: Pose, ground: string][] = [
			[hero, { mood: 'calm', turn: 0.4 }, palette.accent],
			[rival, { mood: 'smirk', turn: -0.5 }, palette.far],
			[hero, { mood: 'angry', turn: 0 }, palette.sun]
		];
		const room = stage.bottom - stage.top;
		// The 3 matches the number of entries in looks. A further entry would start at
		// stage.bottom and leave the free area.
		const band = room / 3;

		return (
			box(0, 0, width, height, palette.ink) +
			halftone(0, height, width, -height * 0.5, palette.mid, 12, 0.5) +
			looks
				.map(([who, how, ground], index) => {
					const y = stage.top + index * band;
					const slant = index % 2 ? 16 : -16;
					// Alternating the slant makes neighbouring strips interlock. The first strip's
					// lower edge runs from band + 12 on the left to band - 20 on the right, and
					// the second one's upper edge from band + 21 to band - 11, so a dark gap of 9
					// stays even across the width. The narrow end of a strip is band - 41 high.
					const path = svg`M0 ${y + 5 + slant}L${width} ${y + 5 - slant}V${y + band - 4 + slant}L0 ${y + band - 4 - slant}Z`;
					const scale = Math.max(band / 70, 1.6);
					return (
						fill(path, ground) +
						`<g clip-path="${sheet.clip(path)}">` +
						striped(
							0,
							y - 20,
							width,
							band + 40,
							mix(ground, palette.ink, 0.25),
							9,
							2.4,
							index % 2 ? -0.5 : 0.5
						) +
						put(
							bust(sheet, who, how),
							stage.x + (index % 2 ? width * 0.1 : -width * 0.08),
							y + band * 0.42 - scale * 6,
							scale
						) +
						'</g>'
					);
				})
				.join('')
		);
	},
	/** Two opponents, separated by a diagonal line. */
	rivals(stage: Stage): string {
		const { width, height, palette, hero, rival, sheet, top, bottom, x } = stage;
		const room = bottom - top;
		const scale = Math.min(room / 215, width / 265);
		const lean = width * 0.09;
		const left = svg`M0 0H${x + lean}L${x - lean} ${height}H0Z`;
		const right = svg`M${x + lean} 0H${width}V${height}H${x - lean}Z`;
		// Paints one side of the duel inside its clip path, so neither rays nor bust cross the
		// diagonal. A side of -1 gives the calm face a turn of 0.8, and 1 gives the smirk -0.8.
		// The height y centres both the rays and the bust, which keeps them together.
		const half = (
			path: string,
			ground: string,
			ray: string,
			who: typeof hero,
			side: number,
			y: number
		) =>
			`<g clip-path="${sheet.clip(path)}">` +
			fill(path, ground) +
			rays(stage, x + side * width * 0.24, y, ray, 22, 0.3, 0.5) +
			put(
				bust(sheet, who, { mood: side < 0 ? 'calm' : 'smirk', turn: -side * 0.8 }),
				x + side * width * 0.235,
				y,
				scale * 1.16,
				side * 3
			) +
			'</g>';
		return (
			half(
				left,
				palette.accent,
				mix(palette.accent, palette.ink, 0.28),
				hero,
				-1,
				top + room * 0.58
			) +
			half(right, palette.near, palette.mid, rival, 1, top + room * 0.46) +
			line(svg`M${x + lean} 0L${x - lean} ${height}`, palette.title, 7) +
			halftone(0, height, width, -height * 0.3, palette.ink, 11, 0.55)
		);
	},
	/** Calm face surrounded by petals. */
	petals(stage: Stage): string {
		const { x, top, bottom, width, height, palette, dice } = stage;
		const room = bottom - top;
		// The petal is rotated about its base at 0 0 and then moved into place; swapping the two
		// transforms would swing it around the picture's origin. A size of 10 gives a petal 20
		// long.
		const petal = () => {
			const size = dice.range(7, 17);
			const turn = dice.int(0, 360);
			return svg`<path d="M0 0Q${size * 0.9} ${-size} 0 ${-size * 2}Q${-size * 0.9} ${-size} 0 0Z" transform="translate(${dice.range(0, width)} ${dice.range(0, height)}) rotate(${turn})" fill="${dice.pick([palette.sun, palette.accent, palette.far])}"/>`;
		};
		return (
			sky(stage) +
			sun(stage, x, top + room * 0.45, Math.min(room, width) * 0.47) +
			times(22, petal).join('') +
			portrait(stage, pose(stage, ['calm', 'happy', 'sad', 'joy'])) +
			times(9, petal).join('')
		);
	},
	/** Portrait in front of a night sky, framed like a playing card. */
	card(stage: Stage): string {
		const { x, top, bottom, width, height, palette, sheet } = stage;
		const room = bottom - top;
		const radius = Math.min(width * 0.4, room * 0.46);
		// Adding the radius puts the arch's highest point 3% of the room below top. With width 400
		// and room 500 the radius is 160, y is top + 175 and the highest point top + 15. The outer
		// frame line reuses this centre with radius + 10, which keeps the spacing constant.
		const y = top + radius + room * 0.03;
		const arch = svg`M${x - radius} ${height}V${y}A${radius} ${radius} 0 0 1 ${x + radius} ${y}V${height}Z`;
		return (
			box(0, 0, width, height, palette.near) +
			striped(0, 0, width, height, mix(palette.near, palette.mid, 0.5), 16, 3) +
			`<g clip-path="${sheet.clip(arch)}">${sky(stage)}${moon(stage, x + radius * 0.4, y - radius * 0.25, radius * 0.26)}${stars(stage, 60, height * 0.7)}</g>` +
			line(arch, palette.accent, 4) +
			line(
				svg`M${x - radius - 10} ${height}V${y}A${radius + 10} ${radius + 10} 0 0 1 ${x + radius + 10} ${y}V${height}`,
				palette.sun,
				1.6
			) +
			[-1, 1]
				.map((side) => disc(x + side * (radius + 22), y - radius * 0.7, 4, palette.accent))
				.join('') +
			portrait(stage, pose(stage), 0.9)
		);
	}
};
