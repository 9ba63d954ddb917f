import { convert } from '#lib/core/api/responses.ts';
import type { ApiResult } from '#lib/core/api/request.ts';
import { changedFields, openDraft, type Draft } from '#lib/core/saving/drafts.svelte.ts';
import { enqueue } from '#lib/core/saving/task-queue.ts';

interface Options<Entry extends object, Saved> {
	/** ID of the draft. */
	id: string;
	blank: Entry;
	load: () => Promise<ApiResult<Entry>>;
	/** Returns undefined on failure, after showing an error message. */
	save: (entry: Entry) => Promise<Saved | undefined>;
}

/**
 * Text of which a user has at most one, such as the review of a series. Its form displays the saved text
 * with the draft's changes.
 */
export class OwnText<Entry extends object, Saved> {
	/** The form is disabled while loading, because the user could otherwise overwrite an existing text. */
	state = $state<'loading' | 'failed' | 'ready'>('loading');
	/** Text as saved by the service. */
	stored: Entry = $state.raw()!;
	/** Available when `state` is "ready". */
	draft!: Draft<Entry>;
	readonly #options: Options<Entry, Saved>;

	constructor(options: Options<Entry, Saved>) {
		this.#options = options;
		this.stored = options.blank;
		void this.load();
	}

	/** Whether closing the form would discard changes that aren't being sent. */
	get changed(): boolean {
		return this.state === 'ready' && !this.draft.sending && !this.draft.empty;
	}

	/** True while the form's content is being sent. */
	get sending(): boolean {
		return this.state === 'ready' && this.draft.sending;
	}

	load = async (): Promise<void> => {
		this.state = 'loading';
		const { id, load } = this.#options;
		// Queued after pending saves, whose changes the response must contain.
		const answer = await enqueue(id, load);
		if (!answer.error) {
			this.stored = answer.data;
			this.draft = openDraft(id, () => this.stored);
			await this.draft.ready;
		}
		this.state = answer.error ? 'failed' : 'ready';
	};

	publish = (): Promise<Saved | undefined> => {
		const { blank, load, save } = this.#options;
		const isBlank = (entry: Entry) => Object.keys(changedFields(entry, blank)).length === 0;
		// If another device has deleted the text, all fields are sent again.
		return this.draft.sendChanges(
			(fields) => convert(load(), (stored) => (isBlank(stored) ? fields : stored)),
			save
		);
	};
}
