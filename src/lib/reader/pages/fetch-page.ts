import { DOWNLOADED_SERIES_PATH, readLibraryFile } from '#lib/core/files.ts';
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
	return typeof source === 'string' ? download(source, options) : readFile(serie, source.name);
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

async function readFile({ info, volume, chapter }: ReaderSerie, name: string) {
	const folder = `${DOWNLOADED_SERIES_PATH}/${info.pathName}/${volume.number}/${chapter.number}`;
	const file = await readLibraryFile(`${folder}/${name.split('/').at(-1)}`);
	if (file === undefined) throw new Error('The page is not on the device.');
	if (typeof file !== 'string') return file;
	// The browser decodes such an address off the main thread.
	return (await fetch(`data:application/zip;base64,${file}`)).blob();
}
