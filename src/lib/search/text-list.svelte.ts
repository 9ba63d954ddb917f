import type { ApiResult } from '#lib/core/api/request.ts';
import { PagedList } from '#lib/core/lists/paged-list.svelte.ts';
import type { ListRequest, Page } from '#lib/core/records.ts';

const THROTTLE_MS = 350;

interface Options<T> {
	search: (request: ListRequest) => Promise<ApiResult<Page<T>>>;
	/** Request parameters for a search text, except those for paging. */
	requestFor: (text: string) => ListRequest;
	sortValueOf: (item: T) => string | undefined;
}

/**
 * Search results of the service for the typed text. Requests are throttled to one per 350 ms, and the
 * last one is always for the latest text.
 */
export class TextList<T extends { _id: string }> {
	readonly list: PagedList<T>;
	#latestText = '';
	#requestedText: string | undefined;
	#timer: ReturnType<typeof setTimeout> | undefined;

	constructor({ search, requestFor, sortValueOf }: Options<T>) {
		this.list = new PagedList({
			limit: 12,
			sortValueOf,
			load: (cursor) => search({ ...cursor, ...requestFor(this.#requestedText ?? '') })
		});
	}

	find(text: string): void {
		this.#latestText = text;
		if (this.#timer === undefined) this.#request();
	}

	#request(): void {
		this.#timer = undefined;
		if (this.#latestText === this.#requestedText) return;
		this.#requestedText = this.#latestText;
		void this.list.reload();
		this.#timer = setTimeout(() => this.#request(), THROTTLE_MS);
	}
}
