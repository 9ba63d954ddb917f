import { readDevicePage, type DevicePage } from '#lib/comics/chapters/device-chapters.ts';
import { fetchFile, type FetchOptions } from '#lib/comics/chapters/fetch-file.ts';
import { Ahead } from '#lib/core/ahead.ts';
import type { PageSource, ReaderSerie } from '../reader.svelte.ts';

const ahead = new Ahead<Response>();

/** The page travels while the rest of what the reader needs is still to come. */
export function askPageAhead(source: PageSource): void {
	if (typeof source === 'string') ahead.ask(source, (signal) => fetch(source, { signal }));
}

/** The bytes of a page, from the service or the device. */
export function fetchPage(serie: ReaderSerie, source: PageSource, options: FetchOptions) {
	if (typeof source !== 'string') return readFile(serie, source);
	return fetchFile(source, { ...options, asked: ahead.take(source) });
}

async function readFile({ info, volume, chapter }: ReaderSerie, page: DevicePage) {
	const place = { volume: volume.number, chapter: chapter.number };
	const file = await readDevicePage(info.pathName, place, page);
	if (!file) throw new Error('The page is not on the device.');
	return file;
}
