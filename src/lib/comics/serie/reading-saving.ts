import { get } from 'svelte/store';
import { offlineNavigation, user } from '#lib/core/stores.ts';
import { isPermanentFailure, UserFile, readUserFiles } from '#lib/core/saving/user-files.ts';
import { cachedSerie, showUserData } from './user-records.ts';
import {
	sendReading,
	withReading,
	type Moment,
	type Reading,
	type Unsent
} from './send-reading.ts';

const KIND = 'reading';
const RETRY_MS = 30_000;

/**
 * Saves how far the user reads a series, and with which settings. It shows at once, on every screen;
 * until the service has it, it waits on the device.
 */
class ReadingSaving {
	readonly #pathName: string;
	readonly #waiting: UserFile<Unsent>;
	#unsent: Unsent | undefined;
	/** What is unsent, as screens show it. */
	#shown: ReturnType<typeof showUserData> | undefined;
	#sending = Promise.resolve();
	#retry: ReturnType<typeof setTimeout> | undefined;

	constructor(pathName: string) {
		this.#pathName = pathName;
		this.#waiting = new UserFile(KIND, pathName);
	}

	/** To be taken when a page comes on screen, which may be saved much later. */
	moment(): Moment {
		const { lastRead } = cachedSerie({ pathName: this.#pathName }).userData ?? {};
		const known = this.#unsent?.known ?? (lastRead ? [lastRead] : []);
		return { date: new Date().toISOString(), known };
	}

	/** Ends when the device has it and the service has answered. */
	async save(reading: Reading, moment = this.moment()): Promise<void> {
		const before = this.#unsent;
		// Settings alone say nothing of the place.
		const { date, known } = reading.lastRead ? moment : (before ?? moment);
		this.#unsent = { reading: withReading(before?.reading ?? {}, reading), date, known };
		const kept = this.#waiting.write(this.#unsent);
		this.#show(this.#unsent.reading);
		await Promise.all([kept, this.send()]);
	}

	/** One call after the other, so that the last place wins. */
	send(): Promise<void> {
		return (this.#sending = this.#sending.then(() => this.#send()));
	}

	#show(reading: Reading): void {
		const before = this.#shown;
		this.#shown = showUserData(this.#pathName, (data) => withReading(data, reading));
		before?.takeBack();
	}

	async #send(): Promise<void> {
		const sent = this.#unsent;
		clearTimeout(this.#retry);
		if (!sent || get(offlineNavigation)) return;
		const failure = await sendReading(this.#pathName, sent);
		if (failure && !isPermanentFailure(failure)) {
			this.#retry = setTimeout(() => this.send(), RETRY_MS);
			return;
		}
		// The user may have read on meanwhile.
		if (this.#unsent !== sent) return;
		this.#unsent = undefined;
		if (failure) this.#shown?.takeBack();
		else this.#shown?.keep();
		this.#shown = undefined;
		await this.#waiting.delete();
	}
}

const savings = new Map<string, ReadingSaving>();
/** By username: a guest may have read before their sign-in. */
const takenUp = new Map<string, Promise<void>>();

/** One for each series: what is on its way outlives the reader. */
export function readingSavingOf(pathName: string): ReadingSaving {
	const saving = savings.get(pathName) ?? new ReadingSaving(pathName);
	savings.set(pathName, saving);
	return saving;
}

/** Takes up what an earlier run of the app could not save, once for each user. */
export function takeUpReadings(): Promise<void> {
	const { username = '' } = get(user);
	const begun = takenUp.get(username) ?? takeUp();
	takenUp.set(username, begun);
	return begun;
}

async function takeUp(): Promise<void> {
	for (const [pathName, unsent] of await readUserFiles<Partial<Unsent> | null>(KIND)) {
		const { reading, date = new Date().toISOString(), known = [] } = unsent ?? {};
		if (reading) void readingSavingOf(pathName).save(reading, { date, known });
	}
}

/** Tries again whatever waits. */
export async function sendReadings(): Promise<void> {
	await takeUpReadings();
	await Promise.all([...savings.values()].map((saving) => saving.send()));
}
