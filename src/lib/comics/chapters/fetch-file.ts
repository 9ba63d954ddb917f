import { randomInt } from '#lib/core/helpers.ts';

export interface FetchOptions {
	signal: AbortSignal;
	/** Called whenever data arrives, with the progress in percent, or 0 if the size is unknown. */
	onProgress: (percentage: number) => void;
	/** Bypasses the browser's HTTP cache. */
	reload?: boolean;
	/** Response of a request that was already sent. */
	asked?: Promise<Response>;
}

/** Downloads a file, such as a page of a chapter, and reports the progress. */
export async function fetchFile(
	address: string,
	{ signal, onProgress, reload, asked }: FetchOptions
): Promise<Blob> {
	const url = new URL(address, location.href);
	if (reload) url.searchParams.set('reload', String(randomInt(0, 98)));
	const response = await (asked ?? fetch(url, { signal }));
	if (!response.ok || !response.body) throw new Error(`The file answered ${response.status}.`);

	const total = Number(response.headers.get('content-length'));
	let loaded = 0;
	const counter = new TransformStream<Uint8Array, Uint8Array>({
		transform(chunk, controller) {
			loaded += chunk.length;
			onProgress(total > 0 ? Math.floor((loaded / total) * 100) : 0);
			controller.enqueue(chunk);
		}
	});
	return new Response(response.body.pipeThrough(counter, { signal })).blob();
}
