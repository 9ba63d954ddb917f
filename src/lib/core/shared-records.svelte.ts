import { SvelteMap } from 'svelte/reactivity';
import type { ApiResult } from './api/request.ts';
import { whenUserLeaves } from './belongings.ts';

interface Change<T> {
	apply: (record: T) => T;
	/** Missing while it is on its way. */
	savedAt?: number;
}

interface Entry<T> {
	/** As the service told it last. */
	told: T;
	/** Newer than that, in order. */
	changes: Change<T>[];
	shown: T;
}

/**
 * The user's records of one kind, each the same for every screen that shows it: a change shows at
 * once, is taken back alone when it is refused, and outlasts older answers of the service.
 */
export class SharedRecords<T extends object> {
	readonly #entries = new SvelteMap<string, Entry<T>>();
	readonly #empty: T;

	constructor(empty: T) {
		this.#empty = empty;
		whenUserLeaves(() => this.#entries.clear());
	}

	/** Nothing as long as no screen has asked for it or changed it. */
	get(id: string): T | undefined {
		return this.#entries.get(id)?.shown;
	}

	/** Takes what the service told; `askedAt` is the time when it was asked. */
	learn(id: string, told: Partial<T>, askedAt = performance.now()): void {
		const { told: before, changes } = this.#entry(id);
		const newer = changes.filter(({ savedAt = Infinity }) => savedAt > askedAt);
		this.#set(id, { ...before, ...told }, newer);
	}

	/** Shows a change at once; what it returns takes it back. `keep` it once the service has it. */
	show(id: string, apply: (record: T) => T): { keep: () => void; takeBack: () => void } {
		const change: Change<T> = { apply };
		const { told, changes } = this.#entry(id);
		this.#set(id, told, [...changes, change]);
		return {
			keep: () => (change.savedAt = performance.now()),
			takeBack: () => {
				const { told, changes } = this.#entry(id);
				this.#set(
					id,
					told,
					changes.filter((other) => other !== change)
				);
			}
		};
	}

	/** Shows a change while it is saved, and takes it back when it is refused. */
	async change<A>(
		id: string,
		apply: (record: T) => T,
		save: () => Promise<ApiResult<A>>
	): Promise<ApiResult<A>> {
		const { keep, takeBack } = this.show(id, apply);
		const answer = await save();
		if (answer.error) takeBack();
		else keep();
		return answer;
	}

	#entry(id: string): Entry<T> {
		return this.#entries.get(id) ?? { told: this.#empty, changes: [], shown: this.#empty };
	}

	#set(id: string, told: T, changes: Change<T>[]): void {
		const shown = changes.reduce((record, { apply }) => apply(record), told);
		this.#entries.set(id, { told, changes, shown });
	}
}
