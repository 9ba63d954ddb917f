/**
 * What the user is writing. It is kept on the device as it is typed, and is there again after a
 * closing by mistake, a reload, a failed call or a sign-in, until it is sent or thrown away.
 */
import { SvelteMap } from 'svelte/reactivity';
import type { ApiResult } from '../api/request.ts';
import { attempt } from './act.svelte.ts';
import { inTurn } from './turns.ts';
import { newText, Texts } from './written-texts.svelte.ts';

const isSame = (one: unknown, other: unknown) =>
	one === other || JSON.stringify(one) === JSON.stringify(other);

/** The service may write markup and spaces in another way. */
const wordsOf = (value: unknown) =>
	JSON.stringify(value, (name, part: unknown) => {
		if (name === 'html') return undefined;
		return typeof part === 'string' ? part.replace(/\s+/g, '') : part;
	});

export function changesIn<T extends object>(now: T, before: T): Partial<T> {
	const fields = Object.entries(now) as [keyof T, T[keyof T]][];
	const changed = fields.filter(([name, value]) => !isSame(value, before[name]));
	return Object.fromEntries(changed) as Partial<T>;
}

/** Sends all fields of a form, or those alone that were changed; answers nothing when that fails. */
type Deliver<T, Answer> = (fields: T, changes: Partial<T>) => Promise<Answer | undefined>;

/** What a form holds: a record, or the blank of a new one, with what was written laid over it. */
export class Draft<T extends object> {
	/** Bind to them, or set them whole: what changes inside a value isn't noticed. */
	readonly fields: T;
	readonly #id: string;
	readonly #texts: Texts;
	#start: () => T = $state.raw()!;
	/** The one in the form. The others are on their way, or wait until that is empty. */
	#text = $state(newText());
	/** What the service hasn't answered yet, as it stood there when it was sent. */
	readonly #sent = new SvelteMap<string, T>();
	/** The service may have it all the same. */
	#unanswered?: T;
	/** What is still being read for the form; each tells whether it came in. */
	#coming = $state.raw<readonly Promise<boolean>[]>([]);

