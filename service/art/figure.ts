/*
 * Draws small full figures from joint positions. `person` looks up a pose, builds limbs, clothes
 * and head around its joints in a space 100 units tall, then scales, mirrors and moves the result
 * to its place. Clothes and tools are placed relative to neck, hip, head or hand, so they follow
 * the pose. With `face`, a detailed head replaces the small one, and the body is handed to that
 * callback to be layered between the back hair and the face.
 */
import { disc, fill, line, put, svg } from './sheet.ts';

type Point = [x: number, y: number];

/** Joints of a figure that is 100 units tall, stands on y = 0 and looks to the right. */
interface Pose {
	/**
	 * Y grows downwards, so points above the ground are negative.
	 */
	hip: Point;
	neck: Point;
	head: Point;
	legs: [[knee: Point, foot: Point], [knee: Point, foot: Point]];
	/**
	 * The first arm lies behind the body; the second is drawn last, and its hand holds the tool.
	 */
	arms: [[elbow: Point, hand: Point], [elbow: Point, hand: Point]];
}

/**
 * `satisfies` checks the joints but keeps the keys for `PoseName`. Feet need not touch y = 0: in
 * `run` both are in the air, and in `sit` the hip is at -8 while the feet hang down to 15, so
 * there y = 0 is the height of the seat.
 */
const poses = {
	stand: {
		hip: [0, -49],
		neck: [0, -80],
		head: [1, -91],
		legs: [
			[
				[-4, -25],
				[-6, 0]
			],
			[
				[4, -25],
				[6, 0]
			]
		],
		arms: [
			[
				[-9, -65],
				[-10, -50]
			],
			[
				[9, -65],
				[10, -50]
			]
		]
	},
	run: {
		hip: [0, -47],
		neck: [9, -76],
		head: [15, -86],
		legs: [
			[
				[-9, -28],
				[-28, -24]
			],
			[
				[17, -38],
				[14, -14]
			]
		],
		arms: [
			[
				[-8, -72],
				[-18, -60]
			],
			[
				[22, -64],
				[32, -74]
			]
		]
	},
	guard: {
		hip: [0, -43],
		neck: [5, -72],
		head: [9, -83],
		legs: [
			[
				[-13, -22],
				[-26, 0]
			],
			[
				[15, -26],
				[20, 0]
			]
		],
		arms: [
			[
				[12, -58],
				[25, -56]
			],
			[
				[18, -64],
				[28, -61]
			]
		]
	},
	leap: {
		hip: [0, -52],
		neck: [10, -78],
		head: [17, -86],
		legs: [
			[
				[-14, -40],
				[-30, -22]
			],
			[
				[14, -56],
				[22, -36]
			]
		],
		arms: [
			[
				[-4, -88],
				[-14, -100]
			],
			[
				[22, -86],
				[32, -98]
			]
		]
	},
	sit: {
		hip: [0, -8],
		neck: [-3, -40],
		head: [-1, -51],
		legs: [
			[
				[20, -12],
				[22, 14]
			],
			[
				[23, -10],
				[28, 15]
			]
		],
		arms: [
			[
				[-9, -24],
				[-12, -6]
			],
			[
				[7, -24],
				[16, -12]
			]
		]
	},
	reach: {
		hip: [0, -49],
		neck: [1, -80],
		head: [2, -91],
		legs: [
			[
				[-6, -25],
				[-10, 0]
			],
			[
				[5, -25],
				[9, 0]
			]
		],
		arms: [
			[
				[-10, -66],
				[-8, -50]
			],
			[
				[12, -82],
				[24, -94]
			]
		]
	},
	walk: {
		hip: [0, -48],
		neck: [3, -79],
		head: [5, -90],
		legs: [
			[
				[-5, -25],
				[-15, -2]
			],
			[
				[8, -26],
				[12, 0]
			]
		],
		arms: [
			[
				[-7, -64],
				[-11, -50]
			],
			[
				[11, -64],
				[17, -52]
			]
		]
	}
} satisfies Record<string, Pose>;
export type PoseName = keyof typeof poses;

export interface Dress {
	/** Colour of the upper body, and default for `legs`, `skin` and `hair`. */
	body: string;
	legs?: string;
	skin?: string;
	hair?: string;
	scarf?: string;
	coat?: boolean;
	/**
	 * Left out when `face` is set, like the small head.
	 */
	hat?: boolean;
	tool?: 'sword' | 'staff' | 'lantern' | 'umbrella';
	longHair?: boolean;
	/**
	 * Colour of the tool's blade, light or canopy; falls back to the scarf's colour, then to
	 * white.
	 */
	shine?: string;
	line?: string;
	/** Draws a detailed head instead of the small one; `body` goes between the back hair and the face. */
	face?: (body: string) => string;
}

