/**
 * Unsent form input. It is stored on the device while the user types, and restored after a reload, a
 * failed request or a sign-in, until it is sent or discarded.
 */
import { SvelteMap } from 'svelte/reactivity';
import type { ApiResult } from '../api/request.ts';
import { runFormAction } from './actions.svelte.ts';
import { enqueue } from './task-queue.ts';
import { newDraftId, StoredDrafts } from './stored-drafts.svelte.ts';

const isSame = (one: unknown, other: unknown) =>
	one === other || JSON.stringify(one) === JSON.stringify(other);

/** Normalises a value for comparison, because the service may change HTML and whitespace. */
const normalize = (value: unknown) =>
	JSON.stringify(value, (name, part: unknown) => {
		if (name === 'html') return undefined;
		return typeof part === 'string' ? part.replace(/\s+/g, '') : part;
	});

/** Whether the value is the content of an empty rich-text editor. */
const isEmptyText = (value: unknown) => normalize(value) === '{"text":""}';

export function changedFields<T extends object>(now: T, before: T): Partial<T> {
	const fields = Object.entries(now) as [keyof T, T[keyof T]][];
	const changed = fields.filter(([name, value]) => !isSame(value, before[name]));
	return Object.fromEntries(changed) as Partial<T>;
}

/** Sends the form. Receives all fields and only the changed ones. Returns undefined on failure. */
type Deliver<T, Answer> = (fields: T, changes: Partial<T>) => Promise<Answer | undefined>;

/** Content of a form: a saved record or the defaults of a new one, with unsent changes on top. */
export class Draft<T extends object> {
	/** Bind inputs to these fields. Nested changes aren't tracked, so assign objects as a whole. */
	readonly fields: T;
	readonly #formId: string;
	readonly #stored: StoredDrafts;
	#start: () => T = $state.raw()!;
	/**
	 * ID of the draft that the form displays. Other drafts are being sent, or are restored when the form is
	 * empty.
	 */
	#draftId = $state(newDraftId());
	/** Drafts that are being sent, as they were when the request started. */
	readonly #sent = new SvelteMap<string, T>();
	/** Draft whose response was lost. The service may have saved it. */
	#unanswered?: T;
	/** Selected files that are still being read. Each promise resolves to whether the file was added. */
	#coming = $state.raw<readonly Promise<boolean>[]>([]);

