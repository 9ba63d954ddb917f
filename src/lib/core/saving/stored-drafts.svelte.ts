/** Where the device keeps what its user writes, until the service has it. */
import { SvelteMap } from 'svelte/reactivity';
import { get } from 'svelte/store';
import { sleep } from '../helpers.ts';
import { user } from '../stores.ts';
import { enqueue } from './task-queue.ts';
import { UserFile, readUserFiles } from './user-files.ts';

const KIND = 'text';
/** While somebody types, the device writes no more often than this. */
const PAUSE_MS = 250;

/** What was written into a field, and what had stood there. */
interface Entry {
	value: unknown;
	over: unknown;
	/** What was sent before that, and may stand there by now. */
	sent?: unknown;
}

/** One field of all texts at a place, by their names. */
type Column = Readonly<Record<string, Entry>>;

let latest = 0;
/** Names a text by the time at which it is begun. */
export const newDraftId = () => String((latest = Math.max(Date.now(), latest + 1)));

/** Whose files these are; a guest has no name. */
let owner = '';
/**
 * Each field of each text has its own: a keystroke doesn't write the pictures again, and another window
 * of the browser writes over nothing.
 */
const fileOf = (id: string, name = owner) => new UserFile<Entry>(KIND, id, name);

const places: Texts[] = [];

/** The texts at one place: its form shows one, but there may be others. */
export class Texts {
	/** What the device had is among them. */
	readonly ready: Promise<unknown>;
	readonly #place: string;
	readonly #onRead: () => void;
	/** By field. */
	readonly #columns = new SvelteMap<string, Column>();
	/** The same as the device has it. */
	readonly #kept: Record<string, Column> = {};
	#isKeeping = false;

	constructor(place: string, fields: readonly string[], onRead: () => void) {
		this.#place = place;
		this.#onRead = onRead;
		for (const field of fields) this.#columns.set(field, (this.#kept[field] = {}));
		this.ready = enqueue(KIND, () => this.read());
		places.push(this);
	}

	/** The latest comes last. */
	get names(): string[] {
		return [...this.#columns.values()].flatMap((column) => Object.keys(column)).sort();
	}

	entry = (text: string, field: string): Entry | undefined => this.#columns.get(field)?.[text];

	/** Without an entry, nothing is left of it. */
	write(text: string, field: string, entry?: Entry): void {
		const { [text]: _, ...others } = this.#columns.get(field) ?? {};
		this.#columns.set(field, entry ? { ...others, [text]: entry } : others);
		void this.#keep();
	}

	keepOnly(isWanted: (text: string, field: string, entry: Entry) => boolean): void {
		for (const [field, column] of this.#columns) {
			for (const [text, entry] of Object.entries(column))
				if (!isWanted(text, field, entry)) this.write(text, field);
		}
	}

	async #keep(): Promise<void> {
		if (this.#isKeeping) return;
		this.#isKeeping = true;
		while (this.#unkept.length > 0) {
			await enqueue(KIND, () => this.keep());
			await sleep(PAUSE_MS);
		}
		this.#isKeeping = false;
	}

	get #unkept() {
		return [...this.#columns].filter(([field, column]) => column !== this.#kept[field]);
	}

	/** Like `read`, when it is the turn of this place. */
	async keep(): Promise<void> {
		const files = this.#unkept.flatMap(([field, column]) => {
			const kept = this.#kept[field]!;
			this.#kept[field] = column;
			const changed = Object.keys({ ...kept, ...column }).filter(
				(text) => kept[text] !== column[text]
			);
			return changed.map((text) => {
				const file = fileOf(`${this.#place} ${field} ${text}`);
				return column[text] ? file.write(column[text]) : file.delete();
			});
		});
		await Promise.all(files);
	}

	async read(): Promise<void> {
		const files = await readUserFiles<Entry>(KIND, owner, `${this.#place} `);
		for (const [field, written] of this.#columns) {
			const start = `${this.#place} ${field} `;
			const before = this.#kept[field]!;
			const column: Record<string, Entry> = {};
			for (const [id, entry] of files) {
				if (!id.startsWith(start)) continue;
				const text = id.slice(start.length);
				column[text] = (written[text] === before[text] && written[text]) || entry;
			}
			this.#kept[field] = column;
			// What was written meanwhile stays.
			this.#columns.set(field, { ...column, ...written });
		}
		this.#onRead();
		void this.#keep();
	}
}

/** What a guest has written belongs to whoever signs in, beside what they have written themselves. */
async function followUser(): Promise<void> {
	const wasGuest = owner === '';
	owner = get(user).username ?? '';
	if (!wasGuest || owner === '') return;
	for (const [id, entry] of await readUserFiles<Entry>(KIND, '')) {
		const isLost = await fileOf(id).write(entry);
		if (!isLost) await fileOf(id, '').delete();
	}
	await Promise.all(places.map((place) => place.read()));
}

user.subscribe(() => void enqueue(KIND, followUser));
addEventListener('pagehide', () => {
	for (const place of places) void enqueue(KIND, () => place.keep());
});