/** Limb that tapers from one joint to the next. */
function limb([ax, ay]: Point, [bx, by]: Point, from: number, to: number): string {
	// Avoids a division by zero when both joints coincide.
	const length = Math.hypot(bx - ax, by - ay) || 1;
	// Unit vector across the limb: for a limb going straight down it is (-1, 0), so the outline
	// starts `from` units to the left of the first joint.
	const nx = -(by - ay) / length;
	const ny = (bx - ax) / length;
	// Arcs with the end widths as radii round off both ends, so limbs that share a joint and a
	// width join without a gap.
	return svg`M${ax + nx * from} ${ay + ny * from}L${bx + nx * to} ${by + ny * to}A${to} ${to} 0 0 0 ${bx - nx * to} ${by - ny * to}L${ax - nx * from} ${ay - ny * from}A${from} ${from} 0 0 0 ${ax + nx * from} ${ay + ny * from}Z`;
}

const tools = {
	sword: ([x, y]: Point, colour: string, shine: string) =>
		fill(
			svg`M${x - 7} ${y + 7}L${x + 40} ${y - 34}L${x + 43} ${y - 39}L${x + 37} ${y - 37}L${x - 9} ${y + 5}Z`,
			shine
		) + line(svg`M${x} ${y - 6}L${x + 7} ${y + 2}`, colour, 3),
	staff: ([x, y]: Point, colour: string, shine: string) =>
		line(svg`M${x} ${y + 50}L${x + 2} ${y - 48}`, colour, 2.6) + disc(x + 2, y - 52, 5.5, shine),
	lantern: ([x, y]: Point, colour: string, shine: string) =>
		disc(x + 1, y + 12, 18, shine, 'fill-opacity=".28"') +
		line(svg`M${x} ${y}V${y + 7}`, colour, 1.4) +
		disc(x + 1, y + 12, 5, shine),
	umbrella: ([x, y]: Point, colour: string, shine: string) =>
		line(svg`M${x} ${y + 4}V${y - 52}`, colour, 1.8) +
		fill(
			svg`M${x - 34} ${y - 44}Q${x} ${y - 78} ${x + 34} ${y - 44}Q${x + 17} ${y - 50} ${x} ${y - 44}Q${x - 17} ${y - 50} ${x - 34} ${y - 44}Z`,
			shine
		)
};

