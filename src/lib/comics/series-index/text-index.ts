import { comparable } from '#lib/core/comparable.ts';
import { editsTo } from './edits.ts';
import type { IndexedSerie } from './rows.ts';

// How much a match counts, by field, and by how the word was matched.
const FIELD_WEIGHTS = [1, 2, 0.5, 1];
const PREFIX_WEIGHT = 0.375;
const FUZZY_WEIGHT = 0.45;
const TITLE_START_WEIGHT = 3;

// BM25+: how soon repeated words stop counting, how much short texts are favoured, the least score.
const K = 1.2;
const B = 1.8;
const D = 0.5;

/** Edits allowed for each character of a mistyped word. */
const FUZZINESS = 0.3;

const SEPARATORS = /[\n\r\p{Z}\p{P}]+/u;
const HYPHENATED = /\w[\w-]*-[\w-]*\w/g;
const DOTTED = /\w[\w.]*\.[\w.]*\w/g;

/** The words of a text, as they are compared. "e-book" and "vol.2" are also found whole. */
export function tokenize(text: string): Set<string> {
	const lower = comparable(text);
	const words = new Set<string>();
	for (const word of lower.split(SEPARATORS)) if (word.length > 1) words.add(word);
	if (lower.includes('-')) for (const [word] of lower.matchAll(HYPHENATED)) words.add(word);
	if (lower.includes('.')) for (const [word] of lower.matchAll(DOTTED)) words.add(word);
	return words;
}

/** The words of all series, in arrays that are quick to hand over. */
export interface TextIndexData {
	/** In order, so that words with the same beginning stand together. */
	words: string[];
	/**
	 * Where each word stands, word after word: four times the series' position, plus the field. A word
	 * with which the title begins has a field of its own.
	 */
	places: Uint32Array;
	/** Where each word begins in `places`, and the end of the last. */
	starts: Uint32Array;
	/** How much a match counts at each place. */
	weights: Float32Array;
	/** All titles of all series, series after series, each after a line feed. */
	titles: string;
	/** Where the titles of each series begin in `titles`, and the end of the last. */
	titleStarts: Uint32Array;
}

const AUTHORS = 2;
const TITLE_START = 3;

/** The words by which a series is found, field by field. */
export const wordsOf = ({ titleFull, shortName = '', authors }: IndexedSerie) =>
	[titleFull, shortName, authors.join(' ')].map(tokenize);

/** A title as it is compared with a query: without what separates its words. */
const plain = (text: string) => comparable(text).split(SEPARATORS).filter(Boolean).join(' ');

export function buildTextIndex(
	series: IndexedSerie[],
	wordsOfSeries: ReturnType<typeof wordsOf>[]
): TextIndexData {
	const placesOf = new Map<string, number[]>();
	const lengths = new Uint16Array(series.length * 4);
	const totals = [0, 0, 0, 0];

	series.forEach(({ titleFull }, position) => {
		const lowerTitle = comparable(titleFull);
		wordsOfSeries[position]!.forEach((words, field) => {
			for (const word of words) {
				const startsTitle = field === 0 && lowerTitle.startsWith(word);
				const place = position * 4 + (startsTitle ? TITLE_START : field);
				const places = placesOf.get(word);
				if (places) places.push(place);
				else placesOf.set(word, [place]);
			}
			lengths[position * 4 + field] = words.size;
			totals[field]! += words.size;
		});
		lengths[position * 4 + TITLE_START] = lengths[position * 4]!;
	});
	totals[TITLE_START] = totals[0]!;

	const words = [...placesOf.keys()].sort();
	const starts = new Uint32Array(words.length + 1);
	words.forEach((word, n) => (starts[n + 1] = starts[n]! + placesOf.get(word)!.length));
	const places = new Uint32Array(starts.at(-1)!);
	words.forEach((word, n) => places.set(placesOf.get(word)!, starts[n]));
	const weights = Float32Array.from(lengths, (length, place) => {
		const relative = (length * series.length) / totals[place % 4]!;
		return FIELD_WEIGHTS[place % 4]! * (D + (K + 1) / (1 + K * (1 - B + B * relative)));
	});

	const titleStarts = new Uint32Array(series.length + 1);
	const titles = series.map(({ title, shortName = '' }, position) => {
		const lines = [title.it, title.en, title.jp, shortName]
			.map((text) => `\n${plain(text)}`)
			.join('');
		titleStarts[position + 1] = titleStarts[position]! + lines.length;
		return lines;
	});
	return { words, places, starts, weights, titles: titles.join(''), titleStarts };
}

