import type { ApiResult } from '#lib/core/api/request.ts';
import { PagedList } from '#lib/core/lists/paged-list.svelte.ts';
import type { ListRequest, Page } from '#lib/core/records.ts';

const GATE_MS = 350;

interface Options<T> {
	search: (request: ListRequest) => Promise<ApiResult<Page<T>>>;
	/** What the service is asked for besides the cursor. */
	requestFor: (text: string) => ListRequest;
	sortValueOf: (item: T) => string | undefined;
}

/**
 * What the service finds for the text that is typed. It is asked at once, then at most every 350 ms,
 * and always for the last text.
 */
export class TextList<T extends { _id: string }> {
	readonly list: PagedList<T>;
	#wanted = '';
	#asked: string | undefined;
	#gate: ReturnType<typeof setTimeout> | undefined;

	constructor({ search, requestFor, sortValueOf }: Options<T>) {
		this.list = new PagedList({
			limit: 12,
			sortValueOf,
			load: (cursor) => search({ ...cursor, ...requestFor(this.#asked ?? '') })
		});
	}

	find(text: string): void {
		this.#wanted = text;
		if (this.#gate === undefined) this.#ask();
	}

	#ask(): void {
		this.#gate = undefined;
		if (this.#wanted === this.#asked) return;
		this.#asked = this.#wanted;
		void this.list.reload();
		this.#gate = setTimeout(() => this.#ask(), GATE_MS);
	}
}
