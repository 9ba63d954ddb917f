/**
 * Web worker that builds the search index. It receives the chunks as messages and returns the index after
 * an empty message.
 */
import { CatalogueBuilder } from './catalogue-builder.ts';
import type { HashTableEntry } from './index-chunks.ts';

const builder = new CatalogueBuilder();
let work = Promise.resolve();

addEventListener('message', ({ data }: MessageEvent<HashTableEntry | undefined>) => {
	const next = async () => {
		if (data) return builder.add(data);
		// Sends the parts separately, because receiving one large message would block the page.
		for (const [name, part] of Object.entries(builder.build())) {
			const transfer = part instanceof Uint8Array ? [part.buffer] : [];
			postMessage({ [name]: part }, { transfer });
		}
		postMessage(undefined);
	};
	// Unhandled rejections in a worker don't trigger an error event on the page, so they are reported
	// explicitly.
	work = work.then(next).catch(reportError);
});
