import { buildColumns, type Columns } from './columns.ts';
import { unpack, type HashTableEntry } from './index-chunks.ts';
import { decodeIndexRows, ROW_LENGTH, type IndexedSerie } from './rows.ts';
import { buildTextIndex, indexedWordsOf, type TextIndexData } from './text-index.ts';

/** Search index as sent from the worker. Typed arrays are used because objects are slow to transfer. */
export interface CatalogueData {
	/** Position of each series by path name. */
	positions: Map<string, number>;
	/** Records of all series as one JSON array, encoded in UTF-8. */
	rows: Uint8Array<ArrayBuffer>;
	/** Byte offset of each series in `rows`, followed by the end of the last one. */
	starts: Uint32Array;
	columns: Columns;
	text: TextIndexData;
	/** Hashes of the undamaged chunks by cursor. */
	hashes: Record<string, string>;
}

/**
 * Builds the search index from chunks of series. If several chunks contain the same series, the last one
 * counts.
 */
export class CatalogueBuilder {
	readonly #positions = new Map<string, number>();
	readonly #series: IndexedSerie[] = [];
	readonly #words: ReturnType<typeof indexedWordsOf>[] = [];
	readonly #rows: string[] = [];
	readonly #hashes: Record<string, string> = {};

	async add({ cursor, hash, chunk }: HashTableEntry): Promise<void> {
		try {
			const values: unknown[] = JSON.parse(typeof chunk === 'string' ? chunk : await unpack(chunk));
			decodeIndexRows(values).forEach((serie, n) => {
				const row = values.slice(n * ROW_LENGTH, (n + 1) * ROW_LENGTH);
				this.addOrUpdateSerie(serie, JSON.stringify(row).slice(1, -1));
			});
			if (hash) this.#hashes[cursor] = hash;
		} catch (error) {
			// The next synchronisation downloads the damaged chunk again.
			console.warn(`The chunk ${cursor} of the series index is damaged.`, error);
		}
	}

	addOrUpdateSerie(serie: IndexedSerie, row: string): void {
		const position = this.#positions.get(serie.pathName) ?? this.#series.length;
		this.#positions.set(serie.pathName, position);
		this.#series[position] = serie;
		this.#words[position] = indexedWordsOf(serie);
		this.#rows[position] = row;
	}

	build(): CatalogueData {
		const rows = new TextEncoder().encode(`[${this.#rows.join(',\n')}]`);
		// Finds the rows by the line feeds between them. `JSON.stringify` never produces line feeds within a
		// row.
		const starts = new Uint32Array(this.#rows.length + 1);
		starts[0] = 1;
		for (let n = 1; n < this.#rows.length; n++) starts[n] = rows.indexOf(10, starts[n - 1]) + 1;
		starts[this.#rows.length] = rows.length + 1;
		return {
			positions: this.#positions,
			rows,
			starts,
			columns: buildColumns(this.#series),
			text: buildTextIndex(this.#series, this.#words),
			hashes: this.#hashes
		};
	}
}
