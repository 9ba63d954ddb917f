import { get } from 'svelte/store';
import { offlineNavigation, user } from '#lib/core/stores.ts';
import { isRefusal, Waiting, whatWaits } from '#lib/core/saving/waiting.ts';
import { ownSerie, showUserData } from './own-records.ts';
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
 * Saves how far the user reads a series, and with which settings. It shows at once, on every screen;
 * until the service has it, it waits on the device.
 */
class ReadingSaving {
	readonly #pathName: string;
	readonly #waiting: Waiting<Unsent>;
	#unsent: Unsent | undefined;
	/** What is unsent, as screens show it. */
	#shown: ReturnType<typeof showUserData> | undefined;
	#sending = Promise.resolve();
	#retry: ReturnType<typeof setTimeout> | undefined;

	constructor(pathName: string) {
		this.#pathName = pathName;
		this.#waiting = new Waiting(KIND, pathName);
	}

	/** To be taken when a page comes on screen, which may be saved much later. */
	moment(userData = ownSerie({ pathName: this.#pathName }).userData): Moment {
		const { lastRead, status = 'planToRead', format } = userData ?? {};
		const known = this.#unsent?.known ?? (lastRead ? [lastRead] : []);
		return { date: new Date().toISOString(), known, status, format };
	}

	/** To be called when the user changes the status or the formats: pages read before leave them alone. */
	keep(field: 'status' | 'format'): void {
		if (!this.#unsent) return;
		delete this.#unsent[field];
		void this.#waiting.keep(this.#unsent);
	}

	/** Ends when the device has it and the service has answered. */
	async save(reading: Reading, moment = this.moment()): Promise<void> {
		const before = this.#unsent;
		// Settings alone say nothing of the place.
		const { date, known } = reading.lastRead ? moment : (before ?? moment);
		const merged = withReading(before?.reading ?? {}, reading);
		// The first unsent page tells the status and the formats from before the reading.
		this.#unsent = { ...moment, ...before, reading: merged, date, known };
		const kept = this.#waiting.keep(this.#unsent);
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
		const failure =
			(await sendReading(this.#pathName, sent)) ??
			// The user may have changed the status or the formats meanwhile.
			(await markAsReading(this.#pathName, this.#unsent ?? sent));
		if (failure && !isRefusal(failure)) {
			this.#retry = setTimeout(() => this.send(), RETRY_MS);
			return;
		}
		// The user may have read on meanwhile.
		if (this.#unsent !== sent) return;
		this.#unsent = undefined;
		if (failure) this.#shown?.takeBack();
		else this.#shown?.keep();
		this.#shown = undefined;
		await this.#waiting.forget();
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
	for (const [pathName, unsent] of await whatWaits<Partial<Unsent> | null>(KIND)) {
		const { reading, ...moment } = unsent ?? {};
		const date = new Date().toISOString();
		if (reading) void readingSavingOf(pathName).save(reading, { date, known: [], ...moment });
	}
}

/** Tries again whatever waits. */
export async function sendReadings(): Promise<void> {
	await takeUpReadings();
	await Promise.all([...savings.values()].map((saving) => saving.send()));
}
