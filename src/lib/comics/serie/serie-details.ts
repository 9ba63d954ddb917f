import { getSeriePopup, getSeriePopupV2 } from '#lib/core/api/series.ts';
import type { Serie } from '#lib/core/records.ts';
import { seriesIndex } from '../series-index/series-index.ts';

/** What the device knows of a series, if it does; the index only names the editions. */
export function recordOf(pathName: string): { record: Serie; known: boolean } {
	const found = seriesIndex.get(pathName);
	if (found) return { record: { ...found, editions: undefined }, known: true };
	const lists = { genres: [], subgenres: [], authors: [], editors: [] };
	return { record: { pathName, title: { it: '' }, coverImage: '', ...lists }, known: false };
}

/** What only the service knows. Some services lack the newer of the two calls. */
export async function loadSerieDetails(pathName: string) {
	const answer = await getSeriePopup(pathName);
	const missing = `Route GET:/main/v1/series/${pathName}/popup/v3 not found`;
	return answer.error && answer.data === missing ? getSeriePopupV2(pathName) : answer;
}
