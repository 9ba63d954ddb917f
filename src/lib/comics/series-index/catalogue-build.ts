import { CatalogueBuilder, type CatalogueData } from './catalogue-builder.ts';
import type { HashTableEntry } from './pieces.ts';

/** Builds a catalogue in a worker, which reads the first pieces while the last are on their way. */
export class CatalogueBuild {
	readonly #pieces: HashTableEntry[] = [];
	#worker?: Worker;
	#answer?: Promise<CatalogueData>;

	get empty(): boolean {
		return this.#pieces.length === 0;
	}

	add(piece: HashTableEntry): void {
		this.#answer ??= this.#start();
		this.#pieces.push(piece);
		this.#worker?.postMessage(piece);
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
		// It may fail long before anybody waits for it.
		answer.catch(() => {});
		return answer;
	}

	async finish(): Promise<CatalogueData> {
		this.#worker?.postMessage(undefined);
		try {
			return await this.#answer!;
		} catch {
			// Better a page that is held for a moment than no index.
			const builder = new CatalogueBuilder();
			for (const piece of this.#pieces) await builder.add(piece);
			return builder.build();
		} finally {
			this.#worker?.terminate();
		}
	}
}
