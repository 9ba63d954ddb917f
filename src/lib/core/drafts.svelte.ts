/**
 * What the user is writing. It is kept on the device as it is typed, and is there again after a
 * closing by mistake, a reload, a failed call or a sign-in, until it is sent or thrown away.
 */
import { get } from 'svelte/store';
import { whenUserLeaves } from './belongings.ts';
import { sleep } from './helpers.ts';
import { user } from './stores.ts';
import { Waiting } from './waiting.ts';

/** While somebody types, the device writes no more often than this. */
const PAUSE_MS = 250;

const ownName = () => get(user).username ?? '';
const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other);

/** One field in a file of its own, so that a keystroke doesn't write the pictures again. */
class KeptField<T> {
	readonly #id: string;
	readonly #blank: T;
	#owner = '';
	/** What the file holds, or soon will. */
	#kept: T;
	#latest: T;
	#writing = false;

	constructor(id: string, blank: T) {
		this.#id = id;
		this.#blank = this.#kept = this.#latest = blank;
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

	async write(value: T): Promise<void> {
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
		await (isSame(this.#kept, this.#blank) ? this.#file().forget() : this.#file().keep(this.#kept));
	}
}

export class Draft<T extends object> {
	/** Change them freely, or bind fields to them. */
	fields: T = $state()!;
	/** What an earlier visit left is in the fields. */
	readonly ready: Promise<void>;
	/** Ends the keeping; what was kept stays. */
	readonly close: () => void;
	readonly #blank: T;

	constructor(id: string, blank: T) {
		this.#blank = blank;
		this.fields = structuredClone(blank);
		const names = Object.keys(blank) as (keyof T)[];
		const kept = names.map(
			(name) => [name, new KeptField(`${id} ${String(name)}`, blank[name])] as const
		);

		const read = async () => {
			const reading = kept.map(async ([name, field]) => {
				const value = await field.read();
				// Whoever has begun to write already goes on with that.
				if (value !== undefined && isSame(this.fields[name], blank[name]))
					this.fields[name] = value;
			});
			await Promise.all(reading);
		};
		this.ready = read();
		let isGuest = ownName() === '';
		const stopWaiting = user.subscribe(() => {
			if (!isGuest || ownName() === '') return;
			isGuest = false;
			if (this.empty) void read();
		});

		const flush = () => kept.forEach(([, field]) => void field.flush());
		addEventListener('pagehide', flush);
		const stop = $effect.root(() => {
			for (const [name, field] of kept) {
				$effect(() => void field.write($state.snapshot(this.fields[name]) as T[keyof T]));
			}
		});
		this.close = () => {
			stop();
			stopWaiting();
			removeEventListener('pagehide', flush);
		};
	}

	get empty(): boolean {
		return isSame(this.fields, this.#blank);
	}

	/** The service has it, or the user threw it away. */
	forget(): void {
		Object.assign(this.fields, structuredClone(this.#blank));
	}
}

const drafts: Record<string, Draft<object> | undefined> = {};

whenUserLeaves(() => {
	for (const [id, draft] of Object.entries(drafts)) {
		draft?.close();
		delete drafts[id];
	}
});

/** The user's text of one kind for one thing, the same for whoever asks: `draftOf('review luna', {…})`. */
export function draftOf<T extends object>(id: string, blank: T): Draft<T> {
	return (drafts[id] ??= new Draft<object>(id, blank)) as Draft<T>;
}
