/*
 * Builds landscape pictures as strings of SVG markup. A method reads size, palette and dice from
 * the stage, works out the values its pieces share, then joins the pieces into one string. Later
 * markup paints over earlier markup, so the order of the terms is the order of depth, from
 * background to foreground. The scenes draw from stage.dice, so adding, removing or moving a draw
 * can change what later shapes receive. Where a scene can be mirrored, its horizontal offsets are
 * multiplied by the result of dice.side().
 */
import {
	birds,
	cloud,
	clouds,
	grass,
	halftone,
	hills,
	isDark,
	moon,
	pine,
	place,
	ridge,
	sky,
	stars,
	sun,
	type Stage
} from './backdrop.ts';
import { times } from './dice.ts';
import { person } from './figure.ts';
import { mix } from './palettes.ts';
import { box, disc, fill, line, oval, put, svg } from './sheet.ts';

/** Small dark figure that shows the scale of a landscape. */
export const wanderer = (
	stage: Stage,
	x: number,
	y: number,
	tall: number,
	name: Parameters<typeof person>[3] = 'stand',
	tool?: 'sword' | 'staff' | 'lantern' | 'umbrella'
) =>
	person(
		x,
		y,
		tall,
		name,
		{
			body: stage.palette.ink,
			scarf: stage.palette.accent,
			coat: true,
			tool,
			longHair: stage.hero.cut === 'long'
		},
		stage.dice.side()
	);