interface SearchOptions {
	/** Finds mistyped words too. */
	fuzzy?: boolean;
	/** Which series count. */
	fits: (position: number) => boolean;
}

/**
 * The series that hold every word of the query, or a word that begins with it: first those with a
 * title that begins with the query, then those whose titles hold it, then those whose authors are
 * needed. In each of these groups the best comes first.
 */
export function searchText(
	data: TextIndexData,
	query: string,
	{ fuzzy = false, fits }: SearchOptions
): number[][] {
	const words = [...tokenize(query)];
	// Single letters are no words, but who has typed one has begun a word.
	const wanted = words.length > 0 ? words : comparable(query).split(SEPARATORS).filter(Boolean);
	/** How many words, from the first on, each series has in its titles. */
	const inTitles = new Uint8Array(data.titleStarts.length - 1);
	const [first, ...others] = wanted.map((word, n) => scoreWord(data, word, fuzzy, inTitles, n));
	const groups: number[][] = [[], [], []];
	if (!first) return groups;
	const begin = `\n${plain(query)}`;
	first.forEach((score, position) => {
		if (score === 0 || others.some((scores) => scores[position] === 0) || !fits(position)) return;
		for (const scores of others) first[position]! += scores[position]!;
		groups[groupOf(position)]!.push(position);
	});
	return groups.map((found) => found.sort((a, b) => first[b]! - first[a]! || a - b));

	function groupOf(position: number): number {
		if (inTitles[position] !== wanted.length) return 2;
		const { titles, titleStarts } = data;
		return titles.slice(titleStarts[position], titleStarts[position + 1]).includes(begin) ? 0 : 1;
	}
}

/** What each series scores for the nth word of a query; 0 is no match. */
function scoreWord(
	{ words, places, starts, weights }: TextIndexData,
	wanted: string,
	fuzzy: boolean,
	inTitles: Uint8Array,
	nth: number
): Float64Array {
	const scores = new Float64Array(weights.length / 4);
	const titleStarts = new Set<number>();
	const weigh = createWeigher(wanted, fuzzy);

	for (let n = fuzzy ? 0 : firstFrom(words, wanted); n < words.length; n++) {
		const weight = weigh(words[n]!);
		if (weight === 0) {
			if (fuzzy) continue;
			break;
		}
		const count = starts[n + 1]! - starts[n]!;
		const rarity = Math.log(1 + (scores.length * 3 - count + 0.5) / (count + 0.5));
		for (let at = starts[n]!; at < starts[n + 1]!; at++) {
			const place = places[at]!;
			const position = place >> 2;
			scores[position]! += weight * rarity * weights[place]!;
			if (place % 4 !== AUTHORS && inTitles[position] === nth) inTitles[position]!++;
			if (place % 4 === TITLE_START) titleStarts.add(position);
		}
	}
	for (const position of titleStarts) scores[position]! *= TITLE_START_WEIGHT;
	return scores;
}

/** Where the first word that is not before the wanted one stands. */
function firstFrom(words: string[], wanted: string): number {
	let low = 0;
	let high = words.length;
	while (low < high) {
		const middle = (low + high) >> 1;
		if (words[middle]! < wanted) low = middle + 1;
		else high = middle;
	}
	return low;
}

/** Tells how much an indexed word counts for a wanted one; 0 is no match. */
function createWeigher(wanted: string, fuzzy: boolean): (word: string) => number {
	const allowed = fuzzy ? Math.round(wanted.length * FUZZINESS) : 0;
	const edits = allowed > 0 ? editsTo(wanted) : undefined;
	return (word) => {
		if (word.startsWith(wanted)) {
			if (word.length === wanted.length) return 1;
			const rest = word.length - wanted.length;
			return (PREFIX_WEIGHT * word.length) / (word.length + 0.3 * rest);
		}
		if (!edits || Math.abs(word.length - wanted.length) > allowed) return 0;
		const distance = edits(word);
		return distance > allowed ? 0 : (FUZZY_WEIGHT * word.length) / (word.length + distance);
	};
}
