/**
 * What the user is writing. It is kept on the device as it is typed, and is there again after a
 * closing by mistake, a reload, a failed call or a sign-in, until it is sent or thrown away.
 */
import { get } from 'svelte/store';
import { sleep } from '../helpers.ts';
import { user } from '../stores.ts';
import { Waiting } from './waiting.ts';

/** While somebody types, the device writes no more often than this. */
const PAUSE_MS = 250;

const ownName = () => get(user).username ?? '';
const isSame = (one: unknown, other: unknown) =>
	one === other || JSON.stringify(one) === JSON.stringify(other);

/** One field in a file of its own, so that a keystroke doesn't write the pictures again. */
class KeptField<T> {
	readonly #id: string;
	#owner = '';
	/** What the file holds, or soon will; nothing for a field that nobody touched. */
	#kept: T | undefined;
	#latest: T | undefined;
	#writing = false;

	constructor(id: string) {
		this.#id = id;
	}

	#file = (owner = this.#owner) => new Waiting<T>('draft', this.#id, owner);

	async read(): Promise<T | undefined> {
		this.#owner = ownName();
		const own = await this.#file().read();
		if (own !== undefined) this.#kept = own;
		if (own !== undefined || this.#owner === '') return own;
		// Whoever signs in to send a text has written it as a guest.
		const guests = await this.#file('').read();
		if (guests !== undefined) this.#owner = '';
		return guests;
	}

	async write(value: T | undefined): Promise<void> {
		this.#latest = value;
		if (this.#writing) return;
		this.#writing = true;
		while (!isSame(this.#kept, this.#latest)) {
			await this.flush();
			await sleep(PAUSE_MS);
		}
		this.#writing = false;
	}

	async flush(): Promise<void> {
		if (isSame(this.#kept, this.#latest)) return;
		this.#kept = this.#latest;
		if (this.#owner === '' && ownName() !== '') {
			void this.#file().forget();
			this.#owner = ownName();
		}
		await (this.#kept === undefined ? this.#file().forget() : this.#file().keep(this.#kept));
	}
}

/** Sends all fields of a form, or those alone that were touched; answers nothing when that fails. */
type Deliver<T, Answer> = (fields: T, touched: Partial<T>) => Promise<Answer | undefined>;

/** What a form holds: a record, or the blank of a new one, with what was touched laid over it. */
export class Draft<T extends object> {
	/** Bind to them, or set them whole: what changes inside a value isn't noticed. */
	fields: T;
	/** It changes a record, which each form goes on with. */
	readonly #isChange: boolean;
	/** What an earlier visit left is in the fields. */
	readonly ready: Promise<unknown>;
	/** What was on its way has arrived, or come back. */
	arrival: Promise<unknown> = Promise.resolve();
	#start: () => T = $state.raw()!;
	#touched = $state.raw<Partial<T>>({});
	/** What the service hasn't answered yet, the latest last. */
	#sent = $state.raw<Partial<T>[]>([]);
	/** Whichever of it the present form waits for. */
	#awaited = $state.raw<Partial<T>>();
	/** Its writer may go on with it meanwhile, as with a message. */
	#goesOn = false;
	/** What couldn't be sent, and whose form has gone. */
	#returned: Partial<T>[] = [];
	/** What is still being read for a field; each tells whether it came in. */
	#coming = $state.raw<readonly Promise<boolean>[]>([]);
	/** The form is to be sent as soon as all of that is there. */
	#whole = $state.raw<Promise<unknown>>();

	constructor(id: string, start: () => T, isChange: boolean) {
		this.#start = start;
		this.#isChange = isChange;
		const names = Object.keys(start()) as (keyof T)[];
		const field = (name: keyof T): PropertyDescriptor => ({
			enumerable: true,
			get: () => (name in this.#touched ? this.#touched[name] : this.#start()[name]),
			set: (value: T[keyof T]) => (this.#touched = { ...this.#touched, [name]: value })
		});
		this.fields = Object.defineProperties(
			{} as T,
			Object.fromEntries(names.map((name) => [name, field(name)]))
		);

		const kept = names.map(
			(name) => [name, new KeptField<T[keyof T]>(`${id} ${String(name)}`)] as const
		);
		const read = () =>
			Promise.all(
				kept.map(async ([name, file]) => {
					const value = await file.read();
					// Whoever has begun to write already goes on with that.
					if (value !== undefined && !(name in this.#touched)) this.fields[name] = value;
				})
			);
		this.ready = read();
		let isGuest = ownName() === '';
		user.subscribe(() => {
			if (!isGuest || ownName() === '') return;
			isGuest = false;
			if (this.empty) void read();
		});

		addEventListener('pagehide', () => kept.forEach(([, file]) => void file.flush()));
		// It outlives the form that opened it first, and so must whatever is derived here.
		$effect.root(() => {
			/** As long as nothing new is written, the device keeps what may not have arrived. */
			const unsent: Partial<T> = $derived(this.empty ? (this.#sent.at(-1) ?? {}) : this.#touched);
			for (const [name, file] of kept) {
				const value = $derived(unsent[name]);
				$effect(() => void file.write(value));
			}
		});
	}

	/** Nothing differs from what the form starts with. */
	get empty(): boolean {
		if (this.reading) return false;
		const start = this.#start();
		const touched = Object.keys(this.#touched) as (keyof T)[];
		return touched.every((name) => isSame(this.#touched[name], start[name]));
	}

	/** The form waits for the answer to what it holds. */
	get sending(): boolean {
		return this.#whole !== undefined || this.#awaited !== undefined;
	}

	/** Something that was chosen for it, such as a large photo, is still being read. */
	get reading(): boolean {
		return this.#coming.length > 0;
	}

	/**
	 * Takes what has to be read first: the form isn't sent without it. `take` puts it into its field, and
	 * tells whether it could. It isn't asked when the writer has thrown everything away meanwhile.
	 */
	receive<Value>(value: Promise<Value>, take: (value: Value) => boolean): void {
		const arrival: Promise<boolean> = value
			.then((value) => this.#coming.includes(arrival) && take(value))
			.catch(() => false)
			.finally(() => (this.#coming = this.#coming.filter((one) => one !== arrival)));
		this.#coming = [...this.#coming, arrival];
	}

	/**
	 * Hands `deliver` what the form holds, after whatever was sent before. Once that answers anything, it
	 * is no draft any more, and only what was written since stays: `restOf` tells what that is where a
	 * text goes on.
	 */
	send<Answer>(
		deliver: Deliver<T, Answer>,
		restOf?: (sent: T, now: T) => Partial<T>
	): Promise<Answer | undefined> {
		if (this.sending) return Promise.resolve(undefined);
		if (this.reading) return this.#sendWhole(deliver, restOf);
		this.#goesOn = restOf !== undefined;
		const delivery = this.#send(this.arrival, deliver, restOf);
		this.arrival = delivery.catch(() => {});
		return delivery;
	}

	/** What couldn't be read holds it back: its writer has been told, and may want another one. */
	async #sendWhole<Answer>(...delivery: Parameters<typeof this.send<Answer>>) {
		const whole = Promise.all(this.#coming);
		this.#whole = whole;
		const arrived = await whole;
		if (this.#whole !== whole) return undefined;
		this.#whole = undefined;
		return arrived.includes(false) ? undefined : this.send(...delivery);
	}

	async #send<Answer>(
		turn: Promise<unknown>,
		deliver: Deliver<T, Answer>,
		restOf: (sent: T, now: T) => Partial<T> = (sent) => this.#touchedSince(sent)
	): Promise<Answer | undefined> {
		const fields = { ...this.fields };
		const sent = (this.#awaited = { ...this.#touched });
		this.#sent = [...this.#sent, sent];
		let answer: Answer | undefined;
		try {
			await turn;
			answer = await deliver(fields, sent);
			return answer;
		} finally {
			this.#sent = this.#sent.filter((one) => one !== sent);
			if (this.#awaited === sent) {
				this.#awaited = undefined;
				if (answer) this.#touched = restOf(fields, { ...this.fields });
			} else if (this.#isChange) {
				if (answer) this.#touched = this.#touchedSince(fields);
			} else if (!answer) {
				this.#returned.push(sent);
				this.#takeBack();
			}
		}
	}

	#touchedSince(sent: T): Partial<T> {
		const touched = Object.entries(this.#touched) as [keyof T, T[keyof T]][];
		return Object.fromEntries(
			touched.filter(([name, value]) => !isSame(value, sent[name]))
		) as Partial<T>;
	}

	/**
	 * A form opens. While the last one's text is on its way, it begins anew, or changes that further; what
	 * its writer may go on with is still there.
	 */
	open(start: () => T): void {
		this.#start = start;
		if (this.#isChange) this.#awaited = undefined;
		else if (this.#awaited && !this.#goesOn) this.forget();
		this.#takeBack();
	}

	/** Its writer threw it away. */
	forget(): void {
		this.#awaited = this.#whole = undefined;
		this.#coming = [];
		this.#touched = {};
	}

	#takeBack(): void {
		if (this.#returned.length > 0 && this.empty) this.#touched = this.#returned.shift()!;
	}
}

const drafts: Record<string, Draft<object> | undefined> = {};

/**
 * For a form that opens: the user's text of one kind for one thing, `draftOf('review luna', …)`. It
 * starts with a blank, or with what is known of it, as it is at any time.
 */
export function draftOf<T extends object>(id: string, start: T | (() => T)): Draft<T> {
	return open(id, start instanceof Function ? start : () => start, false);
}

/** The same for a form that changes a record; `now` answers that as it is at any time. */
export const changeOf = <T extends object>(id: string, now: () => T): Draft<T> =>
	open(id, now, true);

function open<T extends object>(id: string, start: () => T, isChange: boolean): Draft<T> {
	const draft = (drafts[id] ??= new Draft<object>(id, start, isChange)) as Draft<T>;
	draft.open(start);
	return draft;
}
