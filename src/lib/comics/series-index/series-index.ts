/** The app's search index, a shared instance. Screens display its results with `SeriesResults`. */
import { get } from 'svelte/store';
import { searchSeriesAdvanced } from '#lib/core/api/catalogue.ts';
import { PUBLIC_CDN_URL } from '#lib/core/config.ts';
import { randomInt, sleep } from '#lib/core/helpers.ts';
import type { Serie } from '#lib/core/records.ts';
import { offlineNavigation, seriesSearchEngine, seriesSearchReady } from '#lib/core/stores.ts';
import { isNative } from '#lib/platform/device.ts';
import { randomDiscoverPreset, type SearchCriteria } from './criteria.ts';
import { loadFiles, saveFile } from './file-store.ts';
import type { IndexedSerie } from './rows.ts';
import { SearchIndex } from './search-index.ts';

export { BY_POPULARITY, randomDiscoverPreset, type SearchCriteria } from './criteria.ts';
export type { IndexedSerie } from './rows.ts';
export { SearchIndex } from './search-index.ts';

// Phones store the chunks as files. Browsers use IndexedDB directly, because the web version of the file
// plugin reads whole files just to list them.
const inFiles = isNative();

/** Starts loading the stored chunks when this module is imported, also offline. */
export const seriesIndex = new SearchIndex(
	PUBLIC_CDN_URL,
	20,
	'app',
	inFiles ? saveFile : undefined,
	inFiles ? loadFiles : undefined
);

let tellReady: () => void;
/** Resolves when the index can be searched. On a new device, that is after the first synchronisation. */
export const indexReady = new Promise<void>((resolve) => (tellReady = resolve));

function announce(): void {
	if (seriesIndex.textIndex.size === 0 || get(seriesSearchReady)) return;
	seriesSearchEngine.set(seriesIndex);
	seriesSearchReady.set(true);
	tellReady();
}
const stored = seriesIndex.loaded.then(announce);

/** Resolves to whether the index can be searched, after at most `limit` ms. */
export const whenIndexReady = (limit = 5000): Promise<boolean> =>
	Promise.race([indexReady.then(() => true), sleep(limit).then(() => false)]);

/** Synchronises the index. After an error, the stored version remains searchable. */
export async function createAppSearchIndex(): Promise<SearchIndex | 'error'> {
	if (get(offlineNavigation)) return 'error';
	await stored;
	const { error } = await seriesIndex.sync();
	announce();
	return error ? 'error' : seriesIndex;
}

/**
 * Returns series in the order of `pathNames`. Series that the local index lacks are requested from the
 * service.
 */
export async function findSeries(pathNames: string[]): Promise<Serie[]> {
	await stored;
	const missing = pathNames.filter((pathName) => !seriesIndex.get(pathName));
	const answer =
		missing.length > 0
			? await searchSeriesAdvanced({ limit: missing.length, filter: { pathNames: missing } })
			: undefined;
	const asked = answer && !answer.error ? answer.data.page : [];
	return pathNames.flatMap(
		(pathName) =>
			seriesIndex.get(pathName) ?? asked.find((serie) => serie.pathName === pathName) ?? []
	);
}

const SUGGESTIONS = 10;

/**
 * Returns digital series similar to the given one, most similar first, followed by more general
 * suggestions.
 */
export async function getSuggestedSeries({
	pathName,
	category,
	genres = []
}: Pick<Serie, 'pathName' | 'category'> & { genres?: string[] }): Promise<IndexedSerie[]> {
	if (!(await whenIndexReady())) return [];
	const { pageLimit } = seriesIndex;
	const inCategory: SearchCriteria = {
		mustBeDigital: true,
		...(category && { selectedCategories: [category] })
	};
	const alike = seriesIndex.find('', {
		...inCategory,
		...(genres.length > 0 && { mustHaveGenres: genres })
	});
	// Starts at a random page, so that the suggestions vary.
	const pages = Math.ceil(alike.length / pageLimit);
	const start = pages > 1 ? Math.min(randomInt(1, pages), pages - 1) * pageLimit : 0;

	const suggested = new Set(alike.slice(start, start + pageLimit));
	const wider = [
		{ ...inCategory, ...(genres.length > 0 && { mustHaveGenres: genres.slice(0, 1) }) },
		inCategory,
		{ mustBeDigital: true, ...randomDiscoverPreset() }
	];
	const others = () => [...suggested].filter((serie) => serie.pathName !== pathName);
	for (const criteria of wider) {
		if (others().length >= SUGGESTIONS) break;
		for (const serie of seriesIndex.find('', criteria).slice(0, pageLimit)) suggested.add(serie);
	}
	return others().slice(0, SUGGESTIONS);
}
