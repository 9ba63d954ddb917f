/** All emojis with their names, in Unicode's order. Loaded on demand because of its size. */
import { comparable } from '#lib/core/comparable.ts';
import groups from './emojis.json';

export interface Emoji {
	emoji: string;
	name: string;
}

const read = (entry: string): Emoji => {
	const end = entry.indexOf(' ');
	return { emoji: entry.slice(0, end), name: entry.slice(end + 1) };
};

export const EMOJI_GROUPS = Object.entries(groups).map(([group, entries]) => ({
	group,
	emojis: entries.map(read)
}));

const LONGEST_NAME = 1000;
const all = EMOJI_GROUPS.flatMap(({ emojis }) => emojis);
const splitWords = (text: string) => comparable(text).split(/[^\p{L}\d]+/u);

/**
 * Finds emojis whose names contain words that start with the typed ones. Names starting with them come
 * first, shortest first: "cuore rosso", "cuore con freccia", "faccina con occhi a cuore".
 */
export function findEmojis(text: string, limit: number): Emoji[] {
	const typed = splitWords(text).filter(Boolean);
	if (typed.length === 0) return [];
	const found = all.filter(({ name }) => {
		const words = splitWords(name);
		return typed.every((part) => words.some((word) => word.startsWith(part)));
	});
	const placeOf = ({ name }: Emoji) =>
		name.length + (comparable(name).startsWith(typed[0]!) ? 0 : LONGEST_NAME);
	return found.sort((one, other) => placeOf(one) - placeOf(other)).slice(0, limit);
}
