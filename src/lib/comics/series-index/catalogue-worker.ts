/** Builds a catalogue from the pieces that it is sent. An empty message ends them, and the answer. */
import { CatalogueBuilder } from './catalogue-builder.ts';
import type { HashTableEntry } from './pieces.ts';

const builder = new CatalogueBuilder();
let work = Promise.resolve();

addEventListener('message', ({ data }: MessageEvent<HashTableEntry | undefined>) => {
	const next = async () => {
		if (data) return builder.add(data);
		// Part by part, since the page is held while it receives one.
		for (const [name, part] of Object.entries(builder.build())) {
			const transfer = part instanceof Uint8Array ? [part.buffer] : [];
			postMessage({ [name]: part }, { transfer });
		}
		postMessage(undefined);
	};
	// The page hears of errors, but not of rejections.
	work = work.then(next).catch(reportError);
});
