/*
 * Composes scenes of streets, rooftops, a room, a train and a meal, and provides the row of houses
 * that other scenes use as well. Each scene returns SVG text layered from back to front, with
 * heights taken as shares of the stage and widths as shares of the picture or of a unit `u`. The
 * dice are rolled while the text is being put together, so moving a part can change not just what
 * it covers but also the rolls of the parts after it.
 */
import {
	birds,
	clouds,
	halftone,
	isDark,
	moon,
	place,
	sky,
	stars,
	sun,
	type Stage
} from './backdrop.ts';
import { times } from './dice.ts';
import { mix } from './palettes.ts';
import { wanderer } from './scenes-land.ts';
import { box, disc, dotted, fill, line, oval, put, striped, svg } from './sheet.ts';

/** Row of houses with lit windows. */
export function skyline(
	{ dice, width, height }: Stage,
	low: number,
	tall: number,
	colour: string,
	lamp: string,
	wide = 46
): string {
	// Starts left of the edge, and the loop goes on until a house passes the right edge, so the
	// row shows no gap at either end.
	let x = -10;
	// Walls and windows gather in two separate paths. As the windows are painted last, a
	// neighbour's sloping roof or wall cannot hide them.
	let walls = '';
	let windows = '';
	while (x < width) {
		const w = wide * dice.range(0.7, 1.4);
		// `low` is the level that heights are measured from, not the foot of the walls: these run
		// down to the bottom of the picture, and nearer layers are expected to cover them. With
		// `low` 300 and `tall` 100 the roofs lie between 200 and 265.
		const top = low - tall * dice.range(0.35, 1);
		walls += svg`M${x} ${height}V${top}h${w}V${height}Z`;
		// 0 adds an antenna, 1 a sloping roof and 2 a box; 3 and 4 leave the roof flat, so two of
		// the five outcomes add nothing.
		const roof = dice.int(0, 4);
		if (roof === 0) walls += svg`M${x + w * 0.45} ${top}v${-tall * 0.16}h2.5v${tall * 0.16}Z`;
		if (roof === 1) walls += svg`M${x} ${top}L${x + w} ${top - w * 0.4}V${top}Z`;
		if (roof === 2) walls += svg`M${x + w * 0.2} ${top}v-9h${w * 0.4}v9Z`;
		// Rows stop 20 units below `low`, since windows farther down would mostly be covered by
		// the next layer.
		for (let wy = top + 9; wy < Math.min(low + 20, height); wy += 13) {
			// Stopping 7 short of the right wall keeps a window of 4.5 inside with at least 2.5 to
			// spare. A house 40 wide has columns at 6, 15.5 and 25.
			for (let wx = x + 6; wx < x + w - 7; wx += 9.5)
				if (dice.chance(0.36)) windows += svg`M${wx} ${wy}h4.5v6.5h-4.5Z`;
		}
		x += w + 1;
	}
	return fill(walls, colour) + fill(windows, lamp);
}

