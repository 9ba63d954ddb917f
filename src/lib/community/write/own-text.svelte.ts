import { showGenericError } from '#lib/core/notice.ts';
import { changesIn, openDraft, type Draft } from '#lib/core/saving/drafts.svelte.ts';
import { enqueue } from '#lib/core/saving/task-queue.ts';

interface Options<Entry extends object, Saved> {
	/** Names the draft. */
	id: string;
	blank: Entry;
	/** What the service has of it; nothing when it cannot tell. */
	load: () => Promise<Entry | undefined>;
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
		const stored = await enqueue(id, load);
		if (stored) {
			this.stored = stored;
			this.draft = openDraft(id, () => this.stored);
			await this.draft.ready;
		}
		this.state = stored ? 'ready' : 'failed';
	};

	/** Another device may have changed since what the writer leaves as it is. */
	publish = (): Promise<Saved | undefined> =>
		this.draft.send(async (fields, changes) => {
			const { blank, load, save } = this.#options;
			const now = await load();
			if (!now) return void showGenericError();
			// What is gone there is written anew.
			const isGone = Object.keys(changesIn(now, blank)).length === 0;
			return save({ ...(isGone ? fields : now), ...changes });
		});
}
