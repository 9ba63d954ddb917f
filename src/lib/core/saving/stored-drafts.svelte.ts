/** Files on the device that contain unsent text. */
import { SvelteMap } from 'svelte/reactivity';
import { get } from 'svelte/store';
import { sleep } from '../helpers.ts';
import { user } from '../stores.ts';
import { enqueue } from './task-queue.ts';
import { UserFile, readUserFiles } from './user-files.ts';

const KIND = 'text';
/** Minimum time between two writes while the user types. */
const PAUSE_MS = 250;

/** A field's unsent value, and the saved value that it replaces. */
interface Entry {
	value: unknown;
	over: unknown;
	/** The value sent last, if its response was lost. The service may have saved it. */
	sent?: unknown;
}

/** One field of all drafts of a form, by draft ID. */
type Column = Readonly<Record<string, Entry>>;

let latest = 0;
/** IDs are timestamps, so that they sort by age. */
export const newDraftId = () => String((latest = Math.max(Date.now(), latest + 1)));

/** Username; empty for a guest. */
let owner = '';
/**
 * Each field of a draft has a file of its own, so that typing doesn't rewrite attached pictures and two
 * browser tabs don't overwrite each other's fields.
 */
const fileOf = (id: string, name = owner) => new UserFile<Entry>(KIND, id, name);

const places: Texts[] = [];

/** All drafts of one form. The form displays one of them; others may be pending. */
export class Texts {
	/** Resolves when the drafts on the device are loaded. */
	readonly ready: Promise<unknown>;
	readonly #place: string;
	readonly #onRead: () => void;
	/** Values of all drafts, grouped by field: each field is stored in a file of its own. */
	readonly #columns = new SvelteMap<string, Column>();
	/** The content of the files, as last read or written. */
	readonly #kept: Record<string, Column> = {};
	#isKeeping = false;

	constructor(place: string, fields: readonly string[], onRead: () => void) {
		this.#place = place;
		this.#onRead = onRead;
		for (const field of fields) this.#columns.set(field, (this.#kept[field] = {}));
		this.ready = enqueue(KIND, () => this.read());
		places.push(this);
	}

	/** Draft IDs, oldest first. */
	get names(): string[] {
		return [...this.#columns.values()].flatMap((column) => Object.keys(column)).sort();
	}

	entry = (text: string, field: string): Entry | undefined => this.#columns.get(field)?.[text];

	/** Saves one field of a draft, or deletes it if `entry` is undefined. */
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

	/** Writes changed drafts to the device. Must run in the queue, like `read`. */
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
			// Input typed while the files were being read takes precedence.
			this.#columns.set(field, { ...column, ...written });
		}
		this.#onRead();
		void this.#keep();
	}
}

/** After a guest has signed in, their drafts are moved to the user's files. */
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
