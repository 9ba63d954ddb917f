/** What was read without a connection waits in a file until the service has it. */
import { get } from 'svelte/store';
import { saveReaderSettings, saveReadingProgress, setLibraryStatus } from '#lib/core/api/series.ts';
import { deleteDataFile, readDataJson, USER_PATH, writeDataFile } from '#lib/core/files.ts';
import { logged, offlineNavigation, user } from '#lib/core/stores.ts';
import {
	addEntry,
	nextEntry,
	withoutSent,
	withoutSerie,
	type QueuedProgress,
	type ReadingProgress
} from './queue-rules.ts';

export type { ReadingProgress };

const FILE = `${USER_PATH}/offlineProgress.json`;

let changes: Promise<unknown> = Promise.resolve();

const readQueue = async () => (await readDataJson<QueuedProgress[]>(FILE)) ?? [];

/** One change after the other: the reader may add an entry while others are being sent. */
function changeQueue(change: (entries: QueuedProgress[]) => QueuedProgress[]): Promise<void> {
	const done = changes.then(async () => {
		const before = await readQueue();
		const after = change(before);
		if (after.length > 0) await writeDataFile(FILE, after);
		else if (before.length > 0) await deleteDataFile(FILE);
	});
	changes = done.catch(() => {});
	return done;
}

/** Keeps what the signed-in user read offline. */
export async function queueReadingProgress(
	pathName: string,
	progress: ReadingProgress
): Promise<void> {
	const { username } = get(user);
	if (!username) return;
	const date = new Date().toISOString();
	await changeQueue((entries) => addEntry(entries, { pathName, username, date, progress }));
}

/** To be called once a series' progress was saved online: what still waits is older. */
export const forgetReadingProgress = (pathName: string) =>
	changeQueue((entries) => withoutSerie(entries, pathName));

let replaying = false;

/** Sends what waits, in the order of reading. What the service doesn't take stays for next time. */
export async function replayReadingProgress(): Promise<void> {
	const { username } = get(user);
	if (replaying || !username) return;
	replaying = true;
	const mayGoOn = () =>
		get(logged) !== '' && get(user).username === username && !get(offlineNavigation);
	const tried: QueuedProgress[] = [];
	await changeQueue((entries) => entries.filter((entry) => entry.username === username));
	while (mayGoOn()) {
		const entry = nextEntry(await readQueue(), username, tried);
		if (!entry) break;
		tried.push(entry);
		if (await send(entry)) await changeQueue((entries) => withoutSent(entries, entry));
	}
	replaying = false;
}

async function send({ pathName: seriePath, date, progress: reading }: QueuedProgress) {
	const { lastRead, progress, status, readerSettings } = reading;
	const saved = await saveReadingProgress({ seriePath, lastRead, progress, date });
	if (saved.error) return false;
	const others = await Promise.all([
		setLibraryStatus({ seriePath, status }),
		saveReaderSettings({ seriePath, readerSettings })
	]);
	return others.every(({ error }) => !error);
}
