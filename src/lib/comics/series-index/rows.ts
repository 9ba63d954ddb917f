import type { Edition, Serie, SerieStatus, Title } from '#lib/core/records.ts';
import { titleOf } from '#lib/core/series.ts';

/** Series record of the local index. It is shared by all screens, so copy it before changing it. */
export interface IndexedSerie extends Serie {
	/** All distinct titles, joined for the text search. */
	titleFull: string;
	title: Required<Title>;
	/** Year of `startDate` in the device's time zone; NaN without a date. */
	startYear: number;
	digital: boolean;
	paper: boolean;
	subscription: boolean;
	simulpub: boolean;
	show: boolean;
}

/** The series index is a flat array with this number of values per series. */
export const ROW_LENGTH = 36;

const STATUSES: SerieStatus[] = [
	'ongoing',
	'announced',
	'not_in_italy',
	'not_available',
	'hiatus',
	'ended',
	'dropped'
];

/** Marks a missing list. Screens treat it as empty; filters ignore it. */
export const MISSING_LIST: string[] = [];

/** Removes duplicates: an author who writes and draws is listed twice. */
const namesOf = (value: unknown): string[] =>
	Array.isArray(value) ? value.filter((name, n) => value.indexOf(name) === n) : MISSING_LIST;
const textOf = (value: unknown) => (value as string | null) || '';

/** The index only contains the names of the editions; their volumes are loaded with the series. */
const toEdition = (edition: string | Edition): Edition =>
	typeof edition === 'string' ? { name: edition, volumes: [] } : edition;

/** Parses series from a flat array of values. Throws if the array is damaged. */
export function decodeIndexRows(rows: unknown[]): IndexedSerie[] {
	if (!Array.isArray(rows) || rows.length % ROW_LENGTH !== 0) throw new Error('Incomplete rows.');
	const series: IndexedSerie[] = [];
	for (let at = 0; at < rows.length; at += ROW_LENGTH) series.push(decodeRow(rows, at));
	return series;
}

function decodeRow(rows: unknown[], at: number): IndexedSerie {
	const title = {
		en: textOf(rows[at + 1]),
		it: textOf(rows[at + 2]),
		jp: textOf(rows[at + 3])
	};
	// Lists are sorted by the Italian title, so another language replaces a missing one.
	title.it ||= titleOf(title, '');
	const titles = new Set([title.en, title.it, title.jp]);
	return {
		pathName: rows[at] as string,
		title,
		titleFull: [...titles].join(' ').trim(),
		coverImage: textOf(rows[at + 4]),
		paper: Boolean(rows[at + 5]),
		digital: Boolean(rows[at + 6]),
		status: STATUSES[rows[at + 7] as number],
		popularity: rows[at + 8] as number,
		ranking: rows[at + 9] as number,
		createdAt: rows[at + 10] as string,
		startDate: rows[at + 11] as string,
		startYear: new Date((rows[at + 11] as string | null) ?? NaN).getFullYear(),
		category: rows[at + 12] as string,
		genres: namesOf(rows[at + 13]),
		subgenres: namesOf(rows[at + 14]),
		authors: namesOf(rows[at + 15]),
		editors: namesOf(rows[at + 16]),
		lastUpdate: rows[at + 17] as string,
		show: Boolean(rows[at + 18]),
		paperVolumes: rows[at + 19] as number,
		digitalVolumes: rows[at + 20] as number,
		digitalChapters: rows[at + 21] as number,
		shortName: textOf(rows[at + 22]),
		subscription: Boolean(rows[at + 23]),
		maxPrice: rows[at + 24] as number,
		minPrice: rows[at + 25] as number,
		editions: (rows[at + 26] as (string | Edition)[] | null)?.map(toEdition),
		newVolumes: rows[at + 27] as number[],
		isComingSoon: rows[at + 28] as boolean,
		loadMode: rows[at + 29] as Serie['loadMode'],
		promoVolumes: rows[at + 30] as number[],
		preorderDv: rows[at + 31] as boolean,
		description: textOf(rows[at + 32]),
		hiddengenres: namesOf(rows[at + 33]),
		readingsPosition: rows[at + 34] as number,
		simulpub: Boolean(rows[at + 35])
	};
}
