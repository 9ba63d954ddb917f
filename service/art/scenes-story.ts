/*
 * Draws story pictures, from a single emblem to a town or a stage performance, as strings of SVG
 * markup. The scenes take a scale u from unit(stage) and express most sizes as multiples of it,
 * while place(stage, ...) supplies the main heights. Pieces with many random parts are often built
 * as constants before the return, so their dice are drawn before the backdrop is made even though
 * they are painted after it. Moving such a constant can therefore change the picture without
 * changing the layering.
 */
import {
	burst,
	cloud,
	clouds,
	halftone,
	hills,
	isDark,
	moon,
	pine,
	place,
	rays,
	sky,
	stars,
	sun,
	unit,
	type Stage
} from './backdrop.ts';
import { times } from './dice.ts';
import { head } from './face.ts';
import { person } from './figure.ts';
import { mix } from './palettes.ts';
import { border, relicFor } from './relics.ts';
import { box, disc, dotted, fill, line, oval, put, svg } from './sheet.ts';

export const story = {
	/** Single object in the centre, like the symbol on a playing card. */
	relic(stage: Stage): string {
		const { x, width, height, palette, dice, words } = stage;
		const u = unit(stage);
		const y = place(stage, 0.5);
		const draw = relicFor(words, dice);
		// Twelve diamonds stand 30 degrees apart, starting at 15, and reach from 39 to 49 units
		// out from the centre. With u 5 that is 195 to 245. They are added before the ring of
		// radius 40.5, so the ring crosses over their inner tips.
		const sparks = times(
			12,
			(index) =>
				svg`<path d="M0 ${-49 * u}l${1.8 * u} ${5 * u}l${-1.8 * u} ${5 * u}l${-1.8 * u} ${-5 * u}Z" transform="translate(${x} ${y}) rotate(${index * 30 + 15})" fill="${palette.accent}"/>`
		).join('');
		return (
			box(0, 0, width, height, palette.near) +
			rays(stage, x, y, palette.mid, 24, 0.5, 0.75) +
			dotted(width / 2, 0, height, width / 2 + 8, palette.mid, 20, 1.4) +
			sparks +
			disc(x, y, 37 * u, palette.accent) +
			svg`<circle cx="${x}" cy="${y}" r="${40.5 * u}" fill="none" stroke="${palette.sun}" stroke-width="${0.9 * u}"/>` +
			put(
				draw({ ink: palette.ink, face: palette.title, spot: palette.near, shade: palette.mid }),
				x,
				y,
				u * 0.74
			) +
			halftone(0, height, width, -height * 0.24, palette.ink, 11, 0.5)
		);
	},
	town(stage: Stage): string {
		const { x, width, height, palette, dice } = stage;
		const u = unit(stage);
		const low = place(stage, 0.94);
		// Here hx is the middle of the house and hy its ground line. The wall continues 12 units
		// below hy, more than the 11 between one row and the next, so the row in front covers the
		// lower edge. The left window is always lit, while the right one depends on a draw.
		const house = (hx: number, hy: number, w: number, h: number, wall: string, roof: string) =>
			box(hx - w / 2, hy - h, w, h + 12 * u, wall) +
			fill(
				svg`M${hx - w * 0.6} ${hy - h}L${hx} ${hy - h - w * 0.5}L${hx + w * 0.6} ${hy - h}Z`,
				roof
			) +
			box(hx - w * 0.26, hy - h * 0.78, w * 0.18, w * 0.26, palette.sun) +
			box(
				hx + w * 0.1,
				hy - h * 0.78,
				w * 0.18,
				w * 0.26,
				dice.chance(0.5) ? palette.sun : palette.ink
			);
		// Rows are built from back to front, so nearer houses paint over farther ones. They hold
		// 3, 5, 7 and 9 houses.
		const rows = times(4, (row) =>
			times(3 + row * 2, (index) => {
				const spread = 12 * u;
				// The term (2 + row * 2) / 2 is the middle index, so a row spreads evenly about x:
				// in the last row it is 4, and index 0 lands 48 units to the left before jitter.
				// The same distance lowers houses by 2.4 units per step in hy, which bends the row
				// over the hill.
				const hx = x + (index - (2 + row * 2) / 2) * spread + dice.range(-2, 2) * u;
				const hy = low - (40 - row * 11) * u + Math.abs(index - (2 + row * 2) / 2) * 2.4 * u;
				const walls = [
					palette.title,
					mix(palette.title, palette.far, 0.45),
					mix(palette.title, palette.far, 0.8)
				];
				return house(
					hx,
					hy,
					11 * u,
					dice.range(8, 14) * u,
					dice.pick(walls),
					dice.pick([palette.accent, palette.accent, palette.near])
				);
			}).join('')
		).join('');
		// The tower is 50 units high and so ends at low - 34 * u, 10 below the hill's flat top at
		// low - 44 * u. It is painted after the hill but before the rows, which lets the houses
		// stand in front of its foot.
		const top = low - 84 * u;
		const tower =
			box(x - 6 * u, top, 12 * u, 50 * u, palette.title) +
			box(x + 1.5 * u, top, 4.5 * u, 50 * u, mix(palette.title, palette.far, 0.6)) +
			box(x - 8 * u, top - 2 * u, 16 * u, 3.4 * u, palette.near) +
			fill(
				svg`M${x - 8 * u} ${top - 2 * u}L${x} ${top - 17 * u}L${x + 8 * u} ${top - 2 * u}Z`,
				palette.accent
			) +
			fill(
				svg`M${x - 3 * u} ${top + 12 * u}V${top + 7 * u}a${3 * u} ${3 * u} 0 0 1 ${6 * u} 0V${top + 12 * u}Z`,
				palette.ink
			) +
			disc(x, top + 20 * u, 3.8 * u, palette.sun, border(palette.ink)) +
			line(
				svg`M${x} ${top + 20 * u}v${-2.6 * u}M${x} ${top + 20 * u}h${1.8 * u}`,
				palette.ink,
				1.4
			) +
			line(svg`M${x} ${top - 16 * u}v${-7 * u}`, palette.ink, 1.6) +
			fill(svg`M${x} ${top - 23 * u}l${8 * u} ${2 * u}l${-8 * u} ${2.4 * u}Z`, palette.accent);
		return (
			sky(stage) +
			(isDark(stage)
				? stars(stage, 70, height * 0.6)
				: clouds(stage, stage.top, place(stage, 0.5), '#ffffff', 4)) +
			sun(stage, x + dice.side() * 26 * u, place(stage, 0.28), 14 * u) +
			fill(hills(stage, place(stage, 0.72), height * 0.05).path, palette.far) +
			fill(
				svg`M${x - 62 * u} ${height}Q${x - 40 * u} ${low - 26 * u} ${x - 16 * u} ${low - 44 * u}H${x + 16 * u}Q${x + 40 * u} ${low - 26 * u} ${x + 62 * u} ${height}Z`,
				palette.mid
			) +
			tower +
			rows +
			fill(
				hills(stage, low + 6 * u, height * 0.025).path +
					times(width / 22, () =>
						pine(dice.range(0, width), low + 9 * u, dice.range(12, 20) * u)
					).join(''),
				palette.ink
			)
		);
	},
	/** Hot-air balloons above the clouds. */
	balloons(stage: Stage): string {
		const { x, width, height, palette, dice } = stage;
		const u = unit(stage);
		const side = dice.side();
		// Three envelopes of decreasing width share the same top and bottom points and are filled
		// a, b, a. Stacked in this order they leave five stripes; painting the widest one later
		// would hide the others.
		const balloon = (a: string, b: string) =>
			fill('M0-44C28-44 38-22 30-2C24 12 10 20 6 28H-6C-10 20-24 12-30-2C-38-22-28-44 0-44Z', a) +
			fill('M0-44C14-44 19-22 15-2C12 12 5 20 3 28H-3C-5 20-12 12-15-2C-19-22-14-44 0-44Z', b) +
			fill('M0-44C4-44 6-22 5-2C4 12 2 20 1 28H-1C-2 20-4 12-5-2C-6-22-4-44 0-44Z', a) +
			fill(
				'M30-2C24 12 10 20 6 28H0C10 10 24-8 26-32C34-22 34-12 30-2Z',
				palette.ink,
				'fill-opacity=".16"'
			) +
			line('M-6 28L-5 38M6 28L5 38', palette.ink, 1.2) +
			fill('M-7 38H7L5 47H-5Z', palette.ink);
		return (
			sky(stage) +
			(isDark(stage) ? stars(stage, 70, height * 0.6) : '') +
			sun(stage, x - side * 20 * u, place(stage, 0.62), 24 * u) +
			clouds(stage, place(stage, 0.3), place(stage, 0.8), palette.title, 4) +
			put(balloon(palette.far, palette.sun), x - side * 34 * u, place(stage, 0.26), u * 0.3, 4) +
			put(
				balloon(palette.near, palette.title),
				x - side * 28 * u,
				place(stage, 0.68),
				u * 0.44,
				-5
			) +
			put(
				balloon(palette.accent, palette.title),
				x + side * 8 * u,
				place(stage, 0.45),
				u * 0.9,
				4 * side
			) +
			times(8, () =>
				cloud(
					dice.range(0, width),
					height * dice.range(0.9, 1.03),
					width * dice.range(0.4, 0.7),
					palette.title,
					'fill-opacity=".85"'
				)
			).join('') +
			halftone(0, height, width, -height * 0.18, palette.far, 10, 0.6)
		);
	},
	/** Character alone on a theatre stage. */
	spotlight(stage: Stage): string {
		const { x, width, height, palette, dice, hero, sheet } = stage;
		const u = unit(stage);
		const floor = place(stage, 0.84);
		const fold = (side: number) =>
			times(4, (index) => {
				// Folds start 64 units from x and step inwards by 7.5, ending at 41.5, with each
				// fold painted over the one outside it. At the floor the inner edge is moved back
				// outwards by 2 units per index, so the curtain looks drawn aside.
				const from = x + side * (64 - index * 7.5) * u;
				return fill(
					svg`M${from + side * 40 * u} 0H${from - side * 6 * u}Q${from - side * 2 * u} ${floor * 0.6} ${from + side * (index * 2) * u} ${floor + 3 * u}H${from + side * 40 * u}Z`,
					index % 2 ? palette.accent : mix(palette.accent, palette.ink, 0.35)
				);
			}).join('');
		// Places one silhouette every 30 units, and the extra one reaches the right edge: width
		// 600 gives 21, centred near 0 to 600. Shoulders are 38 wide, so neighbours overlap unless
		// jitter parts them by more than 8. They extend at least 16 below the picture, which hides
		// their lower edge.
		const crowd = times(width / 30 + 1, (index) => {
			const cx = index * 30 + dice.range(-5, 5);
			const cy = height - dice.range(2, 14);
			return disc(cx, cy - 14, 11, palette.ink) + oval(cx, cy + 12, 19, 18, palette.ink);
		}).join('');
		const { inks } = hero;
		return (
			box(0, 0, width, height, palette.near) +
			box(0, floor, width, height, palette.mid) +
			fill(
				svg`M${x - 6 * u} -10L${x - 36 * u} ${floor + 5 * u}H${x + 36 * u}L${x + 6 * u} -10Z`,
				palette.sun,
				'fill-opacity=".34"'
			) +
			fill(
				svg`M${x - 3 * u} -10L${x - 24 * u} ${floor + 5 * u}H${x + 24 * u}L${x + 3 * u} -10Z`,
				palette.sun,
				'fill-opacity=".3"'
			) +
			oval(x, floor + 5 * u, 36 * u, 6 * u, palette.sun, 'fill-opacity=".7"') +
			person(
				x,
				floor + 6 * u,
				58 * u,
				dice.pick(['reach', 'stand', 'walk']),
				{
					body: inks.cloth,
					legs: inks.clothShade,
					skin: inks.skin,
					hair: inks.hair,
					line: inks.line,
					coat: true,
					scarf: palette.title,
					// This runs when person asks for the face, after the arguments of the call
					// have been evaluated. The mood is therefore drawn after both the body pose
					// and the facing side.
					face: (body) =>
						head(sheet, hero, { mood: dice.pick(['joy', 'calm', 'grin']), turn: 0.6 }, body)
				},
				dice.side()
			) +
			fold(-1) +
			fold(1) +
			times(18, () =>
				disc(
					x + dice.range(-26, 26) * u,
					dice.range(stage.top, floor),
					dice.range(1, 2.6),
					palette.sun,
					'fill-opacity=".9"'
				)
			).join('') +
			crowd
		);
	},
	/** Figure in a hat and coat under a street lamp. */
	lamplight(stage: Stage): string {
		const { x, width, height, palette, dice } = stage;
		const u = unit(stage);
		const side = dice.side();
		const floor = place(stage, 0.86);
		const lamp = x + side * 16 * u;
		const top = floor - 76 * u;
		const bricks = times(
			16,
			() =>
				svg`M${dice.range(0, width)} ${dice.range(0, floor)}h${5 * u}M${dice.range(0, width)} ${dice.range(0, floor)}h${7 * u}`
		).join('');
		// Takes the top left corner, so callers subtract 6 * u to centre the 12-unit width on the
		// position they want.
		const window_ = (wx: number, wy: number, lit: boolean) =>
			box(wx, wy, 12 * u, 17 * u, lit ? palette.accent : palette.ink) +
			line(
				svg`M${wx + 6 * u} ${wy}v${17 * u}M${wx} ${wy + 8 * u}h${12 * u}`,
				palette.near,
				1.6 * u
			);
		// The light cone and its pool are painted before the lamp post, the shadow and the figure,
		// which keeps those dark. The figure stands on the side away from the lamp and its shadow
		// stretches further that way. Rain comes last and falls in front of everything.
		return (
			box(0, 0, width, height, palette.near) +
			line(bricks, palette.mid, 2.4) +
			window_(x - side * 34 * u - 6 * u, top + 6 * u, true) +
			window_(x - side * 12 * u - 6 * u, top + 6 * u, false) +
			window_(x + side * 40 * u - 6 * u, top + 6 * u, false) +
			box(0, floor, width, height, palette.ink) +
			fill(
				svg`M${lamp} ${top}L${lamp - 42 * u} ${floor + 8 * u}H${lamp + 36 * u}Z`,
				palette.sun,
				'fill-opacity=".3"'
			) +
			oval(lamp - 3 * u, floor + 8 * u, 40 * u, 6 * u, palette.sun, 'fill-opacity=".5"') +
			line(
				svg`M${lamp + side * 14 * u} ${floor + 6 * u}V${top - 4 * u}Q${lamp + side * 14 * u} ${top - 12 * u} ${lamp} ${top - 8 * u}`,
				palette.ink,
				2.4 * u
			) +
			fill(
				svg`M${lamp - 7 * u} ${top}L${lamp - 3 * u} ${top - 9 * u}H${lamp + 3 * u}L${lamp + 7 * u} ${top}Z`,
				palette.ink
			) +
			oval(lamp, top, 5 * u, 1.8 * u, palette.title) +
			fill(
				svg`M${x - side * 8 * u} ${floor + 7 * u}L${x - side * 50 * u} ${floor + 20 * u}L${x - side * 36 * u} ${floor + 22 * u}Z`,
				palette.ink
			) +
			person(
				x - side * 7 * u,
				floor + 8 * u,
				56 * u,
				'stand',
				{ body: palette.ink, coat: true, scarf: palette.accent, hat: true },
				side
			) +
			line(
				times(50, () => svg`M${dice.range(0, width)} ${dice.range(0, height)}l${-3} ${13}`).join(
					''
				),
				palette.title,
				1,
				'stroke-opacity=".4"'
			)
		);
	},
	ghost(stage: Stage): string {
		const { x, width, height, palette, dice } = stage;
		const u = unit(stage);
		const y = place(stage, 0.5);
		// Shared by the large ghost and the small ones. The shading on the large ghost repeats
		// this outline's right edge and first hem curve, so changes there must be made in both.
		const shape =
			'M0-42C24-42 32-22 32 0V40Q26 30 20 37Q13 46 7 37Q0 28-7 37Q-13 46-20 37Q-26 30-32 40V0C-32-22-24-42 0-42Z';
		const smile = dice.chance(0.5)
			? fill('M-8 6Q0 2 8 6Q6 18 0 18Q-6 18-8 6Z', palette.ink)
			: line('M-7 8Q0 15 7 8', palette.ink, 2.6);
		const small = (gx: number, gy: number, size: number, tilt: number) =>
			put(
				fill(shape, palette.title, 'fill-opacity=".75"') +
					oval(-10, -8, 4, 6, palette.ink) +
					oval(10, -8, 4, 6, palette.ink),
				gx,
				gy,
				u * size,
				tilt
			);
		// Each stone belongs to one of seven equal columns and moves at most 8 from its centre, so
		// with width 700 the centres lie near 50, 150 and on to 650. The feet sit at the height
		// used for the front hills, which are painted afterwards and cover them.
		const stones = times(7, (index) => {
			const sx = ((index + 0.5) * width) / 7 + dice.range(-8, 8);
			const w = dice.range(4, 7) * u;
			const sy = place(stage, 0.97);
			return svg`M${sx - w} ${sy}v${-w * 1.6}a${w} ${w} 0 0 1 ${w * 2} 0v${w * 1.6}Z`;
		}).join('');
		return (
			sky(stage) +
			stars(stage, 80, height) +
			moon(stage, x + 32 * u, place(stage, 0.16), 9 * u) +
			fill(hills(stage, place(stage, 0.8), height * 0.05).path, palette.far) +
			small(x - 38 * u, place(stage, 0.3), 0.26, -12) +
			small(x + 40 * u, place(stage, 0.58), 0.32, 10) +
			disc(x, y, 44 * u, palette.sun, 'fill-opacity=".2"') +
			put(
				fill(shape, palette.title) +
					fill(
						'M14-38C28-32 32-16 32 0V40Q26 30 20 37C26 10 26-18 14-38Z',
						mix(palette.title, palette.far, 0.55)
					) +
					oval(-11, -10, 5, 8, palette.ink) +
					oval(11, -10, 5, 8, palette.ink) +
					disc(-12.6, -13, 1.9, '#ffffff') +
					disc(9.4, -13, 1.9, '#ffffff') +
					oval(-19, 3, 5, 2.8, palette.accent, 'fill-opacity=".8"') +
					oval(19, 3, 5, 2.8, palette.accent, 'fill-opacity=".8"') +
					smile +
					fill('M-32 6Q-46 2-48 14Q-42 20-32 18Z', palette.title) +
					line('M-47 14V22', palette.ink, 1.6) +
					disc(-47, 28, 12, palette.accent, 'fill-opacity=".35"') +
					disc(-47, 28, 6, palette.accent),
				x,
				y,
				u * 0.92,
				dice.side() * 4
			) +
			fill(stones, palette.near) +
			fill(hills(stage, place(stage, 0.97), height * 0.02).path, palette.ink)
		);
	},
	ball(stage: Stage): string {
		const { x, width, height, palette, dice, sheet } = stage;
		const u = unit(stage);
		const side = dice.side();
		const y = place(stage, 0.46);
		// The circle is made of two half arcs because a single SVG arc that ends where it starts
		// draws nothing. Being a path, it can serve both as the ball's fill and as the clip that
		// trims the patches, which reach 34 against a radius of 30.
		const ring = svg`M${-30} 0a30 30 0 1 0 60 0a30 30 0 1 0-60 0`;
		const patches = times(
			5,
			(index) =>
				svg`<g transform="rotate(${index * 72})"><path d="M0-13V-22" stroke="${palette.ink}" stroke-width="2"/><path d="M-8-24L0-20 8-24 12-34H-12Z" fill="${palette.ink}"/></g>`
		).join('');
		const ball =
			fill(ring, palette.title, border(palette.ink)) +
			`<g clip-path="${sheet.clip(ring)}">${fill('M0-12L11.4-3.7 7-9.7 7 9.7-7 9.7-11.4-3.7Z', palette.ink)}${fill('M0-13L12.4-4 7.6 10.5H-7.6L-12.4-4Z', palette.ink)}${patches}${disc(14, 14, 34, palette.ink, 'fill-opacity=".12"')}</g>`;
		// The flame starts at x 0 and streams to the left, its tip 1.2 times reach away, about 101
		// for a reach of 84. Calls go from longest to shortest so the inner colours stay visible,
		// and the ball comes last to cover the straight edge where the flames begin.
		const tail = (reach: number, wide: number, colour: string) =>
			fill(
				svg`M0 ${-wide}C${-reach * 0.4} ${-wide * 1.1} ${-reach * 0.6} ${-wide * 0.5} ${-reach} ${-wide * 0.9}C${-reach * 0.8} ${-wide * 0.3} ${-reach * 1.1} 0 ${-reach * 1.2} ${wide * 0.3}C${-reach * 0.7} ${wide * 0.3} ${-reach * 0.5} ${wide * 1.1} 0 ${wide}Z`,
				colour
			);
		return (
			box(0, 0, width, height, palette.sky[1]) +
			burst(stage, x, y, palette.near, 46 * u, 80) +
			halftone(0, height, width, -height * 0.45, palette.near, 12, 0.6) +
			put(
				tail(84, 31, palette.accent) +
					tail(62, 24, palette.sun) +
					tail(44, 15, palette.title) +
					ball,
				x + side * 10 * u,
				y,
				u,
				side * -32,
				side
			) +
			times(16, () =>
				disc(
					x + dice.range(-46, 46) * u,
					y + dice.range(-46, 46) * u,
					dice.range(1.5, 4),
					palette.sun
				)
			).join('')
		);
	}
};
