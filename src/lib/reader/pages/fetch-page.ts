import { readDevicePage, type DevicePage } from '#lib/comics/chapters/device-chapters.ts';
import { randomInt } from '#lib/core/helpers.ts';
import type { PageSource, ReaderSerie } from '../reader.svelte.ts';

interface Options {
	signal: AbortSignal;
	onProgress: (percentage: number) => void;
	/** Past every cache. */
	reload?: boolean;
}

/** The bytes of a page, from the service or the device. */
export function fetchPage(serie: ReaderSerie, source: PageSource, options: Options) {
	return typeof source === 'string' ? download(source, options) : readFile(serie, source);
}

async function download(address: string, { signal, onProgress, reload }: Options) {
	const url = new URL(address, location.href);
	if (reload) url.searchParams.set('reload', String(randomInt(0, 98)));
	const response = await fetch(url, { signal });
	if (!response.ok || !response.body) throw new Error(`The page answered ${response.status}.`);

	const total = Number(response.headers.get('content-length'));
	let loaded = 0;
	const counter = new TransformStream<Uint8Array, Uint8Array>({
		transform(chunk, controller) {
			loaded += chunk.length;
			onProgress(total > 0 ? Math.floor((loaded / total) * 100) : 0);
			controller.enqueue(chunk);
		}
	});
	return new Response(response.body.pipeThrough(counter)).blob();
}

async function readFile({ info, volume, chapter }: ReaderSerie, page: DevicePage) {
	const place = { volume: volume.number, chapter: chapter.number };
	const file = await readDevicePage(info.pathName, place, page);
	if (!file) throw new Error('The page is not on the device.');
	return file;
}