	constructor(id: string, start: () => T) {
		this.#id = id;
		this.#start = start;
		const names = Object.keys(start()) as (keyof T & string)[];
		this.#texts = new Texts(id, names, () => this.open(this.#start));
		const field = (name: keyof T & string): PropertyDescriptor => ({
			enumerable: true,
			get: () => (this.#texts.entry(this.#text, name) ?? { value: this.#start()[name] }).value,
			set: (value: unknown) => this.#write(name, value)
		});
		this.fields = Object.defineProperties(
			{} as T,
			Object.fromEntries(names.map((name) => [name, field(name)]))
		);
	}

	/** What an earlier visit left is in the fields. */
	get ready(): Promise<unknown> {
		return this.#texts.ready;
	}

	/** Nothing differs from what the form starts with. */
	get empty(): boolean {
		return !this.reading && Object.keys(changesIn(this.fields, this.#start())).length === 0;
	}

	/** The form waits for the answer to what it holds. */
	get sending(): boolean {
		return this.#sent.has(this.#text);
	}

	/** Something that was chosen for it, such as a large photo, is still being read. */
	get reading(): boolean {
		return this.#coming.length > 0;
	}

	/** For a form that opens. What stands there now is newer than what was written over something else. */
	open(start: () => T): void {
		this.#start = start;
		const now = start();
		this.#texts.keepOnly((_, name, { over, sent }) =>
			[over, sent].map(wordsOf).includes(wordsOf(now[name as keyof T]))
		);
		this.#bringBack();
	}

	/** The form takes another text while the last one is on its way. */
	begin(): void {
		if (this.sending && !this.reading) this.#text = newText();
	}

	/** Its writer threw it away. */
	forget(): void {
		this.#coming = [];
		this.#sent.delete(this.#text);
		this.#letGo(this.#text);
		this.#text = newText();
	}

	/**
	 * Takes what has to be read first: the form isn't sent without it. `take` puts it into its field, and
	 * tells whether it could. It isn't asked when the writer has thrown everything away meanwhile.
	 */
	receive<Value>(value: Promise<Value>, take: (value: Value) => boolean): void {
		const arrival: Promise<boolean> = value
			.then((value) => this.#coming.includes(arrival) && this.#add(() => take(value)))
			.catch(() => false)
			.finally(() => (this.#coming = this.#coming.filter((one) => one !== arrival)));
		this.#coming = [...this.#coming, arrival];
	}

	/** What was sent before has waited for it. */
	#add(take: () => boolean): boolean {
		const before = { ...this.fields };
		const isIn = take();
		const sent = this.#sent.get(this.#text);
		if (sent) Object.assign(sent, changesIn(this.fields, before));
		return isIn;
	}

	/**
	 * Hands `deliver` what the form holds at this moment, after whatever was sent before. Once that
	 * answers anything, it is no draft any more, and only what was written since stays: `restOf` tells
	 * what that is where a text goes on.
	 */
	async send<Answer>(
		deliver: Deliver<T, Answer>,
		restOf = (sent: T, now: T): Partial<T> => changesIn(now, sent)
	): Promise<Answer | undefined> {
		if (this.sending) return undefined;
		const [text, start, atTap] = [this.#text, this.#start(), { ...this.fields }];
		this.#sent.set(text, atTap);
		let answer: Answer | undefined;
		try {
			const areIn = await Promise.all(this.#coming);
			// What couldn't be read holds it back: its writer has been told, and may want another one.
			if (areIn.includes(false) || !this.#sent.has(text)) return undefined;
			// A photo that comes in from now on is one for the next text.
			const sent = { ...atTap };
			this.#unanswered = sent;
			answer = await inTurn(this.#id, () => deliver(sent, changesIn(sent, start)));
			if (answer) {
				const rest = text === this.#text ? restOf(sent, { ...this.fields }) : {};
				this.#letGo(text);
				Object.assign(this.fields, rest);
				this.#unanswered = undefined;
			}
			return answer;
		} finally {
			this.#sent.delete(text);
			if (!answer) this.#bringBack();
		}
	}

	/**
	 * `send` for changes to an existing record: merges them into its current version, since another
	 * device may have changed the other fields. Without that version nothing is saved.
	 */
	sendChanges<Answer>(
		load: (fields: T) => Promise<ApiResult<T>>,
		save: (fields: T) => Promise<Answer | undefined>
	): Promise<Answer | undefined> {
		return this.send(async (fields, changes) => {
			const current = await attempt({ save: () => load(fields) });
			return current && save({ ...current.data, ...changes });
		});
	}

	#write(name: keyof T & string, value: unknown): void {
		const over = this.#start()[name];
		const sent = this.#unanswered?.[name] ?? this.#texts.entry(this.#text, name)?.sent;
		this.#texts.write(this.#text, name, isSame(value, over) ? undefined : { value, over, sent });
	}

	#letGo(text: string): void {
		this.#texts.keepOnly((one) => one !== text);
	}

	/** What was refused, or gave way to another text, is there again in an empty form. */
	#bringBack(): void {
		if (this.sending || !this.empty) return;
		const waiting = this.#texts.names.filter((text) => !this.#sent.has(text));
		this.#text = waiting.at(-1) ?? this.#text;
	}
}

const drafts: Record<string, Draft<object> | undefined> = {};

/**
 * For a form that opens: the user's text of one kind for one thing, `draftOf('review luna', …)`. It
 * starts with a blank, or with what is known of the thing, as it is at any time. Whoever comes back finds
 * it also while it is on its way.
 */
export function draftOf<T extends object>(id: string, start: T | (() => T)): Draft<T> {
	const now = start instanceof Function ? start : () => start;
	const draft = (drafts[id] ??= new Draft<object>(id, now)) as Draft<T>;
	draft.open(now);
	return draft;
}

/** The same for what there is more than one of: the next begins while the last is on its way. */
export function nextDraftOf<T extends object>(id: string, start: T | (() => T)): Draft<T> {
	drafts[id]?.begin();
	return draftOf(id, start);
}
