/** Files on the device that contain unsent form input. */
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
const fileOf = (fileId: string, name = owner) => new UserFile<Entry>(KIND, fileId, name);

const forms: StoredDrafts[] = [];

/** All drafts of one form. The form displays one of them; others may be pending. */
export class StoredDrafts {
	/** Resolves when the drafts on the device are loaded. */
	readonly ready: Promise<unknown>;
	readonly #formId: string;
	readonly #onRead: () => void;
	readonly #forgetsGuests: boolean;
	/** Values of all drafts, grouped by field: each field is stored in a file of its own. */
	readonly #columns = new SvelteMap<string, Column>();
	/** The content of the files, as last read or written. */
	readonly #savedColumns: Record<string, Column> = {};
	#isSaving = false;

	constructor(
		formId: string,
		fields: readonly string[],
		onRead: () => void,
		forgetsGuests: boolean
	) {
		this.#formId = formId;
		this.#onRead = onRead;
		this.#forgetsGuests = forgetsGuests;
		for (const field of fields) this.#columns.set(field, (this.#savedColumns[field] = {}));
		this.ready = enqueue(KIND, () => this.read());
		forms.push(this);
	}

	/** Draft IDs, oldest first. */
	get ids(): string[] {
		return [...this.#columns.values()].flatMap((column) => Object.keys(column)).sort();
	}

	entry = (draftId: string, field: string): Entry | undefined =>
		this.#columns.get(field)?.[draftId];

	/** Saves one field of a draft, or deletes it if `entry` is undefined. */
	write(draftId: string, field: string, entry?: Entry): void {
		const { [draftId]: _, ...others } = this.#columns.get(field) ?? {};
		this.#columns.set(field, entry ? { ...others, [draftId]: entry } : others);
		void this.#autosave();
	}

	retain(isRetained: (draftId: string, field: string, entry: Entry) => boolean): void {
		for (const [field, column] of this.#columns) {
			for (const [draftId, entry] of Object.entries(column))
				if (!isRetained(draftId, field, entry)) this.write(draftId, field);
		}
	}

	async #autosave(): Promise<void> {
		if (this.#isSaving) return;
		this.#isSaving = true;
		while (this.#unsavedColumns.length > 0) {
			await enqueue(KIND, () => this.flush());
			await sleep(PAUSE_MS);
		}
		this.#isSaving = false;
	}

	get #unsavedColumns() {
		if (this.#forgetsGuests && owner === '') return [];
		return [...this.#columns].filter(([field, column]) => column !== this.#savedColumns[field]);
	}

	/** Writes changed drafts to the device. Must run in the queue, like `read`. */
	async flush(): Promise<void> {
		const files = this.#unsavedColumns.flatMap(([field, column]) => {
			const saved = this.#savedColumns[field]!;
			this.#savedColumns[field] = column;
			const changed = Object.keys({ ...saved, ...column }).filter(
				(draftId) => saved[draftId] !== column[draftId]
			);
			return changed.map((draftId) => {
				const file = fileOf(`${this.#formId} ${field} ${draftId}`);
				return column[draftId] ? file.write(column[draftId]) : file.delete();
			});
		});
		await Promise.all(files);
	}

	async read(): Promise<void> {
		const files = await readUserFiles<Entry>(KIND, owner, `${this.#formId} `);
		for (const [field, written] of this.#columns) {
			const start = `${this.#formId} ${field} `;
			const before = this.#savedColumns[field]!;
			const column: Record<string, Entry> = {};
			for (const [fileId, entry] of files) {
				if (!fileId.startsWith(start)) continue;
				const draftId = fileId.slice(start.length);
				column[draftId] = (written[draftId] === before[draftId] && written[draftId]) || entry;
			}
			this.#savedColumns[field] = column;
			// Input typed while the files were being read takes precedence.
			this.#columns.set(field, { ...column, ...written });
		}
		this.#onRead();
		void this.#autosave();
	}
}

/** After a guest has signed in, their drafts are moved to the user's files. */
async function moveGuestDrafts(): Promise<void> {
	const wasGuest = owner === '';
	owner = get(user).username ?? '';
	if (!wasGuest || owner === '') return;
	for (const [fileId, entry] of await readUserFiles<Entry>(KIND, '')) {
		const isLost = await fileOf(fileId).write(entry);
		if (!isLost) await fileOf(fileId, '').delete();
	}
	await Promise.all(forms.map((form) => form.read()));
}

user.subscribe(() => void enqueue(KIND, moveGuestDrafts));
addEventListener('pagehide', () => {
	for (const form of forms) void enqueue(KIND, () => form.flush());
});
