/*
 * Draws a character's upper body and passes it to `head`, whose result is the finished bust. The
 * skin, shoulders and shading are the same for everybody, and the function for the hero's outfit
 * adds its details on top. All paths share one coordinate system, with x = 0 in the middle of the
 * body and y growing downwards from the neck at about 74. A new outfit has to follow it to fit the
 * shoulders.
 */
import { head, type Pose } from './face.ts';
import type { Hero, Outfit } from './hero.ts';
import { disc, fill, line, put, type Sheet, svg } from './sheet.ts';

const shoulders =
	'M-18 74C-24 88-74 86-98 112C-116 132-122 190-124 300V480H124V300C122 190 116 132 98 112C74 86 24 88 18 74Z';

/**
 * Returns what is painted over the plain shoulders. `edge` holds the attributes of the outline;
 * shapes drawn without it are shading or small details.
 */
type Tailor = (hero: Hero, edge: string) => string;

/**
 * The `Record` type makes an outfit without an entry here a type error.
 */
const tailors: Record<Outfit, Tailor> = {
	tee: ({ inks }, edge) =>
		fill('M-30 84Q0 122 30 84L18 78Q0 100-18 78Z', inks.trim, edge) +
		disc(0, 166, 25, inks.trim, edge) +
		fill('M-25 166A25 25 0 0 0 25 166Z', inks.clothShade),
	hoodie: ({ inks }, edge) =>
		fill(
			'M-58 92C-70 62-40 54-30 70Q0 118 30 70C40 54 70 62 58 92Q30 128 0 132Q-30 128-58 92Z',
			inks.clothShade,
			edge
		) +
		line('M-16 126V176M16 126V170', inks.trim, 4.5) +
		line('M0 132V480', inks.line, 2),
	// The jacket's lapels come last and overlap the shirt. They meet at y = 190, just below the
	// tip of the tie at 178.
	suit: ({ inks }, edge) =>
		fill('M-22 78L0 150 22 78 34 90 10 210H-10L-34 90Z', inks.white, edge) +
		fill('M-7 108H7L11 160 0 178-11 160Z', inks.trim, edge) +
		fill(
			'M-36 86L-52 116-34 124-42 134 0 214 42 134 34 124 52 116 36 86 0 190Z',
			inks.clothShade,
			edge
		),
	sailor: ({ inks }, edge) =>
		fill('M-40 86L-78 112Q-60 156 0 160Q60 156 78 112L40 86 0 136Z', inks.clothShade, edge) +
		line('M-70 113Q-52 146 0 151Q52 146 70 113', inks.white, 3) +
		fill('M0 142L-32 128-28 168 0 150 28 168 32 128Z', inks.trim, edge) +
		disc(0, 147, 7, inks.trim, edge),
	// The buttons sit at x = 9, beside the closing line in the middle, one every 36 units.
	uniform: ({ inks }, edge) =>
		fill('M-32 68Q0 92 32 68L36 96Q0 116-36 96Z', inks.clothShade, edge) +
		line('M0 108V480', inks.line, 2.4) +
		[128, 164, 200, 236].map((y) => disc(9, y, 5, inks.trim, edge)).join(''),
	// The second collar band is painted over the first, so swapping them would change the side on
	// which the kimono closes.
	kimono: ({ inks }, edge) =>
		fill('M-24 76L30 190 8 214-48 92Z', inks.trim, edge) +
		fill('M24 76L-44 210-20 226 48 92Z', inks.trim, edge) +
		fill('M-118 232H118V480H-118Z', inks.clothShade, edge),
	// The shoulder plates come last, to cover the edges of the breastplate. They reach x = 136 on
	// both sides, beyond the shoulders at 124, which widens the figure.
	armour: ({ inks }, edge) =>
		fill('M-34 74Q0 98 34 74L42 104Q0 130-42 104Z', inks.trim, edge) +
		fill('M-46 108Q0 136 46 108L56 220Q0 250-56 220Z', inks.clothShade, edge) +
		line('M0 130V230M-40 170Q0 190 40 170', inks.trim, 3.4) +
		fill('M-50 92C-96 84-136 112-136 160Q-98 150-70 164Q-66 118-50 92Z', inks.trim, edge) +
		fill('M50 92C96 84 136 112 136 160Q98 150 70 164Q66 118 50 92Z', inks.trim, edge),
	// The hanging end is painted first, so that the part around the neck hides where it starts.
	scarf: ({ inks }, edge) =>
		fill('M30 108L54 210 22 222 8 116Z', inks.trim, edge) +
		fill(
			'M-44 66Q0 92 44 66C62 76 58 108 40 116Q0 136-40 116C-58 108-62 76-44 66Z',
			inks.trim,
			edge
		) +
		line('M-42 88Q0 112 42 88M26 138L46 134M30 160L50 156', inks.line, 1.8, 'stroke-opacity=".6"'),
	space: ({ inks }, edge) =>
		fill('M-56 78Q0 112 56 78L62 104Q0 144-62 104Z', inks.white, edge) +
		line('M-56 92Q0 126 56 92', inks.trim, 5) +
		fill('M-30 156H30V196H-30Z', inks.clothShade, edge) +
		disc(-14, 176, 6, inks.trim) +
		disc(6, 176, 6, inks.blush),
	// One shape for both sides of the cape, joined below the neck and open from y = 118 downwards,
	// so that the clothes show between them. The clasp covers the joint.
	cape: ({ inks }, edge) =>
		fill(
			'M-38 76C-80 84-124 112-146 300V480H-70V300C-66 220-50 150 0 118C50 150 66 220 70 300V480H146V300C124 112 80 84 38 76Q0 104-38 76Z',
			inks.trim,
			edge
		) + fill('M0 102L12 116 0 132-12 116Z', inks.white, edge)
};

export function bust(sheet: Sheet, hero: Hero, pose: Pose): string {
	const { inks } = hero;
	const edge = svg`stroke="${inks.line}" stroke-width="2.4" stroke-linejoin="round"`;
	// The shading below extends to x = 130, past the shoulders' edge at 124, so it has to be
	// clipped to their shape.
	const clip = sheet.clip(shoulders);
	// Painted from back to front. The shoulders cover the lower end of the neck; the patch of skin
	// after them has no outline and hides the line across the neckline. The outfit comes last, so
	// its collar can cover that patch.
	const body = put(
		fill('M-19 40V84Q0 112 19 84V40Z', inks.skin, edge) +
			fill('M-19 56Q2 84 19 60V70Q2 92-19 74Z', inks.skinShade) +
			fill(shoulders, inks.cloth, edge) +
			fill('M-18 74Q0 108 18 74L24 86Q0 118-24 86Z', inks.skin) +
			`<g clip-path="${clip}">${fill('M60 80Q70 180 50 300H130V80Z', inks.clothShade, 'fill-opacity=".7"')}</g>` +
			tailors[hero.outfit](hero, edge),
		0,
		6,
		0.9
	);
	return head(sheet, hero, pose, body);
}
