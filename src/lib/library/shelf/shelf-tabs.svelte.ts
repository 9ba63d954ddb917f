import { getQueryParam, syncQueryParams } from '#lib/core/history/query.ts';
import { Shelf, type ShelfOptions } from './shelf.svelte.ts';
import type { ShelfFormat } from './library-filters.ts';

const FORMATS: readonly string[] = ['all', 'digital', 'paper'] satisfies ShelfFormat[];
const isFormat = (tab: string): tab is ShelfFormat => FORMATS.includes(tab);

interface TabsOptions extends Omit<ShelfOptions, 'format'> {
	/** The name under which the address holds the open tab. */
	parameter: string;
	tabs: readonly string[];
	first: string;
}

/** A shelf whose formats are tabs, beside others that show something else. */
export class ShelfTabs {
	readonly keys: readonly string[];
	readonly shelf: Shelf;
	current = $state('');
	readonly #parameter: string;
	readonly #first: string;

	constructor({ parameter, tabs, first, ...shelf }: TabsOptions) {
		this.keys = tabs;
		this.#parameter = parameter;
		this.#first = first;
		this.current = this.#asked;
		this.shelf = new Shelf({ ...shelf, format: isFormat(this.current) ? this.current : undefined });
	}

	get showsSeries(): boolean {
		return isFormat(this.current);
	}

	/** The tab that the address leads to. */
	get #asked(): string {
		const asked = getQueryParam(this.#parameter) ?? '';
		return this.keys.includes(asked) ? asked : this.#first;
	}

	/** For whoever has come from the page to itself, as by a menu or by Back. */
	follow(): void {
		if (this.#asked !== this.current) this.show(this.#asked);
	}

	show(tab: string): void {
		this.current = tab;
		syncQueryParams({ [this.#parameter]: tab });
		if (isFormat(tab)) this.shelf.show(tab);
	}
}
