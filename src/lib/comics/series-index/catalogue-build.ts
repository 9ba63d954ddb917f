import { CatalogueBuilder, type CatalogueData } from './catalogue-builder.ts';
import type { HashTableEntry } from './index-chunks.ts';

/**
 * Builds the search index in a worker, which processes the first chunks of series while others are still
 * being loaded.
 */
export class CatalogueBuild {
	readonly #entries: HashTableEntry[] = [];
	#worker?: Worker;
	#answer?: Promise<CatalogueData>;

	get empty(): boolean {
		return this.#entries.length === 0;
	}

	add(entry: HashTableEntry): void {
		this.#answer ??= this.#start();
		this.#entries.push(entry);
		this.#worker?.postMessage(entry);
	}

	#start(): Promise<CatalogueData> {
		const answer = new Promise<CatalogueData>((resolve, reject) => {
			const worker = new Worker(new URL('./catalogue-worker.ts', import.meta.url), {
				type: 'module'
			});
			const catalogue = {} as CatalogueData;
			worker.onmessage = ({ data }) => {
				if (data) Object.assign(catalogue, data);
				else resolve(catalogue);
			};
			worker.onerror = reject;
			this.#worker = worker;
		});
		// Avoids an unhandled rejection if the worker fails before `finish` is called.
		answer.catch(() => {});
		return answer;
	}

	async finish(): Promise<CatalogueData> {
		this.#worker?.postMessage(undefined);
		try {
			return await this.#answer!;
		} catch {
			// If the worker fails, the index is built on the main thread, which blocks the page for a moment.
			const builder = new CatalogueBuilder();
			for (const entry of this.#entries) await builder.add(entry);
			return builder.build();
		} finally {
			this.#worker?.terminate();
		}
	}
}
