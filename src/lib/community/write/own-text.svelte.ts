import { draftOf, type Draft } from '#lib/core/saving/drafts.svelte.ts';

interface Options<Entry extends object, Saved> {
	/** Names the draft. */
	id: string;
	blank: Entry;
	/** What the service has of it; nothing when it cannot tell. */
	load: () => Promise<Entry | undefined>;
	/** Nothing for a failure, which the user has been told. */
	save: (entry: Entry) => Promise<Saved | undefined>;
}

/** `replaces` is what the service had when the draft was begun. */
type Written<Entry> = Entry & { replaces: Entry };

const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other);

/**
 * A text that a user has one of, such as the review of a series. Its form shows what the service has,
 * but for what was touched.
 */
export class OwnText<Entry extends object, Saved> {
	readonly draft: Draft<Written<Entry>>;
	/** Nothing can be filled in before the earlier text is known: it would be overwritten. */
	state = $state<'loading' | 'failed' | 'ready'>('loading');
	/** What the service has. */
	stored: Entry = $state.raw()!;
	readonly #options: Options<Entry, Saved>;

	constructor(options: Options<Entry, Saved>) {
		this.#options = options;
		this.stored = options.blank;
		this.draft = draftOf<Written<Entry>>(options.id, () => ({
			...this.stored,
			replaces: this.stored
		}));
		void this.load();
	}

	/** Closing the form would cost something that isn't on its way. */
	get changed(): boolean {
		return this.state === 'ready' && !this.draft.sending && !this.draft.empty;
	}

	load = async (): Promise<void> => {
		this.state = 'loading';
		await this.draft.arrival;
		const [stored] = await Promise.all([this.#options.load(), this.draft.ready]);
		if (stored) this.#take(stored);
		this.state = stored ? 'ready' : 'failed';
	};

	/** What was written on another device since is newer than the draft. */
	#take(stored: Entry): void {
		this.stored = stored;
		const { fields } = this.draft;
		for (const name of Object.keys(stored) as (keyof Entry)[]) {
			const isNew = !isSame(stored[name], fields.replaces[name]);
			if (isNew && !isSame(stored[name], this.#options.blank[name]))
				(fields as Entry)[name] = stored[name];
		}
		fields.replaces = stored;
	}

	publish = (): Promise<Saved | undefined> => this.draft.send(this.#options.save);
}
