import { readDevicePage } from '#lib/comics/chapters/device-chapters.ts';
import { fetchFile, type FetchOptions } from '#lib/comics/chapters/fetch-file.ts';
import { isPageFile } from '#lib/comics/chapters/page-file.ts';
import { Prefetch } from '#lib/core/lists/prefetch.ts';
import type { PageSource } from '../types.ts';

const answers = new Prefetch<Response>();
const files = new Prefetch<Blob | undefined>();

/** Requests the first page before the reader's code is loaded. */
export function prefetchPage(source: PageSource): void {
	if (typeof source === 'string') void answers.ask(source, (signal) => fetch(source, { signal }));
	else void files.ask(source.path, () => readDevicePage(source.path));
}

/** Returns a page file from the service or the device. */
export async function fetchPage(source: PageSource, options: FetchOptions): Promise<Blob> {
	if (typeof source === 'string') {
		return fetchFile(source, { ...options, asked: answers.take(source) });
	}
	const file = await (files.take(source.path) ?? readDevicePage(source.path));
	// Older versions of the app skipped pages that failed to load, or stored error messages in their place.
	return file && (await isPageFile(file)) ? file : fetchFile(source.link, options);
}
