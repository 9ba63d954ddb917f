/*
 * Chooses what a comic panel shows and draws it together with its speech. The choice weighs the
 * shape of the panel, the number of texts and the shots already used. Drawing lays out the
 * balloons twice: first with a placeholder mouth, to learn what space they leave for the figure,
 * then with the mouth that the drawn shot reports. Shots use the panel's own coordinates, balloons
 * those of the page.
 */
import { balloon, type Room } from './balloons.ts';
import type { Cast } from './covers.ts';
import type { Dice } from './dice.ts';
import type { Mood } from './face.ts';
import type { Panel } from './layouts.ts';
import type { SceneName } from './scenes.ts';
import { type Sheet, svg } from './sheet.ts';
import { type ShotName, shots, type Take } from './shots.ts';
import { moodOf } from './talk.ts';

/** Kinds of pictures that may appear only once per page. */
const once: ShotName[] = ['place', 'silence', 'walk', 'eyes'];

/**
 * Repeated names in `fitting` act as weights. A first panel of 300 by 200 with one text collects
 * face twice, place three times, pair twice and walk twice, so place holds three of nine entries.
 */
export function chooseShot(
	dice: Dice,
	{ inner }: Panel,
	first: boolean,
	said: number,
	used: ShotName[]
): ShotName {
	const wide = (inner.right - inner.left) / (inner.bottom - inner.top);
	const fitting: ShotName[] = ['face', 'face'];
	if (first) fitting.push('place', 'place', 'place');
	if (wide > 1.25) fitting.push('pair', 'pair');
	const roomy = inner.bottom - inner.top > 170 && (said === 0 || inner.right - inner.left > 270);
	if (wide > 1.25 && roomy) fitting.push('walk', 'walk');
	if (said === 0) fitting.push('deed', 'deed', 'place', dice.chance(0.4) ? 'silence' : 'deed');
	if (said === 0 && wide > 1.6) fitting.push('eyes', 'eyes');
	if (wide < 1.1 && said < 2) fitting.push('place');
	// `used` must be in drawing order, because its last entry bars the same shot twice in a row.
	const fresh = fitting.filter(
		(name) => name !== used.at(-1) && !(once.includes(name) && used.includes(name))
	);
	// A later panel with ratio 1.2 and one text offers nothing but faces; right after a face
	// `fresh` is empty, and repeating beats picking from an empty list.
	return dice.pick(fresh.length ? fresh : fitting);
}

export interface Play {
	sheet: Sheet;
	dice: Dice;
	cast: Cast;
	setting: SceneName;
	toLeft: boolean;
}

/**
 * Expects `a` to be the upper balloon: it checks that `a` reaches below the top of `b`, not
 * whether it lies wholly beneath. Edges that merely touch do not overlap.
 */
const overlap = (a: Room, b: Room) => a.right > b.left && b.right > a.left && a.bottom > b.top;

/** Free areas for the balloons of a panel; two balloons that would overlap divide the height. */
function shareRoom(room: Room, [first = '', second]: string[], toLeft: boolean): Room[] {
	if (second === undefined) return [room];
	const [side, other] = toLeft ? (['right', 'left'] as const) : (['left', 'right'] as const);
	const upper = balloon(first, room, side, false, [0, 0]).area;
	const lower = balloon(second, room, other, true, [0, 0]).area;
	if (!overlap(upper, lower)) return [room, room];
	// Height is shared by text length within limits, so that a short text keeps at least 36
	// percent. Texts of 30 and 10 characters give 0.75, cut to 0.64; in a room from 8 to 208 the
	// cut is at 136, and the rooms end at 134 and begin at 138.
	const share = Math.min(0.64, Math.max(0.36, first.length / (first.length + second.length)));
	const cut = room.top + (room.bottom - room.top) * share;
	return [
		{ ...room, bottom: cut - 2 },
		{ ...room, top: cut + 2 }
	];
}

/** Draws a panel with its speech balloons, which never cover a face. */
export function drawPanel(play: Play, panel: Panel, wanted: ShotName, talk: string[]): string {
	const { sheet, dice, cast, setting, toLeft } = play;
	const { outer, inner } = panel;
	const room: Room = {
		left: inner.left + 8,
		top: inner.top + 8,
		right: inner.right - 8,
		bottom: inner.bottom - 8
	};
	const width = outer.right - outer.left;
	const height = outer.bottom - outer.top;
	const rooms = shareRoom(room, talk, toLeft);
	// The sides must agree with those tried in `shareRoom`: reading to the left puts the first
	// balloon on the right and the second, lower one on the left.
	const say = (index: number, mouth?: [number, number]) =>
		balloon(
			talk[index]!,
			rooms[index]!,
			toLeft === (index === 0) ? 'right' : 'left',
			index > 0,
			mouth
		);
	const areas = talk.map((_, index) => say(index, [0, 0]).area);
	const taken = areas.map(({ left, right }) => right - left + 8);
	// In a panel 300 wide, a balloon of 120 takes 128 with its gap and leaves 172. That exceeds
	// 106, so the head stands beside it, centred at 86 when reading to the left and at 214
	// otherwise.
	const free = width - taken.reduce((sum, own) => sum + own, 0);
	const onLeft = (toLeft ? taken[1] : taken[0]) ?? 0;
	// Whether a head fits beside the speech balloons; otherwise it is drawn below them.
	const beside = free > 106;
	const low = areas.length ? areas[0]!.bottom - outer.top : 0;
	const below = areas.length === 1 && low < height * 0.64;
	let name = wanted;
	// These shots need room for a head. With none beside or under the balloons, the panel falls
	// back to a tone.
	if (['face', 'pair', 'walk'].includes(name) && !beside && !below) name = 'tone';
	if (name === 'pair' && beside && free < 190) name = 'face';
	const take: Take = {
		...cast,
		sheet,
		dice,
		width,
		height,
		top: beside ? 4 : Math.min(low * 0.78, height * 0.42),
		bottom: height,
		x: beside ? onLeft + free / 2 : width / 2,
		free: beside ? free : width,
		words: '',
		mood:
			talk[0] === undefined
				? dice.pick<Mood>(['calm', 'angry', 'shock', 'smirk'])
				: moodOf(talk[0], dice),
		setting
	};
	const { drawing, mouth } = shots[name](take);
	// The second text belongs to someone outside the picture, so its tail aims past the bottom
	// corner on its own balloon's side.
	const beyond: [number, number] = [toLeft ? outer.left - 20 : outer.right + 20, outer.bottom + 10];
	const speech = talk.map((_, index) =>
		say(index, index ? beyond : mouth && [mouth[0] + outer.left, mouth[1] + outer.top])
	);
	// The clip holds the drawing inside the panel. Border and balloons come after it and outside
	// it, so they stay whole and on top.
	return (
		`<g clip-path="${sheet.clip(panel.path)}"><g transform="${svg`translate(${outer.left} ${outer.top})`}">${drawing}</g></g>` +
		svg`<path d="${panel.path}" fill="none" stroke="#0d0d0d" stroke-width="2.6" stroke-linejoin="miter"/>` +
		speech.map((one) => one.drawing).join('')
	);
}