	constructor(formId: string, start: () => T, forgetsGuests: boolean) {
		this.#formId = formId;
		this.#start = start;
		const names = Object.keys(start()) as (keyof T & string)[];
		this.#stored = new StoredDrafts(formId, names, () => this.open(this.#start), forgetsGuests);
		const field = (name: keyof T & string): PropertyDescriptor => ({
			enumerable: true,
			get: () => (this.#stored.entry(this.#draftId, name) ?? { value: this.#start()[name] }).value,
			set: (value: unknown) => this.#write(name, value)
		});
		this.fields = Object.defineProperties(
			{} as T,
			Object.fromEntries(names.map((name) => [name, field(name)]))
		);
	}

	/** Resolves when drafts of earlier visits are loaded. */
	get ready(): Promise<unknown> {
		return this.#stored.ready;
	}

	/** Whether the form contains no changes. */
	get empty(): boolean {
		return !this.reading && Object.keys(changedFields(this.fields, this.#start())).length === 0;
	}

	get sending(): boolean {
		return this.#sent.has(this.#draftId);
	}

	/** True while a selected file, such as a large photo, is being read. */
	get reading(): boolean {
		return this.#coming.length > 0;
	}

	/**
	 * Must be called when the form is opened. Discards drafts of fields that were changed on another
	 * device, except new formatted text, which may have taken long to write.
	 */
	open(start: () => T): void {
		this.#start = start;
		const now = start();
		this.#stored.retain((_, name, { value, over, sent }) => {
			const current = normalize(now[name as keyof T]);
			if ([over, sent].map(normalize).includes(current)) return true;
			return isEmptyText(over) && normalize(value) !== current;
		});
		this.#restoreFailed();
	}

	/** Starts a new draft while the previous one is being sent. */
	begin(): void {
		if (this.sending && !this.reading) this.#draftId = newDraftId();
	}

	/** Discards the draft. */
	discard(): void {
		this.#coming = [];
		this.#sent.delete(this.#draftId);
		this.#delete(this.#draftId);
		this.#draftId = newDraftId();
	}

	/**
	 * Adds a value that has to be read first, such as a photo. The form isn't sent before that. `take`
	 * stores the value in its field and returns whether that was possible. It isn't called if the draft was
	 * discarded.
	 */
	receive<Value>(value: Promise<Value>, take: (value: Value) => boolean): void {
		const arrival: Promise<boolean> = value
			.then((value) => this.#coming.includes(arrival) && this.#add(() => take(value)))
			.catch(() => false)
			.finally(() => (this.#coming = this.#coming.filter((one) => one !== arrival)));
		this.#coming = [...this.#coming, arrival];
	}

	/** Adds the value to the form, and to the form's request if that is waiting for the value. */
	#add(take: () => boolean): boolean {
		const before = { ...this.fields };
		const isIn = take();
		const sent = this.#sent.get(this.#draftId);
		if (sent) Object.assign(sent, changedFields(this.fields, before));
		return isIn;
	}

	/**
	 * Sends the form with `deliver`, after pending requests of the same form. If `deliver` returns a value,
	 * the draft is deleted, except for changes made in the meantime: `restOf` returns those that belong to
	 * the next draft.
	 */
	async send<Answer>(
		deliver: Deliver<T, Answer>,
		restOf = (sent: T, now: T): Partial<T> => changedFields(now, sent)
	): Promise<Answer | undefined> {
		if (this.sending) return undefined;
		const [draftId, start, atTap] = [this.#draftId, this.#start(), { ...this.fields }];
		this.#sent.set(draftId, atTap);
		let answer: Answer | undefined;
		try {
			const areIn = await Promise.all(this.#coming);
			// Cancels sending if a file couldn't be read or the draft was discarded. The user has seen an error
			// message.
			if (areIn.includes(false) || !this.#sent.has(draftId)) return undefined;
			// Copies the fields, because files added from now on belong to the next draft.
			const sent = { ...atTap };
			this.#unanswered = sent;
			answer = await enqueue(this.#formId, () => deliver(sent, changedFields(sent, start)));
			if (answer) {
				const rest = draftId === this.#draftId ? restOf(sent, { ...this.fields }) : {};
				this.#delete(draftId);
				Object.assign(this.fields, rest);
				this.#unanswered = undefined;
			}
			return answer;
		} finally {
			this.#sent.delete(draftId);
			if (!answer) this.#restoreFailed();
		}
	}

	/**
	 * Like `send`, for changes to an existing record: loads its current version and changes only the edited
	 * fields, because another device may have changed others. Saves nothing if loading fails.
	 */
	sendChanges<Answer>(
		load: (fields: T) => Promise<ApiResult<T>>,
		save: (fields: T) => Promise<Answer | undefined>
	): Promise<Answer | undefined> {
		return this.send(async (fields, changes) => {
			const current = await runFormAction({ save: () => load(fields) });
			return current && save({ ...current.data, ...changes });
		});
	}

	#write(name: keyof T & string, value: unknown): void {
		const over = this.#start()[name];
		const sent = this.#unanswered?.[name] ?? this.#stored.entry(this.#draftId, name)?.sent;
		this.#stored.write(
			this.#draftId,
			name,
			isSame(value, over) ? undefined : { value, over, sent }
		);
	}

	#delete(draftId: string): void {
		this.#stored.retain((id) => id !== draftId);
	}

	/** Restores the latest failed draft, if the form is empty. */
	#restoreFailed(): void {
		if (this.sending || !this.empty) return;
		const waiting = this.#stored.ids.filter((draftId) => !this.#sent.has(draftId));
		this.#draftId = waiting.at(-1) ?? this.#draftId;
	}
}

const drafts: Record<string, Draft<object> | undefined> = {};

/**
 * Returns the draft of a form and prepares it for display: `openDraft('review luna', …)`. `start` returns
 * the defaults or the current record. The same draft is returned while it is being sent. With
 * `forgetsGuests`, a guest's input is only stored on the device after they have signed in.
 */
export function openDraft<T extends object>(
	formId: string,
	start: T | (() => T),
	forgetsGuests = false
): Draft<T> {
	const now = start instanceof Function ? start : () => start;
	const draft = (drafts[formId] ??= new Draft<object>(formId, now, forgetsGuests)) as Draft<T>;
	draft.open(now);
	return draft;
}

/**
 * Like `openDraft`, for forms that create several records: while the previous draft is being sent, a new
 * one is started.
 */
export function nextDraft<T extends object>(
	formId: string,
	start: T | (() => T),
	forgetsGuests?: boolean
): Draft<T> {
	drafts[formId]?.begin();
	return openDraft(formId, start, forgetsGuests);
}