export const land = {
	// The sun and the wanderer stand on opposite sides of x because side enters their offsets with
	// opposite signs. With x 500, width 1000 and side 1, the sun is at 620 and the wanderer at
	// 360.
	mountains(stage: Stage): string {
		const { x, width, height, palette, dice } = stage;
		const side = dice.side();
		const far = ridge(stage, place(stage, 0.56), height * 0.13, 5);
		const middle = ridge(stage, place(stage, 0.72), height * 0.1);
		const near = hills(stage, place(stage, 0.93), height * 0.05);
		const at = x - side * width * 0.14;
		return (
			sky(stage) +
			(isDark(stage)
				? stars(stage, 70, height * 0.5)
				: clouds(stage, height * 0.1, height * 0.4, '#ffffff', 4)) +
			sun(
				stage,
				x + side * width * 0.12,
				place(stage, 0.36),
				Math.min(width, stage.bottom - stage.top) * 0.24
			) +
			fill(far.path, palette.far) +
			halftone(0, place(stage, 0.74), width, -height * 0.1, palette.sun, 9, 0.3) +
			fill(middle.path, palette.mid) +
			times(14, () => {
				// One draw of px serves both the tree and the lookup in middle.at, which ties the
				// pine to its ridge; two separate draws would leave trees floating or buried. The
				// ink hills are painted after the pines and cover what reaches down to them.
				const px = dice.range(0, width);
				return fill(pine(px, middle.at(px) + 22, dice.range(26, 48)), palette.near);
			}).join('') +
			fill(near.path, palette.ink) +
			wanderer(stage, at, near.at(at) + 3, height * 0.13, 'stand', 'staff') +
			birds(stage, x + side * width * 0.1, place(stage, 0.2), palette.ink)
		);
	},
	forest(stage: Stage): string {
		const { x, width, height, palette, dice } = stage;
		const trunk = (colour: string, wide: number, opacity: number) => {
			const at = dice.range(-0.05, 1.05) * width;
			// Keeps the middle open for the wanderer. The test on wide picks out the front trunks,
			// drawn at 34 to 58, since the other passes stay at 28 or less. With width 400 and x
			// 200, a trunk at 230 is closer than 88 and moves by 96 to 326. A trunk exactly at x
			// counts as being on the right, because a sign of 0 would leave it there.
			const near =
				wide > 30 && Math.abs(at - x) < width * 0.22
					? at + Math.sign(at - x || 1) * width * 0.24
					: at;
			// Lean shifts the middle and top but not the base, so a trunk bends without sliding.
			// For a wide of 40 the foot measures 48 and the top 28.
			const lean = dice.range(-14, 14);
			return fill(
				svg`M${near - wide / 2} ${height}Q${near - wide * 0.3 + lean} ${height * 0.5} ${near - wide * 0.35 + lean} 0H${near + wide * 0.35 + lean}Q${near + wide * 0.3 + lean} ${height * 0.5} ${near + wide * 0.7} ${height}Z`,
				colour,
				svg`fill-opacity="${opacity}"`
			);
		};
		// Keeps the density steady on wide pictures: width 800 gives 2, hence 18 far, 14 middle
		// and 8 front trunks. The value can be fractional, so times may receive a count such as
		// 13.5.
		const count = width / 400;
		const floor = place(stage, 0.9);
		return (
			sky(stage) +
			sun(stage, x, place(stage, 0.46), Math.min(width, stage.bottom - stage.top) * 0.3) +
			times(9 * count, () => trunk(palette.far, dice.range(10, 18), 0.8)).join('') +
			fill(
				svg`M${x - 20} 0L${x - width * 0.24} ${height}H${x + width * 0.12}L${x + 30} 0Z`,
				palette.sun,
				'fill-opacity=".16"'
			) +
			times(7 * count, () => trunk(palette.mid, dice.range(16, 28), 1)).join('') +
			grass(stage, floor - 14, palette.near, 26) +
			wanderer(stage, x, floor + 2, height * 0.16, 'walk', 'lantern') +
			times(4 * count, () => trunk(palette.ink, dice.range(34, 58), 1)).join('') +
			grass(stage, floor + 10, palette.ink, 30) +
			times(16 * count, () =>
				disc(
					dice.range(0, width),
					dice.range(height * 0.3, floor),
					dice.range(1.4, 3),
					palette.sun,
					'fill-opacity=".9"'
				)
			).join('')
		);
	},
	wave(stage: Stage): string {
		const { x, width, height, palette, dice } = stage;
		const facing = dice.side();
		const u = Math.min(width, (stage.bottom - stage.top) * 0.95) / 100;
		// Drawn in local coordinates and enlarged by u through put. The foam begins with the same
		// curve as the body, from -6 -44 to 44 -22, so a change to that edge has to be made in
		// both paths.
		const crest = (colour: string, foam: string) =>
			fill(
				'M-80 70C-70 20-50-30-6-44C20-52 40-40 44-22C34-32 18-32 10-22C0-8 10 14 40 24C70 32 90 40 120 40V120H-80Z',
				colour
			) +
			fill(
				'M-6-44C20-52 40-40 44-22C42-20 40-24 37-25C38-20 34-18 32-26C30-18 25-18 25-26C20-18 16-22 17-27C10-20 4-20 8-28C-2-22-4-26 2-34C-12-30-16-30-6-44Z',
				foam
			) +
			line(
				'M-62 60C-54 16-36-18-12-32M-46 66C-40 26-24-2-6-18M-28 68C-22 40-12 20 0 8M-8 70C-4 52 4 42 12 34',
				foam,
				2.4,
				'stroke-opacity=".8"'
			);
		const sea = place(stage, 0.72);
		// Lays a row of shallow arcs across the picture, each reaching 10 into the next so that no
		// gap opens. With width 360 and count 9 the arcs start 40 apart and are 50 long: the first
		// runs from -10 to 40, and the last ends exactly at 360.
		const scale = (count: number, y: number, colour: string) =>
			line(
				times(
					count,
					(index) =>
						svg`M${(index * width) / count - 10} ${y}q${width / count / 2 + 5} ${-14} ${width / count + 10} 0`
				).join(''),
				colour,
				2.5
			);
		return (
			sky(stage) +
			sun(
				stage,
				x + facing * width * 0.16,
				place(stage, 0.3),
				Math.min(width, stage.bottom - stage.top) * 0.21
			) +
			clouds(stage, place(stage, 0.1), place(stage, 0.4), palette.sun, 3) +
			box(0, sea, width, height - sea, palette.far) +
			scale(9, sea + 8, palette.sun) +
			put(
				crest(palette.mid, palette.title),
				x - facing * width * 0.06,
				sea - u * 10,
				u,
				0,
				facing
			) +
			put(
				fill('M-26-6Q0 4 28-8L20 8H-18Z', palette.ink) +
					fill('M0-6V-46L22-12ZM-3-8V-40L-18-12Z', palette.accent),
				x + facing * width * 0.25,
				sea + 24,
				u * 0.42,
				-10 * facing
			) +
			fill(hills(stage, sea + height * 0.12, height * 0.05).path, palette.near) +
			scale(7, sea + height * 0.17, palette.far) +
			fill(hills(stage, sea + height * 0.22, height * 0.05).path, palette.ink)
		);
	},
	/** Underwater scene with a whale and a diver. */
	deep(stage: Stage): string {
		const { x, width, height, palette, dice, sheet } = stage;
		const facing = dice.side();
		const u = Math.min(width, (stage.bottom - stage.top) * 1.1) / 100;
		const y = place(stage, 0.42);
		const whale =
			fill(
				'M-44-2C-38-24 6-30 30-12C36-8 42-8 48-16C46-26 56-30 64-28C62-20 62-18 58-14C66-16 72-12 74-6C64-2 56-4 50-6C42 8 20 20-8 18C-32 16-46 8-44-2Z',
				palette.near
			) +
			fill('M-44 0C-28 8-2 8 20 4C10 16-2 19-12 18C-32 16-44 8-44 0Z', palette.title) +
			line('M-36 5Q-14 13 12 9M-30 9Q-14 15 4 13', palette.near, 1) +
			fill('M-8 10Q0 24 14 28Q12 14 4 8Z', palette.ink) +
			disc(-29, -4, 1.9, palette.title) +
			disc(-29.5, -4, 1, palette.ink);
		return (
			box(
				0,
				0,
				width,
				height,
				sheet.linear([
					[0, palette.sky[2]],
					[0.35, palette.sky[1]],
					[1, palette.ink]
				])
			) +
			times(5, (index) =>
				fill(
					svg`M${width * (0.1 + index * 0.2)} -10L${width * (0.02 + index * 0.22) - 40} ${height}h${50 + index * 6}L${width * (0.16 + index * 0.2)} -10Z`,
					palette.sun,
					'fill-opacity=".13"'
				)
			).join('') +
			put(whale, x - facing * u * 6, y, u * 0.86, -8 * facing, facing) +
			times(30, () =>
				disc(
					dice.range(0, width),
					dice.range(0, height),
					dice.range(1, 4.5),
					palette.title,
					'fill-opacity=".45"'
				)
			).join('') +
			person(
				x + facing * width * 0.2,
				place(stage, 0.94),
				height * 0.13,
				'leap',
				{ body: palette.ink, scarf: palette.accent, longHair: true },
				-facing
			) +
			fill(ridge(stage, height * 0.95, height * 0.06).path, palette.ink) +
			line(
				times(12, () => {
					const wx = dice.range(0, width);
					// The stem ends straight above its root because the curve's final horizontal
					// offset is 0; only the control point moves sideways, by up to 18. Its height
					// is 8% to 16% of the picture.
					return svg`M${wx} ${height}q${dice.range(-18, 18)} ${-height * 0.06} 0 ${-height * dice.range(0.08, 0.16)}`;
				}).join(''),
				palette.near,
				5
			)
		);
	},
	desert(stage: Stage): string {
		const { x, width, height, palette, dice } = stage;
		const side = dice.side();
		const low = place(stage, 0.66);
		// Paints a dune and then its shaded face. Both paths use the same curve from the peak to
		// the right edge, so they must change together or a sliver of the base colour appears. For
		// width 1000, turn 1 puts the peak at 720 and turn -1 at 280. The body reaches down to the
		// bottom edge, which lets a later dune cover the foot of an earlier one.
		const dune = (y: number, colour: string, shade: string, turn: number) => {
			const peak = width * (0.5 + turn * 0.22);
			return (
				fill(
					svg`M0 ${y + 46}C${peak * 0.5} ${y + 30} ${peak * 0.8} ${y} ${peak} ${y}C${peak + width * 0.2} ${y + 40} ${width * 0.9} ${y + 44} ${width} ${y + 40}V${height}H0Z`,
					colour
				) +
				fill(
					svg`M${peak} ${y}C${peak + width * 0.2} ${y + 40} ${width * 0.9} ${y + 44} ${width} ${y + 40}V${height}H${peak * 0.7}C${peak * 1.2} ${y + 90} ${peak * 0.9} ${y + 40} ${peak} ${y}Z`,
					shade
				)
			);
		};
		// The rib at index 2 is the tallest, with its tip at -58, and each step away from it
		// lowers the tip by 8. Index 0 therefore ends at -42 and index 5 at -34.
		const ribs = times(
			6,
			(index) =>
				svg`M${index * 15 - 40} 16Q${index * 15 - 52} ${-44 + Math.abs(index - 2) * 6} ${index * 15 - 24} ${-58 + Math.abs(index - 2) * 8}`
		).join('');
		return (
			sky(stage) +
			sun(
				stage,
				x + side * width * 0.06,
				place(stage, 0.36),
				Math.min(width, stage.bottom - stage.top) * 0.3
			) +
			dune(low - 26, palette.far, mix(palette.far, palette.mid, 0.5), side) +
			put(line(ribs, palette.title, 5), x + side * width * 0.22, low + 8, height / 640) +
			dune(low + height * 0.06, mix(palette.far, palette.mid, 0.6), palette.mid, -side) +
			times(3, (index) =>
				wanderer(
					stage,
					x - side * width * 0.06 + index * 32,
					low + height * 0.1 + 20 + index * 3,
					height * (0.1 - index * 0.015),
					'walk',
					index ? undefined : 'staff'
				)
			).join('') +
			dune(low + height * 0.2, palette.near, palette.ink, side)
		);
	},
	hill(stage: Stage): string {
		const { x, width, height, palette, dice } = stage;
		const side = dice.side();
		// Computed once because the tree, the figure and the painted slope must follow the same
		// curve. The trunk starts 10 below that curve and is painted before the slope, which then
		// covers its foot.
		const ground = hills(stage, place(stage, 0.84), height * 0.06);
		const treeX = x + side * width * 0.16;
		const base = ground.at(treeX) + 10;
		const u = (stage.bottom - stage.top) / 100;
		// These blobs are drawn once and reused by the three crown calls. Fresh draws in each call
		// would scatter the highlights instead of keeping them on their own leaves.
		const leaves = times(11, (): [number, number, number] => [
			dice.range(-25, 25),
			dice.range(-62, -38),
			dice.range(10, 16)
		]);
		// Repeats the blobs with a vertical shift and a size factor, both applied before scaling
		// by u. With u 6, a blob at height -50 and radius 10 is centred 288 above base with radius
		// 60 in the first pass, then 312 with 49.2, then 336 with 24, so the lighter layers rise
		// and shrink.
		const crown = (dy: number, colour: string, grow: number) =>
			leaves
				.map(([lx, ly, r]) => disc(treeX + lx * u, base + (ly + dy) * u, r * u * grow, colour))
				.join('');
		const sitting = x - side * width * 0.14;
		return (
			sky(stage) +
			(isDark(stage)
				? stars(stage, 80, height * 0.6) +
					moon(stage, x - side * width * 0.24, place(stage, 0.2), width * 0.08)
				: clouds(stage, place(stage, 0.15), place(stage, 0.6), '#ffffff', 6)) +
			fill(hills(stage, place(stage, 0.74), height * 0.07).path, palette.far) +
			fill(
				svg`M${treeX - 5 * u} ${base}Q${treeX - u} ${base - 16 * u} ${treeX - 9 * u} ${base - 40 * u}L${treeX - 3 * u} ${base - 30 * u}L${treeX} ${base - 46 * u}L${treeX + 3 * u} ${base - 28 * u}L${treeX + 11 * u} ${base - 42 * u}Q${treeX + 3 * u} ${base - 16 * u} ${treeX + 6 * u} ${base}Z`,
				palette.ink
			) +
			crown(2, palette.near, 1) +
			crown(-2, palette.accent, 0.82) +
			crown(-6, mix(palette.accent, palette.sun, 0.45), 0.4) +
			fill(ground.path, palette.mid) +
			grass(stage, place(stage, 0.97), palette.near, 24) +
			wanderer(stage, sitting, ground.at(sitting) + 6, height * 0.15, 'stand') +
			times(16, () =>
				oval(
					dice.range(0, width),
					dice.range(stage.top, stage.bottom),
					5,
					2.4,
					palette.accent,
					svg`transform="rotate(${dice.range(-20, 20)})"`
				)
			).join('')
		);
	},
	islands(stage: Stage): string {
		const { x, width, height, palette, dice } = stage;
		const island = (ix: number, iy: number, u: number, tower: boolean) =>
			put(
				fill('M-50 0L-34 16-26 14-18 36-8 30 2 58 12 34 22 38 30 18 38 20 50 0Z', palette.mid) +
					fill('M2 58L12 34 22 38 30 18 38 20 50 0H10Z', palette.near) +
					fill('M-52 2Q-40-10-20-8Q0-14 22-8Q42-10 52 2Q0 10-52 2Z', palette.accent) +
					(tower
						? fill('M-14-6V-42H-18L-6-62 6-42H2V-6Z', palette.title) +
							fill('M-18-42L-6-62 6-42Z', palette.near) +
							fill('M6-6V-28L15-40 24-28V-6Z', palette.title) +
							fill('M4-28L15-42 26-28Z', palette.near) +
							box(-9, -34, 5, 8, palette.ink) +
							box(12, -20, 5, 7, palette.ink)
						: fill(pine(-14, -6, 34) + pine(12, -6, 26), palette.near)),
				ix,
				iy,
				u
			);
		// The turf of an island spans 104 local units and the tower version is 120 high, so
		// dividing the smaller side by 130 leaves a margin. A side of 390 gives u 3 and a main
		// island 312 wide.
		const u = Math.min(width, stage.bottom - stage.top) / 130;
		const side = dice.side();
		return (
			sky(stage) +
			(isDark(stage) ? stars(stage, 60, height * 0.5) : '') +
			sun(stage, x - side * width * 0.2, place(stage, 0.2), width * 0.1) +
			clouds(stage, place(stage, 0.3), place(stage, 0.8), palette.title, 5) +
			island(x + side * width * 0.26, place(stage, 0.26), u * 0.42, false) +
			island(x - side * width * 0.3, place(stage, 0.7), u * 0.36, false) +
			island(x, place(stage, 0.52), u, true) +
			birds(stage, x + side * width * 0.2, place(stage, 0.5), palette.ink) +
			times(6, () =>
				cloud(
					dice.range(0, width),
					height * dice.range(0.9, 1.02),
					width * dice.range(0.5, 0.8),
					palette.title,
					'fill-opacity=".8"'
				)
			).join('') +
			halftone(0, height, width, -height * 0.2, palette.far, 10, 0.6)
		);
	}
};
