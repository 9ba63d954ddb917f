import { draftOf, type Draft } from '#lib/core/drafts.svelte.ts';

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
 * A text that a user has one of, such as the review of a series. A form starts with what the service
 * has, unless a later text waits on the device.
 */
export class OwnText<Entry extends object, Saved> {
	readonly draft: Draft<Entry>;
	/** Nothing can be filled in before the earlier text is known: it would be overwritten. */
	state = $state<'loading' | 'failed' | 'ready'>('loading');
	publishing = $state(false);
	/** What the service has. */
	stored: Entry = $state.raw()!;
	readonly #options: Options<Entry, Saved>;
	#left = false;

	constructor(options: Options<Entry, Saved>) {
		this.#options = options;
		this.stored = options.blank;
		this.draft = draftOf(options.id, options.blank);
		void this.load();
	}

	get changed(): boolean {
		return (
			this.state === 'ready' && JSON.stringify(this.draft.fields) !== JSON.stringify(this.stored)
		);
	}

	load = async (): Promise<void> => {
		this.state = 'loading';
		const [stored] = await Promise.all([this.#options.load(), this.draft.ready]);
		if (stored) {
			this.stored = stored;
			if (this.draft.empty && !this.#left)
				Object.assign(this.draft.fields, structuredClone(stored));
		}
		this.state = stored ? 'ready' : 'failed';
	};

	async publish(): Promise<Saved | undefined> {
		this.publishing = true;
		const saved = await this.#options.save($state.snapshot(this.draft.fields) as Entry);
		this.publishing = false;
		if (saved) this.discard();
		return saved;
	}

	/** Nobody needs what was written any more. */
	discard(): void {
		this.stored = this.#options.blank;
		this.draft.forget();
	}

	/** The form goes: only a changed text is worth keeping. */
	leave = (): void => {
		this.#left = true;
		if (this.state === 'ready' && !this.changed) this.draft.forget();
	};
}
