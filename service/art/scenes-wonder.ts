/*
 * Builds the SVG markup of six illustrations, each returned as one string. A method reads canvas
 * size, palette and the anchor x from the stage, takes its random choices from the dice, and joins
 * shapes from back to front, so the order of the terms in each sum decides what covers what. Sizes
 * are mostly multiples of a common unit or of the figure height, which keeps a composition in
 * proportion. Gradients and clip paths are stored in stage.sheet and the markup holds only
 * references to them, so it must go into the document that the same sheet finishes.
 */
import {
	burst,
	clouds,
	grass,
	halftone,
	moon,
	place,
	ridge,
	sky,
	stars,
	sun,
	unit,
	type Stage
} from './backdrop.ts';
import { times } from './dice.ts';
import { head } from './face.ts';
import { person } from './figure.ts';
import { wanderer } from './scenes-land.ts';
import { box, disc, fill, line, oval, put, svg } from './sheet.ts';

/**
 * The keys serve as scene names: scenes.ts spreads this object into its table, so renaming a
 * method also changes SceneName and the entries that refer to it.
 */
export const wonder = {
	planet(stage: Stage): string {
		const { x, width, height, palette, sheet, dice } = stage;
		const u = unit(stage);
		const y = place(stage, 0.42);
		// One draw mirrors the whole composition: the small disc and the little ship lie on this
		// side of x, and the person stands on the other side and faces towards it.
		const side = dice.side();
		const radius = 31 * u;
		// Two half circles, because a single SVG arc whose start and end coincide draws nothing.
		// It is a path rather than a disc so that the same outline can also serve as the clip
		// path.
		const globe = svg`M${x - radius} ${y}a${radius} ${radius} 0 1 0 ${radius * 2} 0a${radius} ${radius} 0 1 0 ${-radius * 2} 0`;
		// Half of a tilted ellipse from lower left to upper right. Sweep 1 follows the upper half,
		// which passes behind the globe, and sweep 0 the lower half, which passes in front.
		const ring = (sweep: number) =>
			svg`M${x - 52 * u} ${y + 8 * u}A${54 * u} ${13 * u} -10 0 ${sweep} ${x + 52 * u} ${y - 8 * u}`;
		// The middle band (index 2) starts at y and the outer ones 22 units above and below it,
		// inside the radius of 31. Their ends still stick out of the circle, so they need the clip
		// path.
		const bands = times(
			5,
			(index) =>
				svg`M${x - radius} ${y + (index - 2) * 11 * u}q${radius} ${7 * u} ${radius * 2} ${-4 * u}`
		).join('');
		// The globe must come between the two halves of the ring, or the ring would lie flat on
		// top of it or vanish behind it. Each half is drawn twice, with a thin light line over a
		// broad one.
		return (
			box(
				0,
				0,
				width,
				height,
				sheet.linear([
					[0, palette.ink],
					[0.6, palette.near],
					[1, palette.mid]
				])
			) +
			stars(stage, 150, height) +
			disc(x + side * width * 0.3, place(stage, 0.12), 6 * u, palette.accent) +
			line(ring(1), palette.accent, 5 * u) +
			line(ring(1), palette.title, 1.2 * u) +
			fill(globe, palette.far) +
			`<g clip-path="${sheet.clip(globe)}">${line(bands, palette.sun, 4 * u, 'stroke-opacity=".5"')}${disc(x + radius * 0.5, y + radius * 0.45, radius * 1.2, palette.ink, 'fill-opacity=".28"')}${disc(x - radius * 0.4, y - radius * 0.4, radius * 0.22, palette.sun, 'fill-opacity=".5"')}</g>` +
			line(ring(0), palette.accent, 5 * u) +
			line(ring(0), palette.title, 1.2 * u) +
			fill(ridge(stage, place(stage, 0.93), height * 0.04).path, palette.ink) +
			person(
				x - side * width * 0.2,
				place(stage, 0.95),
				height * 0.15,
				'reach',
				{
					body: palette.title,
					hair: palette.title,
					skin: palette.accent,
					legs: palette.title,
					shine: palette.accent
				},
				side
			) +
			put(
				fill('M-16 0L-4-5H8L18 0 8 5H-4Z', palette.title) + fill('M-16 0L-40-2V2Z', palette.accent),
				x + side * width * 0.26,
				place(stage, 0.74),
				u * 0.7,
				-24 * side,
				side
			)
		);
	},
	rocket(stage: Stage): string {
		const { x, width, height, palette, sheet, dice } = stage;
		const u = unit(stage);
		const side = dice.side();
		const edge = svg`stroke="${palette.ink}" stroke-width="1.8" stroke-linejoin="round"`;
		const y = place(stage, 0.44);
		// Drawn around its own origin, from -48 at the nose to 88 at the tip of the flame, since
		// put rotates and scales around that point. The flames and fins come first so that the
		// hull covers their inner ends.
		const ship =
			fill('M-12 34C-22 60-6 62 0 88C6 62 22 60 12 34Z', palette.accent) +
			fill('M-7 34C-12 52-3 54 0 70C3 54 12 52 7 34Z', palette.sun) +
			fill('M-14 8L-32 28V46L-12 36ZM14 8L32 28V46L12 36Z', palette.accent, edge) +
			fill('M0-48C20-28 20 8 12 36H-12C-20 8-20-28 0-48Z', palette.title, edge) +
			fill('M0-48C9-39 14-29 15.4-18H-15.4C-14-29-9-39 0-48Z', palette.accent, edge) +
			fill('M15-16C18 4 15 24 12 36H3C9 20 11 0 9-16Z', palette.far, 'fill-opacity=".5"') +
			disc(0, -3, 8, palette.near, edge) +
			disc(-2.4, -5.4, 2.4, '#ffffff') +
			line('M-11 24H11', palette.accent, 3.4);
		// Radius of the ground, which is a huge circle seen only at its top. A canvas of 400 by
		// 600 gives 450, large enough for a gentle curve.
		const home = Math.max(width, height) * 0.75;
		// Adding the radius to the horizon puts the top of the circle exactly at the 0.86
		// position. The two translucent discs share this centre, so they rise 26 and 10 above the
		// ground as an even haze.
		const ground = place(stage, 0.86) + home;
		return (
			box(
				0,
				0,
				width,
				height,
				sheet.linear([
					[0, palette.ink],
					[1, palette.near]
				])
			) +
			stars(stage, 160, height) +
			disc(x + side * 34 * u, place(stage, 0.2), 11 * u, palette.sun) +
			disc(x + side * 38 * u, place(stage, 0.19), 10 * u, palette.near, 'fill-opacity=".45"') +
			disc(x, ground, home + 26, palette.far, 'fill-opacity=".22"') +
			disc(x, ground, home + 10, palette.far, 'fill-opacity=".4"') +
			disc(x, ground, home, palette.mid) +
			times(7, () =>
				oval(
					x + dice.range(-0.5, 0.5) * width,
					place(stage, dice.range(0.93, 1.1)),
					dice.range(14, 40),
					dice.range(3, 8),
					palette.far
				)
			).join('') +
			put(ship, x - side * 4 * u, y, u * 0.78, side * 22)
		);
	},
	/** Two sword fighters in front of the sun. */
	duel(stage: Stage): string {
		const { x, width, palette, dice } = stage;
		const low = place(stage, 0.9);
		// The shorter of width and free height sets every size in the fight. With a width of 400
		// and 600 of free height, the fighters are 176 tall and stand 112 to each side of x, in
		// front of a sun of radius 156.
		const reach = Math.min(width, stage.bottom - stage.top);
		const tall = reach * 0.44;
		const dress = { body: palette.ink, coat: true, tool: 'sword' as const, shine: palette.title };
		// One layer of grass goes behind the fighters and a darker one, drawn after them and 22
		// lower, covers the ground at their feet.
		return (
			sky(stage) +
			sun(stage, x, place(stage, 0.5), reach * 0.39) +
			clouds(stage, place(stage, 0.2), place(stage, 0.7), palette.far, 3) +
			grass(stage, low - 12, palette.mid, 34) +
			person(x - reach * 0.28, low, tall, 'guard', { ...dress, scarf: palette.accent }) +
			person(
				x + reach * 0.28,
				low,
				tall,
				'guard',
				{ ...dress, longHair: true, scarf: palette.title },
				-1
			) +
			grass(stage, low + 10, palette.ink, 40) +
			times(20, () =>
				oval(
					dice.range(0, width),
					dice.range(stage.top, low),
					5,
					2,
					palette.accent,
					svg`transform="rotate(${dice.int(-20, 20)})"`
				)
			).join('')
		);
	},
	/** Lit door in an empty landscape. */
	door(stage: Stage): string {
		const { x, width, height, palette, sheet } = stage;
		const u = unit(stage);
		const low = place(stage, 0.86);
		// Each step is 12 units wider than the one above and starts 6 further left, so all stay
		// centred on x. The height of 4.2 exceeds the spacing of 4, which leaves no gap between
		// neighbours.
		const steps = times(5, (index) =>
			box(
				x - (17 + index * 6) * u,
				low + index * 4 * u,
				(34 + index * 12) * u,
				4.2 * u,
				index % 2 ? palette.mid : palette.far
			)
		).join('');
		// The four arches of glow are translucent and grow outward, so their opacities of 0.2 down
		// to 0.095 add up next to the door and fade away from it. The light on the ground comes
		// before the steps, and the person last, with the feet 13 units below the threshold, on
		// the fourth step.
		return (
			box(
				0,
				0,
				width,
				height,
				sheet.linear([
					[0, palette.ink],
					[0.7, palette.near],
					[1, palette.mid]
				])
			) +
			stars(stage, 110, low) +
			times(
				4,
				(index) =>
					svg`<path d="M${x - (24 + index * 9) * u} ${low}V${low - (50 + index * 2) * u}a${(24 + index * 9) * u} ${(24 + index * 9) * u} 0 0 1 ${(48 + index * 18) * u} 0V${low}" fill="${palette.accent}" fill-opacity="${0.2 - index * 0.035}"/>`
			).join('') +
			fill(
				svg`M${x - 17 * u} ${low}V${low - 50 * u}a${17 * u} ${17 * u} 0 0 1 ${34 * u} 0V${low}Z`,
				palette.sun
			) +
			fill(
				svg`M${x - 17 * u} ${low}V${low - 50 * u}a${17 * u} ${17 * u} 0 0 1 ${8 * u} ${-14.5 * u}l${-14 * u} ${6 * u}V${low + 5 * u}Z`,
				palette.mid
			) +
			fill(
				svg`M${x - 17 * u} ${low}H${x + 17 * u}L${x + 60 * u} ${height}H${x - 60 * u}Z`,
				palette.sun,
				'fill-opacity=".28"'
			) +
			steps +
			person(x + 2 * u, low + 13 * u, 34 * u, 'stand', {
				body: palette.ink,
				scarf: palette.accent,
				coat: true
			}) +
			halftone(0, height, width, -height * 0.25, palette.ink, 11, 0.6)
		);
	},
	/** Leaping fighter with speed lines. */
	leap(stage: Stage): string {
		const { x, width, height, palette, dice, hero } = stage;
		const y = place(stage, 0.48);
		// Limits the figure by both directions: a width of 400 with 600 of free height allows 344
		// and 432, so the figure is 344 tall. The disc and the burst are derived from the same
		// value and stay in proportion to it.
		const tall = Math.min(width * 0.86, (stage.bottom - stage.top) * 0.72);
		const tool = dice.chance(0.6) ? 'sword' : 'staff';
		// The disc behind the fighter has the accent colour, so a hero whose cloth has that same
		// colour wears palette.near instead and does not merge with it.
		return (
			box(0, 0, width, height, palette.sun) +
			disc(x, y, tall * 0.55, palette.accent) +
			burst(stage, x, y, palette.mid, tall * 0.5, 80) +
			halftone(0, height, width, -height * 0.4, palette.near, 12, 0.7) +
			person(
				x - tall * 0.05,
				y + tall * 0.62,
				tall,
				'leap',
				{
					body: hero.inks.cloth === palette.accent ? palette.near : hero.inks.cloth,
					legs: palette.ink,
					skin: hero.inks.skin,
					hair: hero.inks.hair,
					scarf: palette.title,
					coat: true,
					tool,
					shine: palette.ink,
					// The mood is picked only when person calls this function, which is after
					// dice.side() below has run as an argument. Moving the pick out of the
					// callback changes the order of the draws.
					face: (body) =>
						head(
							stage.sheet,
							hero,
							{ mood: dice.pick(['shout', 'grin', 'angry']), turn: 0.8 },
							body
						)
				},
				dice.side()
			)
		);
	},
	/** Lighthouse at night. */
	beacon(stage: Stage): string {
		const { x, width, height, palette, dice } = stage;
		const u = unit(stage);
		const side = dice.side();
		const low = place(stage, 0.86);
		// The tower and its stripes are measured upward from low, the gallery, lamp room and roof
		// from top. The highest stripe spans 50 to 58 units above low, just inside the tower body,
		// which ends at 61. Changing the 66 therefore means adjusting the stripes too.
		const top = low - 66 * u;
		const tx = x + side * 8 * u;
		// The two beams are triangles with their tips at the lamp. They come before the sea, the
		// rock and the tower, which therefore cover them. Each stripe is 1.1 units narrower per
		// side than the one below, to follow the taper of the tower.
		return (
			sky(stage) +
			stars(stage, 80, height * 0.6) +
			moon(stage, x - side * 30 * u, place(stage, 0.2), 9 * u) +
			fill(
				svg`M${tx} ${top}L${tx - side * width * 1.2} ${top - 30 * u}V${top + 26 * u}ZM${tx} ${top}L${tx + side * width} ${top + 8 * u}V${top - 22 * u}Z`,
				palette.sun,
				'fill-opacity=".42"'
			) +
			box(0, low - 8 * u, width, height, palette.mid) +
			line(
				times(
					14,
					() => svg`M${dice.range(0, width)} ${low + dice.range(-5, 22) * u}h${dice.range(20, 70)}`
				).join(''),
				palette.far,
				3
			) +
			fill(
				svg`M${tx - 34 * u} ${height}L${tx - 26 * u} ${low + 4 * u}L${tx - 12 * u} ${low - 6 * u}H${tx + 12 * u}L${tx + 28 * u} ${low + 6 * u}L${tx + 40 * u} ${height}Z`,
				palette.ink
			) +
			fill(
				svg`M${tx - 9 * u} ${low - 5 * u}L${tx - 5.5 * u} ${top + 5 * u}H${tx + 5.5 * u}L${tx + 9 * u} ${low - 5 * u}Z`,
				palette.title
			) +
			times(3, (index) =>
				fill(
					svg`M${tx - (8.2 - index * 1.1) * u} ${low - (14 + index * 18) * u}H${tx + (8.2 - index * 1.1) * u}L${tx + (7.6 - index * 1.1) * u} ${low - (22 + index * 18) * u}H${tx - (7.6 - index * 1.1) * u}Z`,
					palette.accent
				)
			).join('') +
			box(tx - 8 * u, top + 3 * u, 16 * u, 2.6 * u, palette.ink) +
			box(tx - 4.5 * u, top - 6 * u, 9 * u, 9 * u, palette.sun) +
			fill(
				svg`M${tx - 6.5 * u} ${top - 6 * u}L${tx} ${top - 14 * u}L${tx + 6.5 * u} ${top - 6 * u}Z`,
				palette.accent
			) +
			wanderer(stage, tx - side * 22 * u, low + 2 * u, 17 * u, 'stand', 'lantern')
		);
	}
};
