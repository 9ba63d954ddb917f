import { Dice } from './dice.ts';
import type { Mood } from './face.ts';
import { calledBy, type SceneName } from './scenes.ts';

const settings: SceneName[] = [
	'mountains',
	'forest',
	'desert',
	'hill',
	'rooftop',
	'alley',
	'room',
	'train',
	'wave',
	'beacon',
	'islands',
	'door'
];

/** Facial expression that fits a line of dialogue. */
export function moodOf(text: string, dice: Dice): Mood {
	if (/\?!|!\?/.test(text)) return 'shock';
	if (text.endsWith('!')) return dice.pick<Mood>(['shout', 'grin', 'angry', 'joy']);
	if (text.endsWith('?')) return dice.pick<Mood>(['shock', 'calm', 'sad']);
	if (/…|\.\.\./.test(text)) return 'sad';
	return dice.pick<Mood>(['calm', 'smirk', 'happy', 'calm', 'angry', 'sad']);
}

/** Scene in which a page is set: first one that fits the title, then another one every four pages. */
export function settingOf(seed: string, title: string, page: number): SceneName {
	const called = calledBy(title).filter((name) => settings.includes(name));
	const others = new Dice(`setting ${seed}`).shuffle(
		settings.filter((name) => !called.includes(name))
	);
	const places = [...called, ...others];
	return places[Math.floor(page / 4) % places.length]!;
}

/** Number of dialogue lines for each panel; the largest panels get more. */
export function shareTalk(sizes: number[], talk: number): number[] {
	const shares = sizes.map(() => Math.floor(talk / sizes.length));
	const order = sizes.map((size, index) => ({ size, index })).sort((a, b) => b.size - a.size);
	for (const { index } of order.slice(0, talk % sizes.length)) shares[index]!++;
	return shares;
}
