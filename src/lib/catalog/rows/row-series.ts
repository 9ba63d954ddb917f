import { applyRowFilters } from '#lib/comics/filters/search-address.ts';
import { criteriaOf } from '#lib/comics/filters/search-criteria.ts';
import { newSearchData } from '#lib/comics/filters/search-data.ts';
import {
	seriesIndex,
	whenIndexReady,
	type SearchCriteria
} from '#lib/comics/series-index/series-index.ts';
import { searchSeriesAdvanced } from '#lib/core/api/catalogue.ts';
import type { Carousel, RowSerie, Serie, Sort } from '#lib/core/records.ts';

/**
 * Returns the series listed in a row's record, in that order, or those found by a ranking's search.
 * Undefined if the request failed.
 */
export async function findRowSeries(row: Carousel): Promise<readonly Serie[] | undefined> {
	const pathNames = (row.series ?? []).map(({ pathName }) => pathName);
	const ranks = row.kind === 'carouselRanking';
	if (pathNames.length === 0 && !ranks) return [];
	const criteria: SearchCriteria = ranks ? rankingCriteria(row) : { selectedPathName: pathNames };

	// Waits only for the series index stored on the device. On a new device, its download would take too
	// long.
	await seriesIndex.loaded;
	if (await whenIndexReady(0)) {
		const found = seriesIndex.find('', criteria).slice(0, seriesIndex.pageLimit);
		if (found.length > 0) return found;
	}
	const { data, error } = await searchSeriesAdvanced({
		filter: { pathNames },
		sort: criteria.sort as Sort | undefined
	});
	return error ? undefined : data.page;
}

function rankingCriteria({ filters = {}, sortField, sortOrder }: Carousel): SearchCriteria {
	const { editors, categories, tags, availability } = filters;
	const data = newSearchData({ availability: 'digital' });
	applyRowFilters(data, {
		filters: { editors, categories, tags, availability },
		sortField,
		sortOrder
	});
	return criteriaOf(data);
}

/**
 * Returns copies of the series with the pictures of the row's record. The series index must not be
 * modified.
 */
export function withRowPictures(
	series: readonly Serie[],
	{ series: entries = [] }: Carousel,
	keys: readonly (keyof RowSerie)[]
): RowSerie[] {
	return series.map((serie) => {
		const entry = entries.find(({ pathName }) => pathName === serie.pathName);
		const pictures = keys.flatMap((key) => (entry?.[key] ? [[key, entry[key]]] : []));
		return { ...serie, ...Object.fromEntries(pictures) };
	});
}
