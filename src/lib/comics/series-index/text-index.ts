import { comparable } from '#lib/core/comparable.ts';
import { editsTo } from './edit-distance.ts';
import type { IndexedSerie } from './rows.ts';

// Relevance by field: titles, short name, authors, start of the title. The other weights apply to prefix
// and fuzzy matches.
const FIELD_WEIGHTS = [1, 2, 0.5, 1];
const PREFIX_WEIGHT = 0.375;
const FUZZY_WEIGHT = 0.45;
const TITLE_START_WEIGHT = 3;

// BM25+ parameters: saturation of repeated words, length normalisation, minimum score.
const K = 1.2;
const B = 1.8;
const D = 0.5;

/** Maximum edit distance of a misspelled word, per character. */
const FUZZINESS = 0.3;

const SEPARATORS = /[\n\r\p{Z}\p{P}]+/u;
const HYPHENATED = /\w[\w-]*-[\w-]*\w/g;
const DOTTED = /\w[\w.]*\.[\w.]*\w/g;

/** Splits a text into normalised words. "e-book" and "vol.2" are also indexed as a whole. */
export function tokenize(text: string): Set<string> {
	const lower = comparable(text);
	const words = new Set<string>();
	for (const word of lower.split(SEPARATORS)) if (word.length > 1) words.add(word);
	if (lower.includes('-')) for (const [word] of lower.matchAll(HYPHENATED)) words.add(word);
	if (lower.includes('.')) for (const [word] of lower.matchAll(DOTTED)) words.add(word);
	return words;
}

/** Inverted index over the words of all series, as arrays that are fast to transfer. */
export interface TextIndexData {
	/** Sorted, so that a prefix search is a binary search. */
	words: string[];
	/**
	 * Occurrences of each word: 4 * position of the series + field. The first word of a title counts as a
	 * field of its own.
	 */
	places: Uint32Array;
	/** Offset of each word in `places`, followed by the end of the last one. */
	starts: Uint32Array;
	/** Relevance of each occurrence in `places`. */
	weights: Float32Array;
	/** Titles of all series. Each title is preceded by a line feed. */
	titles: string;
	/** Offset of each series in `titles`, followed by the end of the last one. */
	titleStarts: Uint32Array;
}

const AUTHORS = 2;
const TITLE_START = 3;

/** Returns the indexed words of a series by field. */
export const indexedWordsOf = ({ titleFull, shortName = '', authors }: IndexedSerie) =>
	[titleFull, shortName, authors.join(' ')].map(tokenize);

/** Normalises a title for comparison with the whole query. */
const plain = (text: string) => comparable(text).split(SEPARATORS).filter(Boolean).join(' ');

export function buildTextIndex(
	series: IndexedSerie[],
	indexedWords: ReturnType<typeof indexedWordsOf>[]
): TextIndexData {
	const placesOf = new Map<string, number[]>();
	const lengths = new Uint16Array(series.length * 4);
	const totals = [0, 0, 0, 0];

	series.forEach(({ titleFull }, position) => {
		const lowerTitle = comparable(titleFull);
		indexedWords[position]!.forEach((words, field) => {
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
	/** Also finds misspelled words. */
	fuzzy?: boolean;
	/** Whether the series at a position matches the other criteria. */
	fits: (position: number) => boolean;
}

/**
 * Returns series that contain every word of the query, or words starting with it, in three groups: the
 * title starts with the query, the titles contain all words, the author names are needed as well. Each
 * group is sorted by relevance.
 */
export function searchText(
	data: TextIndexData,
	query: string,
	{ fuzzy = false, fits }: SearchOptions
): number[][] {
	const words = [...tokenize(query)];
	// Single letters aren't indexed, but can be the beginning of a word.
	const wanted = words.length > 0 ? words : comparable(query).split(SEPARATORS).filter(Boolean);
	/** Number of consecutive query words, from the first, that each series' titles contain. */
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

/** Returns the score of each series for the nth word of the query; 0 means no match. */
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

/** Binary search for the first word that is greater than or equal to `wanted`. */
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

/** Returns a function that weighs an indexed word as a match for `wanted`; 0 means no match. */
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
