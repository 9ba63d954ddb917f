import { showGenericError } from '#lib/core/notice.ts';
import { changedFields, openDraft, type Draft } from '#lib/core/saving/drafts.svelte.ts';
import { enqueue } from '#lib/core/saving/task-queue.ts';

interface Options<Entry extends object, Saved> {
	/** ID of the draft. */
	id: string;
	blank: Entry;
	/** Loads the saved text. Returns undefined if the request fails. */
	load: () => Promise<Entry | undefined>;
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
		const stored = await enqueue(id, load);
		if (stored) {
			this.stored = stored;
			this.draft = openDraft(id, () => this.stored);
			await this.draft.ready;
		}
		this.state = stored ? 'ready' : 'failed';
	};

	/** Merges the changed fields into the current text, which may have been edited on another device. */
	publish = (): Promise<Saved | undefined> =>
		this.draft.send(async (fields, changes) => {
			const { blank, load, save } = this.#options;
			const now = await load();
			if (!now) return void showGenericError();
			// If the text was deleted on another device, all fields are sent.
			const isGone = Object.keys(changedFields(now, blank)).length === 0;
			return save({ ...(isGone ? fields : now), ...changes });
		});
}