export const city = {
	rooftop(stage: Stage): string {
		const { x, width, height, palette, dice } = stage;
		const side = dice.side();
		const roof = place(stage, 0.92);
		// The figure stands on one side of the centre and the sun on the other, so the two do not
		// line up.
		const at = x - side * width * 0.12;
		// Far houses come first, then nearer and wider ones, then the roof with its railing. The
		// posts stand 26 apart, and the one added to the count lets the railing reach the right
		// edge: a width of 260 needs 11. The figure follows the railing and so stands in front of
		// it.
		return (
			sky(stage) +
			stars(stage, 60, height * 0.5) +
			sun(
				stage,
				x + side * width * 0.12,
				place(stage, 0.34),
				Math.min(width, stage.bottom - stage.top) * 0.25
			) +
			skyline(stage, place(stage, 0.8), height * 0.26, palette.far, palette.sun, 34) +
			skyline(stage, place(stage, 0.92), height * 0.22, palette.mid, palette.sun, 48) +
			fill(svg`M0 ${roof + 6}H${width}V${height}H0Z`, palette.ink) +
			box(0, roof, width, 9, palette.near) +
			line(
				times(width / 26 + 1, (index) => svg`M${index * 26} ${roof}v-20`).join('') +
					svg`M0 ${roof - 20}H${width}`,
				palette.ink,
				2.4
			) +
			wanderer(
				stage,
				at,
				roof + 2,
				height * 0.2,
				'stand',
				dice.pick(['sword', undefined, 'umbrella'])
			) +
			halftone(0, height, width, roof - height, palette.near, 10, 0.8)
		);
	},
	alley(stage: Stage): string {
		const { x, width, height, palette, dice } = stage;
		const y = place(stage, 0.6);
		// Builds one side of the street, -1 for the left and 1 for the right, between the
		// picture's edge and the far end near `x`. Everything on it grows from the far end
		// outwards, which gives the depth.
		const wall = (side: number) => {
			const end = side < 0 ? 0 : width;
			const near = x + side * width * 0.07;
			const signs = times(5, (index) => {
				// Runs from 0.12 near the far end to 0.88 close to the edge. Position, size and
				// height above the street all use it: the sizes go from 13.8 to 44.2.
				const share = 0.12 + index * 0.19;
				const at = near + (end - near) * share * 0.95;
				const size = 9 + share * 40;
				const level = y - (stage.bottom - stage.top) * share * dice.range(0.3, 0.8);
				const colour = dice.pick([palette.accent, palette.sun, palette.title]);
				const tall = size * dice.range(1.3, 2.4);
				return (
					box(
						at - side * size * 0.4 - size / 2,
						level,
						size,
						tall,
						colour,
						svg`rx="3" stroke="${palette.ink}" stroke-width="2"`
					) +
					line(
						times(
							3,
							(mark) =>
								svg`M${at - side * size * 0.4 - size * 0.25} ${level + tall * (0.22 + mark * 0.27)}h${size * 0.5}`
						).join(''),
						palette.ink,
						size * 0.1
					)
				);
			});
			// Seven lines that spread towards the viewer: at the edge they lie 0.1 to 0.94 of the
			// height above `y`, at the far end just 0.01 to about 0.14.
			const floors = times(
				7,
				(index) =>
					svg`M${end} ${y - height * (0.1 + index * 0.14)}L${near} ${y - height * (0.01 + index * 0.022)}`
			).join('');
			return (
				fill(
					svg`M${end} ${-height * 0.3}L${near} ${y - height * 0.2}V${y + 6}L${end} ${height}Z`,
					side < 0 ? palette.near : palette.mid
				) +
				line(floors, palette.ink, 2, 'stroke-opacity=".55"') +
				signs.reverse().join('')
			);
		};
		// The ground reaches 20 percent past both edges, and the walls are laid over it
		// afterwards, so no sky shows at the corners. The walker comes last, in front of the wires
		// and the light on the street.
		return (
			sky(stage) +
			sun(stage, x, y - height * 0.04, width * 0.13) +
			fill(
				svg`M${x - width * 0.07} ${y}H${x + width * 0.07}L${width * 1.2} ${height}H${-width * 0.2}Z`,
				palette.ink
			) +
			fill(
				svg`M${x - width * 0.03} ${y}H${x + width * 0.03}L${x + width * 0.2} ${height}H${x - width * 0.2}Z`,
				palette.sun,
				'fill-opacity=".28"'
			) +
			wall(-1) +
			wall(1) +
			line(
				svg`M0 ${y - height * 0.3}Q${x} ${y - height * 0.16} ${width} ${y - height * 0.34}M0 ${y - height * 0.2}Q${x} ${y - height * 0.1} ${width} ${y - height * 0.26}`,
				palette.ink,
				1.6
			) +
			wanderer(
				stage,
				x,
				place(stage, 0.97),
				(stage.bottom - stage.top) * 0.36,
				'walk',
				dice.pick(['umbrella', undefined])
			)
		);
	},
	/** Room at night with a desk and a view of the town. */
	room(stage: Stage): string {
		const { x, width, height, palette, sheet, dice } = stage;
		// The smaller of the two measures sets the unit, so the window of 72u by 62u fits narrow
		// and flat stages alike. A width of 300 and a stage height of 400 give 3, and a window 216
		// wide.
		const u = Math.min(width, (stage.bottom - stage.top) * 0.95) / 100;
		const y = place(stage, 0.42);
		const desk = place(stage, 0.84);
		// Used twice: to clip the view of the town and to draw the frame. The same path for both
		// keeps the view and its frame aligned.
		const pane = svg`M${x - 36 * u} ${y - 34 * u}h${72 * u}v${62 * u}h${-72 * u}Z`;
		// Heights repeat as 13, 15.5 and 18u. Each top is the desk minus that height, so the books
		// stand on the desk, and steps of 4.6u leave 0.6u between them.
		const books = times(6, (index) =>
			box(
				x - 36 * u + index * 4.6 * u,
				desk - (13 + (index % 3) * 2.5) * u,
				4 * u,
				(13 + (index % 3) * 2.5) * u,
				index % 3 ? (index % 3 > 1 ? palette.far : palette.title) : palette.accent,
				svg`stroke="${palette.ink}" stroke-width="1.5"`
			)
		).join('');
		// The paws are at 0, so placing the cat at the height of the desk makes it sit there.
		const cat =
			fill('M-9 0C-13-12-8-20-6-22L-7-31-2-27H2L7-31 6-22C10-18 12-10 9 0Z', palette.ink) +
			line('M8-2Q20 0 18-12', palette.ink, 3) +
			disc(-2.6, -23, 1, palette.accent) +
			disc(2.6, -23, 1, palette.accent);
		// Sky, moon, houses and rain are drawn across the whole picture and cut to the window by
		// the clip. The desk comes last and covers the lower edge of what stands on it.
		return (
			box(0, 0, width, height, palette.near) +
			striped(0, 0, width, height, mix(palette.near, palette.mid, 0.3), 16, 6, 0) +
			`<g clip-path="${sheet.clip(pane)}">${sky(stage)}${stars(stage, 70, y)}${moon(stage, x + 16 * u, y - 16 * u, 9 * u)}${skyline(stage, y + 24 * u, 34 * u, palette.mid, palette.sun, 30)}${times(24, () => line(svg`M${dice.range(0, width)} ${dice.range(stage.top, desk)}l-5 16`, palette.title, 1, 'stroke-opacity=".5"')).join('')}</g>` +
			line(
				svg`${pane}M${x} ${y - 34 * u}v${62 * u}M${x - 36 * u} ${y - 4 * u}h${72 * u}`,
				palette.ink,
				2 * u
			) +
			fill(
				svg`M${x - 44 * u} ${y - 38 * u}h${16 * u}q${-2 * u} ${40 * u} ${-12 * u} ${70 * u}h${-10 * u}ZM${x + 44 * u} ${y - 38 * u}h${-16 * u}q${2 * u} ${40 * u} ${12 * u} ${70 * u}h${10 * u}Z`,
				palette.accent
			) +
			fill(
				svg`M${x + 26 * u} ${desk - 24 * u}L${x - 4 * u} ${desk}H${x + 54 * u}Z`,
				palette.sun,
				'fill-opacity=".3"'
			) +
			put(cat, x - 1 * u, desk + 1, u) +
			books +
			line(
				svg`M${x + 34 * u} ${desk}V${desk - 14 * u}L${x + 28 * u} ${desk - 26 * u}`,
				palette.ink,
				1.6 * u
			) +
			fill(
				svg`M${x + 20 * u} ${desk - 22 * u}q${2 * u} ${-10 * u} ${10 * u} ${-8 * u}l${5 * u} ${8 * u}Z`,
				palette.title
			) +
			box(0, desk, width, height - desk, palette.ink) +
			box(0, desk, width, 3 * u, palette.far)
		);
	},
	train(stage: Stage): string {
		const { x, width, height, palette, dice } = stage;
		const y = place(stage, 0.66);
		const side = dice.side();
		const wagon = Math.min(150, width * 0.36);
		const tall = wagon * 0.36;
		// The front of the train, on the side it travels towards; the wagons are counted backwards
		// from here.
		const nose = x + side * width * 0.3;
		// The nose lies 0.3 of the width from `x`, so for an `x` within the picture the far edge
		// is at most 1.3 widths away. Rounding up makes the wagons reach it: a width of 360 gives
		// wagons of 129.6 and a count of 4.
		const wagons = times(Math.ceil((width * 1.3) / wagon), (index) => {
			// Centre of the wagon: half a wagon behind the nose for the first, then a full wagon
			// and a gap of 4 for each one after it.
			const wx = nose - side * (index + 0.5) * (wagon + 4);
			const first = index === 0;
			// Only the first wagon has a rounded front, whose horizontal offsets carry `side` so
			// that it points in the direction of travel.
			const body = first
				? svg`M${wx - (side * wagon) / 2} ${y - tall}H${wx + side * wagon * 0.2}Q${wx + side * wagon * 0.5} ${y - tall * 0.9} ${wx + side * wagon * 0.52} ${y - tall * 0.2}V${y}H${wx - (side * wagon) / 2}Z`
				: svg`M${wx - wagon / 2} ${y - tall}h${wagon}v${tall}h${-wagon}Z`;
			return (
				fill(body, palette.title) +
				box(
					wx - wagon / 2,
					y - tall * 0.3,
					wagon * (first ? 0.98 : 1),
					tall * 0.16,
					palette.accent
				) +
				times(5, (at) =>
					box(
						wx - wagon * 0.42 + at * wagon * 0.175,
						y - tall * 0.8,
						wagon * 0.12,
						tall * 0.34,
						palette.ink,
						'rx="2"'
					)
				).join('')
			);
		});
		const arch = width / 4.4;
		// Outlines of the openings under the bridge. Each spans 0.82 of `arch`, from -0.6 to 0.22,
		// which leaves 0.18 for the pier between two of them.
		const pillars = times(
			6,
			(index) =>
				svg`M${index * arch - arch * 0.6} ${height}V${y + 40}Q${index * arch - arch * 0.1} ${y + 4} ${index * arch + arch * 0.22} ${y + 40}V${height}Z`
		).join('');
		// The bridge and its openings form a single path with the `evenodd` rule, which turns the
		// openings into holes showing the sky and the town behind. It follows the wagons, and the
		// dark rail covers the line where they meet.
		return (
			sky(stage) +
			(isDark(stage) ? stars(stage, 70, y) : clouds(stage, stage.top, y, '#ffffff', 5)) +
			sun(
				stage,
				x - side * width * 0.06,
				place(stage, 0.36),
				Math.min(width, stage.bottom - stage.top) * 0.29
			) +
			skyline(stage, y + 50, height * 0.14, palette.far, palette.sun, 30) +
			line(
				svg`M0 ${y - tall * 1.7}H${width}${times(5, (index) => svg`M${(index * width) / 4} ${y}V${y - tall * 1.8}`).join('')}`,
				palette.ink,
				2
			) +
			wagons.join('') +
			`<path fill-rule="evenodd" fill="${palette.near}" d="${svg`M0 ${y}H${width}V${height}H0Z`}${pillars}"/>` +
			box(0, y - 2, width, 8, palette.ink) +
			fill(svg`M0 ${height * 0.96}H${width}V${height}H0Z`, palette.ink) +
			birds(stage, x + side * width * 0.1, place(stage, 0.14), palette.ink)
		);
	},
	/** Bowl of noodle soup. */
	food(stage: Stage): string {
		const { x, width, height, palette, dice } = stage;
		const u = Math.min(width, (stage.bottom - stage.top) * 1.05) / 100;
		const y = place(stage, 0.6);
		const edge = svg`stroke="${palette.ink}" stroke-width="${0.9 * u}" stroke-linejoin="round"`;
		// Each strand starts 2u farther right than the one before. The bend shrinks from 6u to
		// -3.6u and changes sign after the fourth, so the first strands sag and the last ones
		// arch.
		const noodles = times(
			7,
			(index) =>
				svg`M${x - 30 * u + index * 2 * u} ${y + (index % 3) * 1.6 * u}q${14 * u} ${(6 - index * 1.6) * u} ${30 * u} 0t${20 * u} ${u}`
		).join('');
		// Steam lies behind the bowl. The rim is an oval as wide as the bowl, 42u to each side,
		// and the soup in it measures 37u, which leaves a border of 5u. Noodles and toppings
		// follow on the soup, and the chopsticks lie over everything; the dice vary the end of
		// just one of them.
		return (
			box(0, 0, width, height, palette.accent) +
			dotted(width / 2, 0, height, width / 2 + 20, mix(palette.accent, palette.ink, 0.2), 22, 4.2) +
			disc(x, place(stage, 0.48), 46 * u, palette.sun) +
			line(
				times(
					3,
					(index) =>
						svg`M${x + (index - 1) * 17 * u} ${y - 22 * u}q${-9 * u} ${-9 * u} 0 ${-17 * u}t0 ${-17 * u}`
				).join(''),
				'#ffffff',
				3.6 * u,
				'stroke-opacity=".8"'
			) +
			fill(
				svg`M${x - 42 * u} ${y}Q${x - 38 * u} ${y + 36 * u} ${x - 14 * u} ${y + 38 * u}H${x + 14 * u}Q${x + 38 * u} ${y + 36 * u} ${x + 42 * u} ${y}Z`,
				palette.near,
				edge
			) +
			line(
				svg`M${x - 38 * u} ${y + 14 * u}Q${x} ${y + 26 * u} ${x + 38 * u} ${y + 14 * u}`,
				palette.title,
				2.4 * u
			) +
			oval(x, y, 42 * u, 12 * u, palette.title, edge) +
			oval(x, y + u, 37 * u, 9.6 * u, '#f2a64b') +
			line(noodles, '#ffe9ad', 2.2 * u) +
			oval(x - 14 * u, y - 4 * u, 10 * u, 7 * u, '#fffaf0', edge) +
			oval(x - 13.5 * u, y - 4 * u, 5.4 * u, 4 * u, '#ffb52e') +
			fill(
				svg`M${x + 10 * u} ${y + 2 * u}L${x + 14 * u} ${y - 19 * u}L${x + 30 * u} ${y - 16 * u}L${x + 28 * u} ${y + 3 * u}Z`,
				'#24402f',
				edge
			) +
			[0, 1]
				.map((index) =>
					disc(
						x + (2 + index * 9) * u,
						y + (3 - index) * u,
						4.2 * u,
						index ? '#e86a5c' : '#ffe6dc',
						edge
					)
				)
				.join('') +
			line(
				svg`M${x - 4 * u} ${y - 8 * u}L${x + dice.range(34, 40) * u} ${y - 46 * u}M${x + 2 * u} ${y - 6 * u}L${x + 46 * u} ${y - 42 * u}`,
				palette.ink,
				2.6 * u
			)
		);
	}
};
