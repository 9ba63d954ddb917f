import { getSeriePopup, getSeriePopupV2 } from '#lib/core/api/series.ts';
import type { Serie } from '#lib/core/records.ts';
import { seriesIndex } from '../series-index/series-index.ts';

/**
 * Returns the series' record from the local index, or an empty one. The index only contains the names of
 * the editions.
 */
export function recordOf(pathName: string): { record: Serie; known: boolean } {
	const found = seriesIndex.get(pathName);
	if (found) return { record: { ...found, editions: undefined }, known: true };
	const lists = { genres: [], subgenres: [], authors: [], editors: [] };
	return { record: { pathName, title: { it: '' }, coverImage: '', ...lists }, known: false };
}

/**
 * Loads the details that aren't in the local index. Older services only have the previous version of the
 * endpoint.
 */
export async function loadSerieDetails(pathName: string) {
	const answer = await getSeriePopup(pathName);
	const missing = `Route GET:/main/v1/series/${pathName}/popup/v3 not found`;
	return answer.error && answer.data === missing ? getSeriePopupV2(pathName) : answer;
}
