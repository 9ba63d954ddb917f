import { SvelteMap } from 'svelte/reactivity';
import type { ApiResult } from '../api/request.ts';

interface Change<T> {
	field: keyof T;
	applyTo: (record: Partial<T>) => Partial<T>;
	/** Infinity until the service has confirmed the change. */
	savedAt: number;
}

interface Entry<T> {
	/** Fields as last loaded from the service. */
	loaded: Partial<T>;
	requestedAt: Partial<Record<keyof T, number>>;
	/** Local changes that are newer than `loaded`, oldest first. */
	changes: readonly Change<T>[];
	/** Result of the last `get`. */
	shown?: { brought: Partial<T>; record: Partial<T> };
}

const NOTHING = {};

/**
 * Shared cache of records of one kind with optimistic updates. All screens display the same record; a
 * rejected change is rolled back, and a response older than a change doesn't overwrite it.
 */
export class RecordCache<T extends object> {
	readonly #entries = new SvelteMap<string, Entry<T>>();

	/** Returns the cached record. `brought` is the copy from a list, used for fields that aren't cached. */
	get(id: string, brought: Partial<T> = NOTHING): Partial<T> {
		const entry = this.#entries.get(id);
		if (!entry) return brought;
		if (entry.shown?.brought !== brought) {
			const known = { ...brought, ...entry.loaded };
			const record = entry.changes.reduce((record, { applyTo }) => applyTo(record), known);
			entry.shown = { brought, record };
		}
		return entry.shown.record;
	}

	/** False if the cache only contains local changes of the field. */
	isLoaded(id: string, field: keyof T): boolean {
		return this.#entries.get(id)?.loaded[field] !== undefined;
	}

	/** Updates the cache from a response. `requestedAt` is the time when the request was sent. */
	store(id: string, answer: Partial<T>, requestedAt: number): void {
		const entry = this.#entry(id);
		const fields = (Object.keys(answer) as (keyof T)[]).filter(
			(field) => requestedAt >= (entry.requestedAt[field] ?? 0)
		);
		const of = <V>(valueOf: (field: keyof T) => V) =>
			Object.fromEntries(fields.map((field) => [field, valueOf(field)]));
		this.#entries.set(id, {
			loaded: { ...entry.loaded, ...of((field) => answer[field]) },
			requestedAt: { ...entry.requestedAt, ...of(() => requestedAt) },
			changes: entry.changes.filter(
				({ field, savedAt }) => savedAt > requestedAt || !fields.includes(field)
			)
		});
	}

	/**
	 * Applies a change to one field until `rollback` is called. Call `confirm` when the service has saved
	 * it. `apply` may run on a response that already contains the change.
	 */
	show<Field extends keyof T>(
		id: string,
		field: Field,
		apply: (value: T[Field] | undefined) => T[Field]
	): { confirm: () => void; rollback: () => void } {
		const change: Change<T> = {
			field,
			applyTo: (record) => ({ ...record, [field]: apply(record[field]) }),
			savedAt: Infinity
		};
		const entry = this.#entry(id);
		this.#set(id, entry, [...entry.changes, change]);
		return {
			confirm: () => (change.savedAt = performance.now()),
			rollback: () => {
				const entry = this.#entries.get(id);
				const changes = entry?.changes.filter((other) => other !== change);
				if (entry && changes) this.#set(id, entry, changes);
			}
		};
	}

	/** Applies a change optimistically and rolls it back if `save` fails. */
	async change<Field extends keyof T, A>(
		id: string,
		field: Field,
		apply: (value: T[Field] | undefined) => T[Field],
		save: () => Promise<ApiResult<A>>
	): Promise<ApiResult<A>> {
		const { confirm, rollback } = this.show(id, field, apply);
		const answer = await save();
		if (answer.error) rollback();
		else confirm();
		return answer;
	}

	#set(id: string, { loaded, requestedAt }: Entry<T>, changes: readonly Change<T>[]): void {
		this.#entries.set(id, { loaded, requestedAt, changes });
	}

	#entry(id: string): Entry<T> {
		return this.#entries.get(id) ?? { loaded: {}, requestedAt: {}, changes: [] };
	}
}
