import { editsTo } from './edits.ts';
import type { IndexedSerie } from './rows.ts';

// How much a match counts, by field, and by how the word was matched.
const FIELD_WEIGHTS = [1, 2, 0.5];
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

/** The words of a text, in lower case. "e-book" and "vol.2" are also found whole. */
export function tokenize(text: string): Set<string> {
	const lower = text.toLowerCase();
	const words = new Set<string>();
	for (const word of lower.split(SEPARATORS)) if (word.length > 1) words.add(word);
	if (lower.includes('-')) for (const [word] of lower.matchAll(HYPHENATED)) words.add(word);
	if (lower.includes('.')) for (const [word] of lower.matchAll(DOTTED)) words.add(word);
	return words;
}

const textsOf = ({ titleFull, shortName = '', authors }: IndexedSerie) => [
	titleFull,
	shortName,
	authors.join(' ')
];

/**
 * The series by their key and by the words of their titles and authors. It is built anew at each
 * start, so it must be quick to fill.
 */
export class TextIndex {
	readonly #series: IndexedSerie[] = [];
	readonly #positions = new Map<string, number>();
	/** Where each word stands: the series' position times the number of fields, plus the field. */
	readonly #places = new Map<string, number[]>();
	/** How many words each field of each series has, at the same places. */
	readonly #lengths: number[] = [];
	readonly #totalLengths = FIELD_WEIGHTS.map(() => 0);

	get size(): number {
		return this.#series.length;
	}

	/** Every series, in the order in which they came. */
	get all(): readonly IndexedSerie[] {
		return this.#series;
	}

	has(pathName: string): boolean {
		return this.#positions.has(pathName);
	}

	get(pathName: string): IndexedSerie | undefined {
		return this.#series[this.#positions.get(pathName) ?? -1];
	}

	/** Adds a series, or replaces the one with its key. */
	put(serie: IndexedSerie): void {
		const position = this.#positions.get(serie.pathName) ?? this.#series.length;
		const old = this.#series[position];
		this.#series[position] = serie;
		this.#positions.set(serie.pathName, position);

		const texts = textsOf(serie);
		const oldTexts = old && textsOf(old);
		texts.forEach((text, field) => {
			// Most changes are of figures only.
			if (text === oldTexts?.[field]) return;
			const place = position * FIELD_WEIGHTS.length + field;
			if (oldTexts) this.#removeWords(oldTexts[field]!, place);
			const words = tokenize(text);
			for (const word of words) {
				const places = this.#places.get(word);
				if (places) places.push(place);
				else this.#places.set(word, [place]);
			}
			this.#lengths[place] = words.size;
			this.#totalLengths[field]! += words.size;
		});
	}

	#removeWords(text: string, place: number): void {
		const words = tokenize(text);
		this.#totalLengths[place % FIELD_WEIGHTS.length]! -= words.size;
		for (const word of words) {
			const places = this.#places.get(word)!;
			places.splice(places.indexOf(place), 1);
			if (places.length === 0) this.#places.delete(word);
		}
	}

	/** The series that hold every word of the query, or a word that begins with it; best first. */
	search(query: string, { fuzzy = false } = {}): IndexedSerie[] {
		const [first, ...others] = [...tokenize(query)].map((word) => this.#score(word, fuzzy));
		if (!first) return [];
		const found: number[] = [];
		first.forEach((score, position) => {
			if (score === 0 || others.some((scores) => scores[position] === 0)) return;
			for (const scores of others) first[position]! += scores[position]!;
			found.push(position);
		});
		return found
			.sort((a, b) => first[b]! - first[a]! || a - b)
			.map((position) => this.#series[position]!);
	}

	/** What each series scores for one word of a query; 0 is no match. */
	#score(wanted: string, fuzzy: boolean): Float64Array {
		const scores = new Float64Array(this.#series.length);
		const fields = FIELD_WEIGHTS.length;
		const averages = this.#totalLengths.map((total) => total / this.#series.length);
		const weigh = createWeigher(wanted, fuzzy);

		for (const [word, places] of this.#places) {
			const weight = weigh(word);
			if (weight === 0) continue;
			const rarity = Math.log(
				1 + (this.#series.length * fields - places.length + 0.5) / (places.length + 0.5)
			);
			for (const place of places) {
				const field = place % fields;
				const length = this.#lengths[place]! / averages[field]!;
				const closeness = D + (K + 1) / (1 + K * (1 - B + B * length));
				scores[(place - field) / fields]! += weight * FIELD_WEIGHTS[field]! * rarity * closeness;
			}
		}
		scores.forEach((score, position) => {
			if (score === 0) return;
			const { titleFull } = this.#series[position]!;
			const start = titleFull.slice(0, wanted.length).toLowerCase();
			if (start === wanted) scores[position] = score * TITLE_START_WEIGHT;
		});
		return scores;
	}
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
