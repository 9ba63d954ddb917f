import { untrack } from 'svelte';
import { get } from 'svelte/store';
import { searchSeriesAdvanced } from '#lib/core/api/catalogue.ts';
import { READ_LIMIT_MS } from '#lib/core/api/request.ts';
import { distinctBy } from '#lib/core/helpers.ts';
import { PagedList, type GrowingList } from '#lib/core/lists/paged-list.svelte.ts';
import { afterPaint } from '#lib/core/after-paint.ts';
import type { Serie, Sort } from '#lib/core/records.ts';
import { seriesSearchReady } from '#lib/core/stores.ts';
import type { FoundSeries } from './catalogue.ts';
import { FORMAT_FILTERS, NAME_FILTERS, SWITCH_FILTERS } from './filters.ts';
import { indexReady, seriesIndex, whenIndexReady, type SearchCriteria } from './series-index.ts';

/** Criteria that the service also supports, with their names in its API. */
const SERVICE_FILTERS: Partial<Record<string, string>> = Object.fromEntries([
	['selectedPathName', 'pathNames'],
	['selectedStatus', 'status'],
	...Object.values(NAME_FILTERS)
		.filter(({ offered }) => offered !== 'hidden')
		.map(({ criterion, service }) => [criterion, service]),
	...Object.entries(FORMAT_FILTERS).map(([format, criterion]) => [criterion, format]),
	...Object.entries(SWITCH_FILTERS).map(([criterion, { service }]) => [criterion, service])
]);

/** Number of covers on a phone's screen: three rows of three. */
export const SCREENFUL = 9;

/** Time in ms to wait for the local index before the service is asked. */
const PATIENCE_MS = 1500;

/** Paginated search results of one screen. Uses the service until the local index is available. */
export class SeriesResults implements GrowingList<Serie> {
	readonly #limit: number;
	readonly #first: number;
	#latest = 0;
	#found = $state.raw<FoundSeries>();
	#shown = $state(0);
	#service = $state.raw<PagedList<Serie>>();
	#waiting = $state(false);
	/** Results of the previous search that remain visible below the first new ones until the next frame. */
	#below = $state.raw<readonly Serie[]>();

	/**
	 * `first` is the number of results that are updated immediately while typing; the others follow in the
	 * next frame.
	 */
	constructor(limit = seriesIndex.pageLimit, first = Infinity) {
		this.#limit = limit;
		this.#first = first;
	}

	// Getters instead of `$derived`, because the index may become available after the component was
	// destroyed.
	get items(): readonly Serie[] {
		if (this.#service) return this.#service.items;
		if (!this.#found) return [];
		if (!this.#below) return this.#found.slice(0, this.#shown);
		const shown = [...this.#found.slice(0, this.#first), ...this.#below];
		return distinctBy(shown, ({ pathName }) => pathName);
	}

	get totalItems(): number {
		return this.#service?.totalItems ?? this.#found?.length ?? 0;
	}

	get loading(): boolean {
		return this.#waiting || (this.#service?.loading ?? false);
	}

	get outdated(): boolean {
		return (this.#waiting && this.ready) || (this.#service?.outdated ?? false);
	}

	/** True if there is no local index and the service doesn't respond. */
	get error(): boolean {
		return !this.#waiting && (this.#service?.error ?? false);
	}

	/** True once the first page is loaded. */
	get ready(): boolean {
		return this.#service?.ready ?? this.#found !== undefined;
	}

	get empty(): boolean {
		return this.ready && this.items.length === 0;
	}

	get complete(): boolean {
		return this.ready && this.items.length >= this.totalItems;
	}

	/** Starts a new search. Current results remain until the new ones are available. */
	search(query = '', criteria: SearchCriteria = {}): void {
		const request = ++this.#latest;
		if (get(seriesSearchReady)) void this.#show(query, criteria);
		else void this.#wait(request, query, criteria);
	}

	async more(): Promise<void> {
		if (this.#service) await this.#service.more();
		else if (!this.#below) this.#shown = Math.min(this.#shown + this.#limit, this.totalItems);
	}

	/** Removes all results and ignores responses of pending requests. */
	clear(): void {
		this.#latest++;
		this.#found = this.#service = this.#below = undefined;
		this.#waiting = false;
	}

	async #show(query: string, criteria: SearchCriteria, count = this.#limit): Promise<void> {
		const request = this.#latest;
		const found = seriesIndex.find(query, criteria);
		const shown = Math.min(count, found.length);
		// `untrack` keeps effects that call `search` from running again for each page.
		const before = untrack(() => this.items);
		const below = shown > this.#first ? before.slice(this.#first, shown) : undefined;
		this.#below = below;
		this.#found = found;
		this.#shown = shown;
		this.#service = undefined;
		this.#waiting = false;
		if (!below) return;
		await afterPaint();
		if (request === this.#latest) this.#below = undefined;
	}

	async #wait(request: number, query: string, criteria: SearchCriteria): Promise<void> {
		this.#waiting = true;
		if (!(await whenIndexReady(PATIENCE_MS)) && request === this.#latest) {
			this.#service = askService(query, criteria, this.#limit);
			this.#waiting = false;
			void this.#service.reload();
		}
		await indexReady;
		if (request !== this.#latest) return;
		void this.#show(query, criteria, Math.max(this.#limit, this.items.length));
	}
}

function askService(title: string, { sort, within, ...criteria }: SearchCriteria, limit: number) {
	const wanted = Object.entries(criteria).filter(([, value]) => value);
	const asked = Object.fromEntries(wanted);
	const known =
		wanted.every(([key]) => key in SERVICE_FILTERS) &&
		// The service accepts only one value per filter, so `within` must not require a different one.
		Object.entries(within ?? {}).every(
			([key, value]) => !value || String(asked[key]) === String(value)
		);
	const names = wanted.map(([key, value]) => [SERVICE_FILTERS[key], value]);
	const filter = { ...Object.fromEntries(names), ...(title && { title }) };
	return new PagedList<Serie>({
		limit,
		sortValueOf: (serie) => {
			if (sort?.field === 'startDate') return serie.lastUpdate;
			return sort && sort.field !== 'title' ? serie[sort.field as 'popularity'] : serie.title.it;
		},
		load: async (cursor) => {
			if (known) return searchSeriesAdvanced({ ...cursor, sort: sort as Sort, filter });
			// The service would ignore filters that it doesn't support, so only the local index can find series.
			await whenIndexReady(READ_LIMIT_MS);
			return { error: true, data: '', statusCode: 0 };
		}
	});
}
