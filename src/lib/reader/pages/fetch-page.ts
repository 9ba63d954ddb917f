import { readDevicePage, type DevicePage } from '#lib/comics/chapters/device-chapters.ts';
import { fetchFile, type FetchOptions } from '#lib/comics/chapters/fetch-file.ts';
import type { PageSource, ReaderSerie } from '../reader.svelte.ts';

/** The bytes of a page, from the service or the device. */
export function fetchPage(serie: ReaderSerie, source: PageSource, options: FetchOptions) {
	return typeof source === 'string' ? fetchFile(source, options) : readFile(serie, source);
}

async function readFile({ info, volume, chapter }: ReaderSerie, page: DevicePage) {
	const place = { volume: volume.number, chapter: chapter.number };
	const file = await readDevicePage(info.pathName, place, page);
	if (!file) throw new Error('The page is not on the device.');
	return file;
}
