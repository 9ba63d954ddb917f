import { getSubthreads } from '#lib/core/api/community.ts';
import { keepUp } from '#lib/core/changes.ts';
import { distinctBy } from '#lib/core/helpers.ts';
import { PagedList } from '#lib/core/paged-list.svelte.ts';
import type { Thread } from '#lib/core/records.ts';

const OLDEST_FIRST = { field: 'createdAt', direction: 'asc' } as const;
const idOf = ({ _id }: Thread) => _id;

/** The answers of one thread, oldest first, with those that are shown before their turn. */
export class Answers {
	readonly list: PagedList<Thread>;
	/** The one that somebody was led to. It stands first, until a later page has come to its place. */
	wanted = $state.raw<Thread>();
	/** The user's own new ones; they stand last until then. */
	#written = $state.raw<readonly Thread[]>([]);
	readonly #threadId: string;
	readonly #limit: number;

	constructor(threadId: string, limit: number) {
		this.#threadId = threadId;
		this.#limit = limit;
		this.list = new PagedList({
			limit,
			sortValueOf: ({ createdAt }) => createdAt,
			load: (cursor) => getSubthreads({ ...cursor, sort: OLDEST_FIRST, filter: { threadId } })
		});
	}

	// Not `$derived`: it may outlive the component that opened it.
	get items(): readonly Thread[] {
		const { items } = this.list;
		const placeOf = (answer: Thread) => items.findIndex(({ _id }) => _id === answer._id);
		const written = this.#written.filter((answer) => placeOf(answer) < 0);
		const wanted = this.wanted && placeOf(this.wanted) < this.#limit ? [this.wanted] : [];
		return distinctBy([...wanted, ...items, ...written], idOf);
	}

	/** Shows one answer before all others; false when it is gone, nothing when nobody knows. */
	async find(subthreadId: string): Promise<boolean | undefined> {
		const filter = { threadId: this.#threadId, subthreadId };
		const answer = await getSubthreads({ filter });
		if (answer.error) return undefined;
		this.wanted = answer.data.page.find(({ _id }) => _id);
		return this.wanted !== undefined;
	}

	/** Keeps them as the user's writing leaves them, until the returned function is called. */
	follow = () =>
		keepUp(this, 'post', ({ post, change }) => {
			if (post.thread !== this.#threadId) return;
			const others = this.#written.filter(({ _id }) => _id !== post._id);
			const wasWritten = others.length < this.#written.length;
			if (this.wanted?._id === post._id) this.wanted = change === 'deleted' ? undefined : post;
			if (change === 'deleted') this.list.remove(post._id);
			else this.list.replace(post);
			const stays = change === 'created' || (wasWritten && change === 'changed');
			this.#written = stays ? [...others, post] : others;
			// Whoever answers wants to see it among the others.
			if (change === 'created') void this.list.more();
		});

	clear(): void {
		this.list.clear();
		this.wanted = undefined;
		this.#written = [];
	}
}
