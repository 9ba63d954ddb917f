import {
	addPurchasedVolumes,
	addSerieToLibrary,
	setPaperReadStatus,
	updateSerieWishlist
} from '#lib/core/api/users.ts';
import type { ApiResult } from '#lib/core/api/request.ts';
import { showGenericError } from '#lib/core/notice.ts';
import { isPermanentFailure, UserFile, readUserFiles } from '#lib/core/saving/user-files.ts';
import { loadUserData, showUserData } from './user-records.ts';
import { markVolumes, paperChanges, shelfOf, withShelf, type PaperMark } from './paper-marks.ts';

const KIND = 'paper-marks';
const PAUSE_MS = 800;
const RETRY_MS = 30_000;

/**
 * Saves the user's marks on paper volumes of a series: displays them immediately, sends them together
 * after a pause, and keeps them on the device until the service has confirmed them. Rejected marks are
 * rolled back.
 */
class PaperSaving {
	running = $state(false);
	readonly #pathName: string;
	readonly #file: UserFile<readonly PaperMark[]>;
	#marks: readonly PaperMark[] = [];
	#optimisticUpdate: ReturnType<typeof showUserData> | undefined;
	#timer: ReturnType<typeof setTimeout> | undefined;
	#sending: Promise<void> | undefined;

	constructor(pathName: string) {
		this.#pathName = pathName;
		this.#file = new UserFile(KIND, pathName);
	}

	mark(...marks: PaperMark[]): void {
		void this.#change([...this.#marks, ...marks]);
		this.#wait(PAUSE_MS);
	}

	/** Resumes saving marks of an earlier run of the app or after being offline. */
	resume(marks: readonly PaperMark[]): void {
		if (this.#marks.length === 0) this.mark(...marks);
		else this.#wait(PAUSE_MS);
	}

	/** Sends pending marks immediately, for example when the screen closes. */
	flush(): void {
		clearTimeout(this.#timer);
		if (!this.running && this.#marks.length > 0) this.#sending = this.#send();
	}

	/**
	 * Runs `remove`, which removes the series from the paper library. Pending marks are discarded, because
	 * saving them afterwards would add the series again.
	 */
	async endWith<T>(remove: () => Promise<ApiResult<T>>): Promise<ApiResult<T>> {
		await this.#sending;
		this.running = true;
		const gone = this.#marks.length;
		const answer = await remove();
		this.running = false;
		if (!answer.error) void this.#change(this.#marks.slice(gone));
		this.#wait(PAUSE_MS);
		return answer;
	}

	async #send(): Promise<void> {
		this.running = true;
		let sent = this.#marks;
		const answer = await sendMarks(this.#pathName, sent, (more) => {
			const later = this.#marks.slice(sent.length);
			sent = [...sent, ...more];
			return this.#change([...sent, ...later]);
		});
		this.running = false;
		if (!answer.error) this.#show(sent)?.confirm();
		if (!answer.error || isPermanentFailure(answer))
			void this.#change(this.#marks.slice(sent.length));
		if (isPermanentFailure(answer)) {
			showGenericError();
			// Reloads the library record, because the service may have accepted some of the changes.
			void loadUserData(this.#pathName);
		}
		const isDown = answer.error && !isPermanentFailure(answer);
		if (this.#marks.length > 0) this.#wait(isDown ? RETRY_MS : PAUSE_MS);
	}

	#wait(pause: number): void {
		clearTimeout(this.#timer);
		this.#timer = setTimeout(() => this.flush(), pause);
	}

	/** Resolves when the marks are saved on the device. */
	#change(marks: readonly PaperMark[]): Promise<unknown> {
		this.#marks = marks;
		const before = this.#optimisticUpdate;
		this.#optimisticUpdate = this.#show(marks);
		before?.rollback();
		return marks.length > 0 ? this.#file.write(marks) : this.#file.delete();
	}

	#show(marks: readonly PaperMark[]) {
		if (marks.length === 0) return undefined;
		return showUserData(this.#pathName, (data) =>
			withShelf(data, marks.reduce(markVolumes, shelfOf(data)))
		);
	}
}

/**
 * The endpoints replace complete lists, so they are based on the current record, which another device may
 * have changed.
 */
async function sendMarks(
	pathName: string,
	marks: readonly PaperMark[],
	saveMarks: (marks: PaperMark[]) => Promise<unknown>
): Promise<ApiResult> {
	let record = await loadUserData(pathName);
	if (!record.error && !shelfOf(record.data).onShelf) {
		const added = await addSerieToLibrary({ seriesPath: pathName, format: 'paper' });
		if (added.error) return added;
		record = await loadUserData(pathName);
	}
	if (record.error) return record;
	const before = shelfOf(record.data);
	const { owned, statuses, wished } = paperChanges(before, marks.reduce(markVolumes, before));
	if (owned.length > 0) {
		// Saving the volume list resets its read marks on the service. Keep them on the device until they are
		// saved again.
		await saveMarks(
			statuses.map(({ editionName, read }) => ({
				edition: editionName,
				numbers: read,
				state: 'read'
			}))
		);
		const answer = await addPurchasedVolumes({ seriesPath: pathName, newPurchasedList: owned });
		if (answer.error) return answer;
	}
	for (const status of statuses) {
		const answer = await setPaperReadStatus({ pathName, ...status });
		if (answer.error) return answer;
	}
	return wished ? updateSerieWishlist({ pathName, newPaperWishlist: wished }) : record;
}

// eslint-disable-next-line svelte/prefer-svelte-reactivity -- no screen draws the map itself
const savings = new Map<string, PaperSaving>();

/** Returns the shared instance for a series, because pending marks must outlive the screen. */
export function paperSavingOf(pathName: string): PaperSaving {
	const saving = savings.get(pathName) ?? new PaperSaving(pathName);
	savings.set(pathName, saving);
	return saving;
}

/** Resumes saving the signed-in user's pending marks of all series. */
export async function resumePaperMarks(): Promise<void> {
	for (const [pathName, marks] of await readUserFiles<PaperMark[]>(KIND)) {
		if (Array.isArray(marks)) paperSavingOf(pathName).resume(marks);
	}
}
