import { getQueryParam, syncQueryParams } from '#lib/core/history/query.ts';
import { Shelf, type ShelfOptions } from './shelf.svelte.ts';
import type { ShelfFormat } from './library-filters.ts';

const FORMATS: readonly string[] = ['all', 'digital', 'paper'] satisfies ShelfFormat[];
const isFormat = (tab: string): tab is ShelfFormat => FORMATS.includes(tab);

interface TabsOptions extends Omit<ShelfOptions, 'format'> {
	/** Query parameter that contains the open tab. */
	parameter: string;
	tabs: readonly string[];
	first: string;
}

/** Tabs of a library page: formats of the series list, and others such as playlists or genres. */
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
		this.current = this.#requestedTab;
		this.shelf = new Shelf({ ...shelf, format: isFormat(this.current) ? this.current : undefined });
	}

	get showsSeries(): boolean {
		return isFormat(this.current);
	}

	get #requestedTab(): string {
		const requested = getQueryParam(this.#parameter) ?? '';
		return this.keys.includes(requested) ? requested : this.#first;
	}

	/** Called when the user navigates from the page to itself, by a menu or Back. */
	syncWithAddress(): void {
		if (this.#requestedTab !== this.current) this.show(this.#requestedTab);
	}

	show(tab: string): void {
		this.current = tab;
		syncQueryParams({ [this.#parameter]: tab });
		if (isFormat(tab)) this.shelf.show(tab);
	}
}
