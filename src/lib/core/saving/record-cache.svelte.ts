import { SvelteMap } from 'svelte/reactivity';
import type { ApiResult } from '../api/request.ts';

interface Change<T> {
	field: keyof T;
	lay: (record: Partial<T>) => Partial<T>;
	/** Never, as long as the service doesn't have it. */
	savedAt: number;
}

interface Entry<T> {
	/** As the service told it last, and when each field was asked for: several calls tell of one record. */
	told: Partial<T>;
	requestedAt: Partial<Record<keyof T, number>>;
	/** Newer than that, in order. */
	changes: readonly Change<T>[];
	/** What was made of it last, since screens read it often. */
	shown?: { brought: Partial<T>; record: Partial<T> };
}

const NOTHING = {};

/**
 * The user's records of one kind, each the same for every screen that shows it: a change shows at
 * once, is taken back alone when it is refused, and outlasts older answers of the service.
 */
export class RecordCache<T extends object> {
	readonly #entries = new SvelteMap<string, Entry<T>>();

	/** `brought` is what a list told of the record; it counts where nothing newer is known. */
	get(id: string, brought: Partial<T> = NOTHING): Partial<T> {
		const entry = this.#entries.get(id);
		if (!entry) return brought;
		if (entry.shown?.brought !== brought) {
			const known = { ...brought, ...entry.told };
			const record = entry.changes.reduce((record, { lay }) => lay(record), known);
			entry.shown = { brought, record };
		}
		return entry.shown.record;
	}

	/** Or else there may be no more of the record than what was changed here. */
	isLoaded(id: string, field: keyof T): boolean {
		return this.#entries.get(id)?.told[field] !== undefined;
	}

	/** Takes what the service told; `requestedAt` is the time when it was asked. */
	store(id: string, answer: Partial<T>, requestedAt: number): void {
		const entry = this.#entry(id);
		const fields = (Object.keys(answer) as (keyof T)[]).filter(
			(field) => requestedAt >= (entry.requestedAt[field] ?? 0)
		);
		const of = <V>(valueOf: (field: keyof T) => V) =>
			Object.fromEntries(fields.map((field) => [field, valueOf(field)]));
		this.#entries.set(id, {
			told: { ...entry.told, ...of((field) => answer[field]) },
			requestedAt: { ...entry.requestedAt, ...of(() => requestedAt) },
			changes: entry.changes.filter(
				({ field, savedAt }) => savedAt > requestedAt || !fields.includes(field)
			)
		});
	}

	/**
	 * Shows a change of one field at once, until it is taken back. `keep` it once the service has it.
	 * It may be laid over an answer that holds it already.
	 */
	show<Field extends keyof T>(
		id: string,
		field: Field,
		apply: (value: T[Field] | undefined) => T[Field]
	): { confirm: () => void; rollback: () => void } {
		const change: Change<T> = {
			field,
			lay: (record) => ({ ...record, [field]: apply(record[field]) }),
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

	/** Shows a change while it is saved, and takes it back when it is refused. */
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

	#set(id: string, { told, requestedAt }: Entry<T>, changes: readonly Change<T>[]): void {
		this.#entries.set(id, { told, requestedAt, changes });
	}

	#entry(id: string): Entry<T> {
		return this.#entries.get(id) ?? { told: {}, requestedAt: {}, changes: [] };
	}
}
