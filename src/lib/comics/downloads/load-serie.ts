import { getSerie } from '#lib/core/api/series.ts';
import { addSerieToLibrary } from '#lib/core/api/users.ts';
import type { Serie } from '#lib/core/records.ts';
import { loadUserData, changeUserRecord } from '../serie/user-records.ts';
import { downloadedSerie } from './device-series.svelte.ts';
import { tryAgain, unlessAborted } from './try-again.ts';

/** Loads the current record of the series. Falls back to the stored one if the request fails. */
export async function loadSerieForDownload(pathName: string, signal: AbortSignal): Promise<Serie> {
	await unlessAborted(takeIntoLibrary(pathName), signal);
	const ask = async () => {
		const answer = await unlessAborted(getSerie(pathName), signal);
		if (answer.error) throw new Error(`The series answered ${answer.statusCode}.`);
		return answer.data;
	};
	const known = downloadedSerie(pathName);
	return tryAgain(ask, signal).catch((error) => {
		if (known) return known;
		throw error;
	});
}

/**
 * Adds the series to the library, which stores the reading position. Errors are ignored, because the
 * chapter can be read without it.
 */
async function takeIntoLibrary(pathName: string): Promise<void> {
	const record = await loadUserData(pathName);
	if (record.error || Object.keys(record.data).length > 0) return;
	const answer = await changeUserRecord(
		pathName,
		'userData',
		() => ({ format: ['digital'] }),
		() => addSerieToLibrary({ seriesPath: pathName, format: 'digital', hideLoading: true })
	);
	if (!answer.error) await loadUserData(pathName);
}
