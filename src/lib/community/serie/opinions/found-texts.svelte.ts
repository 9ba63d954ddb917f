import { plainText } from '#lib/comics/talk/post-html.ts';
import type { GrowingList } from '#lib/core/paged-list.svelte.ts';
import type { Writer } from '#lib/core/records.ts';

interface Written {
	/** HTML. */
	text?: string;
	user?: Writer;
}

/** Those entries of a list that hold what is searched for, in their text or their writer's name. */
export class FoundTexts<T extends Written> implements GrowingList<T> {
	search = $state('');
	readonly #list: GrowingList<T>;
	readonly #found = $derived.by(() => {
		const wanted = this.search.trim().toLowerCase();
		if (!wanted) return this.#list.items;
		return this.#list.items.filter(({ text = '', user }) =>
			`${plainText(text)} ${user?.username ?? ''}`.toLowerCase().includes(wanted)
		);
	});

	constructor(list: GrowingList<T>) {
		this.#list = list;
	}

	get items(): readonly T[] {
		return this.#found;
	}
	get totalItems(): number {
		return this.#list.totalItems;
	}
	get loading(): boolean {
		return this.#list.loading;
	}
	get error(): boolean {
		return this.#list.error;
	}
	get ready(): boolean {
		return this.#list.ready;
	}
	get complete(): boolean {
		return this.#list.complete;
	}
	get outdated(): boolean | undefined {
		return this.#list.outdated;
	}
	/** What was not found so far may still come with a later page. */
	get empty(): boolean {
		return this.complete && this.items.length === 0;
	}

	more = () => this.#list.more();
}
