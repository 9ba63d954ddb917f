import { getSerie } from '#lib/core/api/series.ts';
import type { LibraryUserData, Serie } from '#lib/core/records.ts';
import { addFormat, cachedSerie, loadUserData } from '../serie/user-records.ts';
import { downloadedSerie } from './device-series.svelte.ts';
import { tryAgain, unlessAborted } from './try-again.ts';

/** Loads the current record of the series. Falls back to the stored one if the request fails. */
export async function loadSerieForDownload(pathName: string, signal: AbortSignal): Promise<Serie> {
	// Updates the cached library record, which is stored together with the series.
	await unlessAborted(loadUserData(pathName), signal);
	const ask = async () => {
		const answer = await unlessAborted(getSerie(pathName), signal);
		if (answer.error) throw new Error(`Loading the series failed: ${answer.statusCode}`);
		return answer.data;
	};
	const known = downloadedSerie(pathName);
	return tryAgain(ask, signal).catch((error) => {
		if (known) return known;
		throw error;
	});
}

/**
 * Adds a series to the user's digital library, because reading positions are only saved for series in it.
 * Errors are ignored: the chapters can be read anyway.
 */
export async function ensureInLibrary(pathName: string): Promise<void> {
	const isDigital = (own?: LibraryUserData) => own?.format?.includes('digital');
	// Checked before any request, because the user may remove the series while they run.
	if (isDigital(cachedSerie({ pathName }).userData)) return;
	const add = async () => {
		const record = await loadUserData(pathName);
		if (!record.error && isDigital(record.data)) return;
		const answer = record.error ? record : await addFormat(pathName, 'digital', true);
		if (answer.error) throw new Error(`Adding to the library failed: ${answer.statusCode}`);
	};
	await tryAgain(add, new AbortController().signal).catch(() => {});
}
