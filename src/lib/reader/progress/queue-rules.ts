import type { Position, ReadingStatus, SavedReaderSettings } from '#lib/core/records.ts';

export interface ReadingProgress {
	status: ReadingStatus;
	lastRead: Position;
	progress: Position;
	readerSettings: SavedReaderSettings;
}

/** How far a user read a series while the service was out of reach. */
export interface QueuedProgress {
	pathName: string;
	username: string;
	/** When it was read, as an ISO text. */
	date: string;
	progress: ReadingProgress;
}

/** One entry for each series: the last one tells all. */
export function addEntry(entries: QueuedProgress[], entry: QueuedProgress): QueuedProgress[] {
	return [...withoutSerie(entries, entry.pathName), entry];
}

export const withoutSerie = (entries: QueuedProgress[], pathName: string) =>
	entries.filter((entry) => entry.pathName !== pathName);

/** Leaves what was read on after `sent` had been taken. */
export const withoutSent = (entries: QueuedProgress[], sent: QueuedProgress) =>
	entries.filter(({ pathName, date }) => pathName !== sent.pathName || date !== sent.date);

/** The user's earliest entry that wasn't tried yet. */
export function nextEntry(
	entries: QueuedProgress[],
	username: string,
	tried: QueuedProgress[]
): QueuedProgress | undefined {
	return entries
		.filter(
			(entry) => entry.username === username && withoutSent(tried, entry).length === tried.length
		)
		.sort((a, b) => a.date.localeCompare(b.date))[0];
}
