import { convert } from '#lib/core/api/answers.ts';
import type { ApiResult } from '#lib/core/api/request.ts';
import { changesIn, draftOf, type Draft } from '#lib/core/saving/drafts.svelte.ts';
import { inTurn } from '#lib/core/saving/turns.ts';

interface Options<Entry extends object, Saved> {
	/** Names the draft. */
	id: string;
	blank: Entry;
	/** What the service has of it. */
	load: () => Promise<ApiResult<Entry>>;
	/** Nothing for a failure, which the user has been told. */
	save: (entry: Entry) => Promise<Saved | undefined>;
}

/**
 * A text that a user has one of, such as the review of a series. Its form shows what the service has,
 * but for what was touched.
 */
export class OwnText<Entry extends object, Saved> {
	/** Nothing can be filled in before the earlier text is known: it would be overwritten. */
	state = $state<'loading' | 'failed' | 'ready'>('loading');
	/** What the service has. */
	stored: Entry = $state.raw()!;
	/** There as soon as the text is ready. */
	draft!: Draft<Entry>;
	readonly #options: Options<Entry, Saved>;

	constructor(options: Options<Entry, Saved>) {
		this.#options = options;
		this.stored = options.blank;
		void this.load();
	}

	/** Closing the form would cost something that isn't on its way. */
	get changed(): boolean {
		return this.state === 'ready' && !this.draft.sending && !this.draft.empty;
	}

	/** The form waits for the answer to what it holds. */
	get sending(): boolean {
		return this.state === 'ready' && this.draft.sending;
	}

	load = async (): Promise<void> => {
		this.state = 'loading';
		const { id, load } = this.#options;
		// Only then does the service have what is on its way.
		const answer = await inTurn(id, load);
		if (!answer.error) {
			this.stored = answer.data;
			this.draft = draftOf(id, () => this.stored);
			await this.draft.ready;
		}
		this.state = answer.error ? 'failed' : 'ready';
	};

	publish = (): Promise<Saved | undefined> => {
		const { blank, load, save } = this.#options;
		const isBlank = (entry: Entry) => Object.keys(changesIn(entry, blank)).length === 0;
		// A text that another device has deleted is written anew.
		return this.draft.sendChanges(
			(fields) => convert(load(), (stored) => (isBlank(stored) ? fields : stored)),
			save
		);
	};
}
