import { get } from 'svelte/store';
import type { ApiResult } from '#lib/core/api/request.ts';
import type { LibraryUserData } from '#lib/core/records.ts';
import { offlineNavigation, user } from '#lib/core/stores.ts';
import { enqueue } from '#lib/core/saving/task-queue.ts';
import { isPermanentFailure, UserFile, readUserFiles } from '#lib/core/saving/user-files.ts';
import { showUserData } from './user-records.ts';
import {
	markAsReading,
	sendReading,
	withReading,
	type Moment,
	type Reading,
	type Unsent
} from './send-reading.ts';

const KIND = 'reading';
const RETRY_MS = 30_000;

/**
 * Saves reading position and reader settings of a series: updates all screens immediately, and keeps the
 * changes on the device until the service has confirmed them.
 */
class ReadingSaving {
	readonly #pathName: string;
	readonly #file: UserFile<Unsent>;
	#unsent: Unsent | undefined;
	/** Optimistic update of the cached library record. */
	#optimisticUpdate: ReturnType<typeof showUserData> | undefined;
	#retry: ReturnType<typeof setTimeout> | undefined;

	constructor(pathName: string) {
		this.#pathName = pathName;
		this.#file = new UserFile(KIND, pathName);
	}

	/** Whether the service hasn't confirmed the latest changes. */
	get pending(): boolean {
		return this.#unsent !== undefined;
	}

	/** Call it when a page is displayed. The result is passed to `save`, which may run much later. */
	moment({ lastRead, status = 'planToRead', format }: LibraryUserData): Moment {
		const known = this.#unsent?.known ?? (lastRead ? [lastRead] : []);
		return { date: new Date().toISOString(), known, status, format };
	}

	/**
	 * Saves the user's change of the status or the formats, which unsent pages only overwrite if it fails.
	 */
	async saveChoice<T>(
		field: 'status' | 'format',
		save: () => Promise<ApiResult<T>>
	): Promise<ApiResult<T>> {
		const before = this.#unsent?.[field];
		delete this.#unsent?.[field];
		const answer = await save();
		if (!this.#unsent) return answer;
		if (answer.error && before) Object.assign(this.#unsent, { [field]: before });
		void this.#file.write(this.#unsent);
		return answer;
	}

	/** Resolves when the change is stored on the device and the request has finished. */
	async save(reading: Reading, moment: Moment): Promise<void> {
		const before = this.#unsent;
		// If only settings have changed, the time of the unsent reading position is kept.
		const { date, known } = reading.lastRead ? moment : (before ?? moment);
		const merged = withReading(before?.reading ?? {}, reading);
		// `before` replaces the status and formats of `moment`, which may already contain the result of an
		// earlier page.
		this.#unsent = { ...moment, ...before, reading: merged, date, known };
		const written = this.#file.write(this.#unsent);
		this.#show(this.#unsent.reading);
		await Promise.all([written, this.send()]);
	}

	/** Sends requests one after the other, so that the last position is saved last. */
	send(): Promise<void> {
		return enqueue(`${KIND} ${this.#pathName}`, () => this.#send());
	}

	#show(reading: Reading): void {
		const before = this.#optimisticUpdate;
		this.#optimisticUpdate = showUserData(this.#pathName, (data) => withReading(data, reading));
		before?.rollback();
	}

	async #send(): Promise<void> {
		const sent = this.#unsent;
		clearTimeout(this.#retry);
		if (!sent || get(offlineNavigation)) return;
		const failure =
			(await sendReading(this.#pathName, sent)) ??
			// Uses `#unsent` instead of `sent`, because the user may have changed status or formats during the
			// first request.
			(await markAsReading(this.#pathName, this.#unsent ?? sent));
		if (failure && !isPermanentFailure(failure)) {
			this.#retry = setTimeout(() => this.send(), RETRY_MS);
			return;
		}
		// The user may have turned a page during the request.
		if (this.#unsent !== sent) return;
		this.#unsent = undefined;
		if (failure) this.#optimisticUpdate?.rollback();
		else this.#optimisticUpdate?.confirm();
		this.#optimisticUpdate = undefined;
		await this.#file.delete();
	}
}

const savings = new Map<string, ReadingSaving>();
/** Results of `resumeReadings` by username, because a guest may read before signing in. */
const resumed = new Map<string, Promise<void>>();

/** Returns the shared instance for a series, because pending changes must outlive the reader. */
export function readingSavingOf(pathName: string): ReadingSaving {
	const saving = savings.get(pathName) ?? new ReadingSaving(pathName);
	savings.set(pathName, saving);
	return saving;
}

/** Loads unsent changes of an earlier run of the app, once per user. */
export function resumeReadings(): Promise<void> {
	const { username = '' } = get(user);
	const begun = resumed.get(username) ?? loadUnsent();
	resumed.set(username, begun);
	return begun;
}

async function loadUnsent(): Promise<void> {
	for (const [pathName, unsent] of await readUserFiles<Partial<Unsent> | null>(KIND)) {
		const { reading, ...moment } = unsent ?? {};
		const date = new Date().toISOString();
		if (reading) void readingSavingOf(pathName).save(reading, { date, known: [], ...moment });
	}
}

/** Sends the pending changes of all series. */
export async function sendReadings(): Promise<void> {
	await resumeReadings();
	await Promise.all([...savings.values()].map((saving) => saving.send()));
}
