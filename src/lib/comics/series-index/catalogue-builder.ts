import { buildColumns, type Columns } from './columns.ts';
import { unpack, type HashTableEntry } from './pieces.ts';
import { decodeIndexRows, ROW_LENGTH, type IndexedSerie } from './rows.ts';
import { buildTextIndex, wordsOf, type TextIndexData } from './text-index.ts';

/** The catalogue ready to be searched, mostly in plain arrays: objects take long to hand over. */
export interface CatalogueData {
	/** Where each series stands, by its path. */
	positions: Map<string, number>;
	/** The values of all series as JSON in UTF-8, like one big piece. */
	rows: Uint8Array<ArrayBuffer>;
	/** Where each series begins in `rows`, and the end of the last. */
	starts: Uint32Array;
	columns: Columns;
	text: TextIndexData;
	/** The pieces that could be read, with their hashes. */
	hashes: Record<string, string>;
}

/** Reads pieces, later ones over earlier ones, and arranges their series for searching. */
export class CatalogueBuilder {
	readonly #positions = new Map<string, number>();
	readonly #series: IndexedSerie[] = [];
	readonly #words: ReturnType<typeof wordsOf>[] = [];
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
			// It is fetched again by the next synchronisation.
			console.warn(`The piece ${cursor} of the series index is damaged.`, error);
		}
	}

	addOrUpdateSerie(serie: IndexedSerie, row: string): void {
		const position = this.#positions.get(serie.pathName) ?? this.#series.length;
		this.#positions.set(serie.pathName, position);
		this.#series[position] = serie;
		this.#words[position] = wordsOf(serie);
		this.#rows[position] = row;
	}

	build(): CatalogueData {
		const rows = new TextEncoder().encode(`[${this.#rows.join(',\n')}]`);
		// JSON has no line feeds of its own.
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
