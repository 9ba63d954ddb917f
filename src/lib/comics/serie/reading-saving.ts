import { get } from 'svelte/store';
import type { ApiResult } from '#lib/core/api/request.ts';
import { saveReaderSettings, saveReadingProgress, setLibraryStatus } from '#lib/core/api/series.ts';
import type { LibraryUserData, Position } from '#lib/core/records.ts';
import { offlineNavigation, user } from '#lib/core/stores.ts';
import { isRefusal, Waiting, whatWaits } from '#lib/core/saving/waiting.ts';
import { askUserData, changeOwn, ownSerie, showUserData } from './own-records.ts';

const KIND = 'reading';
const RETRY_MS = 30_000;

/** What reading changes in the user's record of a series. */
export type Reading = Pick<LibraryUserData, 'lastRead' | 'progress' | 'readerSettings'>;

interface Unsent {
	reading: Reading;
	/** When it was read, as an ISO text. */
	date: string;
	/** The user's record was not known then, and may be further on. */
	unchecked: boolean;
}

/** Chapters are numbered through the whole series. */
const isFurther = (one: Position, other: Position) =>
	one.chapter > other.chapter || (one.chapter === other.chapter && one.page > other.page);

/** Nobody gets back behind the furthest page they have reached. */
function withReading(data: LibraryUserData, reading: Reading): LibraryUserData {
	const { progress } = data;
	const isBehind = progress && reading.progress && isFurther(progress, reading.progress);
	return { ...data, ...reading, ...(isBehind && { progress }) };
}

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

	/** Ends when the device has it and the service has answered. */
	async save(
		reading: Reading,
		{ unchecked = false, date = new Date().toISOString() } = {}
	): Promise<void> {
		const before = this.#unsent;
		this.#unsent = {
			reading: withReading(before?.reading ?? {}, reading),
			unchecked: unchecked || before?.unchecked === true,
			date
		};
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
		const failure = await sendReading(this.#pathName, sent);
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

const NOT_IN_LIBRARY: ApiResult = { data: '', error: true, statusCode: 404 };

/** Gives the answer by which something failed, if it did. */
async function sendReading(
	pathName: string,
	{ reading, date, unchecked }: Unsent
): Promise<ApiResult | undefined> {
	const { lastRead, readerSettings } = reading;
	let { progress } = reading;
	if (unchecked) {
		const record = await askUserData(pathName);
		if (record.error) return record;
		if (!record.data.progress) return NOT_IN_LIBRARY;
		progress = withReading(record.data, { progress }).progress;
	}
	const seriePath = pathName;
	const calls = [
		() => lastRead && progress && saveReadingProgress({ seriePath, lastRead, progress, date }),
		() => lastRead && markAsReading(pathName),
		() => readerSettings && saveReaderSettings({ seriePath, readerSettings })
	];
	for (const call of calls) {
		const answer = await call();
		if (answer?.error) return answer;
	}
	return undefined;
}

async function markAsReading(pathName: string): Promise<ApiResult | undefined> {
	const status = 'reading';
	if (ownSerie({ pathName }).userData?.status === status) return undefined;
	const mark = (data?: LibraryUserData) => ({ ...data, status }) as const;
	return changeOwn(pathName, 'userData', mark, () =>
		setLibraryStatus({ seriePath: pathName, status })
	);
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
		const { reading, date } = unsent ?? {};
		// Another device may have read on since.
		if (reading) void readingSavingOf(pathName).save(reading, { date, unchecked: true });
	}
}

/** Tries again whatever waits. */
export async function sendReadings(): Promise<void> {
	await takeUpReadings();
	await Promise.all([...savings.values()].map((saving) => saving.send()));
}