/** Small full figure whose feet are at x, y. */
export function person(
	x: number,
	y: number,
	tall: number,
	name: PoseName,
	dress: Dress,
	facing = 1
): string {
	const { hip, neck, head, legs, arms }: Pose = poses[name];
	const {
		body,
		legs: trousers = body,
		skin = body,
		hair = body,
		shine = dress.scarf ?? '#ffffff'
	} = dress;
	// Thigh, shin and a short foot that points right; the width of 4.4 on both sides of the knee
	// keeps the leg even.
	const leg = ([knee, foot]: [Point, Point]) =>
		fill(
			limb(hip, knee, 6.4, 4.4) +
				limb(knee, foot, 4.4, 2.8) +
				limb([foot[0] - 1, foot[1] - 2], [foot[0] + 6, foot[1] - 1.4], 2.8, 1.8),
			trousers
		);
	const arm = ([elbow, hand]: [Point, Point]) => {
		const shoulder: Point = [neck[0], neck[1] + 5];
		return (
			fill(limb(shoulder, elbow, 4.4, 3.4) + limb(elbow, hand, 3.4, 2.4), body) +
			disc(hand[0], hand[1], 2.9, skin)
		);
	};
	const torso = svg`M${neck[0] - 9} ${neck[1] + 4}Q${neck[0]} ${neck[1] - 4} ${neck[0] + 9} ${neck[1] + 4}L${hip[0] + 7.5} ${hip[1] + 3}H${hip[0] - 7.5}Z`;
	const coat = dress.coat
		? fill(
				svg`M${neck[0] - 9} ${neck[1] + 3}Q${neck[0]} ${neck[1] - 3} ${neck[0] + 8} ${neck[1] + 4}L${hip[0] + 9} ${hip[1] + 8}L${hip[0] + 5} ${hip[1] + 24}L${hip[0] - 4} ${hip[1] + 20}L${hip[0] - 14} ${hip[1] + 28}L${hip[0] - 24} ${hip[1] + 20}Q${hip[0] - 12} ${hip[1] - 4} ${neck[0] - 9} ${neck[1] + 3}Z`,
				body
			)
		: '';
	const scarf = dress.scarf
		? fill(
				svg`M${neck[0] - 7} ${neck[1] - 2}Q${neck[0]} ${neck[1] + 4} ${neck[0] + 7} ${neck[1] - 1}L${neck[0] + 6} ${neck[1] + 4}Q${neck[0] - 4} ${neck[1] + 8} ${neck[0] - 9} ${neck[1] + 3}Q${neck[0] - 22} ${neck[1] + 6} ${neck[0] - 30} ${neck[1] - 3}Q${neck[0] - 38} ${neck[1] - 9} ${neck[0] - 48} ${neck[1] - 2}Q${neck[0] - 38} ${neck[1] - 18} ${neck[0] - 26} ${neck[1] - 9}Q${neck[0] - 16} ${neck[1] - 2} ${neck[0] - 7} ${neck[1] - 2}Z`,
				dress.scarf
			)
		: '';
	const locks = dress.longHair
		? svg`M${head[0] - 3} ${head[1] - 9}Q${head[0] - 20} ${head[1] - 4} ${head[0] - 26} ${head[1] + 14}Q${head[0] - 14} ${head[1] + 8} ${head[0] - 4} ${head[1] + 12}Z`
		: svg`M${head[0] + 4} ${head[1] - 8}L${head[0] - 3} ${head[1] - 13}L${head[0] - 6} ${head[1] - 9}L${head[0] - 13} ${head[1] - 9}L${head[0] - 9} ${head[1] - 3}L${head[0] - 14} ${head[1] + 2}L${head[0] - 6} ${head[1] + 4}Z`;
	// The face patch is left out when skin and hair match, as in a silhouette where both default
	// to `body`.
	const skull =
		disc(head[0] - 0.6, head[1] - 1, 8.4, hair) +
		fill(locks, hair) +
		(skin === hair
			? ''
			: fill(
					svg`M${head[0] + 1} ${head[1] - 3}Q${head[0] + 8.6} ${head[1] - 3} ${head[0] + 7.4} ${head[1] + 3}Q${head[0] + 5} ${head[1] + 8} ${head[0]} ${head[1] + 6}Z`,
					skin
				));
	const hat = dress.hat
		? fill(
				svg`M${head[0] - 15} ${head[1] - 4}Q${head[0]} ${head[1] - 9} ${head[0] + 15} ${head[1] - 3}L${head[0] + 8} ${head[1] - 7}L${head[0] + 6} ${head[1] - 16}Q${head[0]} ${head[1] - 13} ${head[0] - 7} ${head[1] - 17}L${head[0] - 9} ${head[1] - 7}Z`,
				body
			)
		: '';
	const hand = arms[1][1];
	// Goes from back to front; the front arm follows the tool, so that its hand covers the grip.
	const drawn =
		arm(arms[0]) +
		leg(legs[0]) +
		leg(legs[1]) +
		fill(torso, body) +
		coat +
		fill(limb(neck, head, 3, 3), skin) +
		(dress.face ? scarf : skull + hat + scarf) +
		(dress.tool ? tools[dress.tool](hand, trousers, shine) : '') +
		arm(arms[1]);
	// An outline separates the figure from a background of a similar colour.
	const outlined = dress.line
		? svg`<g stroke="${dress.line}" stroke-width="2.6" stroke-linejoin="round">${drawn}</g>`
		: '';
	// The plain copy covers the strokes inside the figure, so what remains is a rim of about 1.3
	// units around the silhouette, half the stroke width.
	const whole = outlined + drawn;
	if (!dress.face) return put(whole, x, y, tall / 100, 0, facing);
	// Shrinks a head of about 120 units to about 23.
	const size = 0.19;
	const [left, top] = [head[0], head[1] - 6];
	// Undoes in advance the scaling and shift that the face gets below, so that the body keeps its
	// place: in `stand`, the hip at y -49 lies 48 below the head's centre at -97, becomes about
	// 252.6 here and ends up at -49 again.
	const inside = svg`<g transform="scale(${1 / size}) translate(${-left} ${-top})">${whole}</g>`;
	return put(put(dress.face(inside), left, top, size), x, y, tall / 100, 0, facing);
}
