/** Stores the chunks of the search index as files, one per cursor. */
import {
	deleteDataFile,
	listDataDir,
	makeDataDir,
	readDataJson,
	SEARCH_ENGINE_PATH,
	writeDataFile
} from '#lib/core/files.ts';
import type { HashTableEntry } from './index-chunks.ts';

/** Separates the file's header from the series data. */
const VALUES = ',"chunk":';
/** Number of files read in parallel. More would need too much memory. */
const FILES_AT_ONCE = 10;

// Cursors come from the server; encoding them prevents path traversal.
const fileOf = (cursor: string) => `${SEARCH_ENGINE_PATH}/${encodeURIComponent(cursor)}.json`;

export async function* loadFiles(): AsyncGenerator<HashTableEntry> {
	const { result, error } = await listDataDir(SEARCH_ENGINE_PATH);
	if (error) {
		await makeDataDir(SEARCH_ENGINE_PATH);
		return;
	}
	const cursors = result.files.map(({ name }) => decodeURIComponent(name.replace(/\.json$/, '')));
	for (let at = 0; at < cursors.length; at += FILES_AT_ONCE) {
		yield* await Promise.all(cursors.slice(at, at + FILES_AT_ONCE).map(loadFile));
	}
}

async function loadFile(cursor: string): Promise<HashTableEntry> {
	try {
		const text = (await readDataJson<string>(fileOf(cursor), false))!;
		// Only parses the header of the file. The worker parses the series data.
		const end = text.indexOf(VALUES);
		const { hash } = JSON.parse(`${text.slice(0, end)}}`);
		return { cursor, hash, chunk: text.slice(end + VALUES.length, -1) };
	} catch {
		// An empty hash makes the next synchronisation download the chunk again.
		return { cursor, hash: '', chunk: '' };
	}
}

/**
 * Stores a chunk and deletes obsolete ones. If the storage is full, the chunk is downloaded again after
 * the next start.
 */
export async function saveFile(entry: HashTableEntry, staleCursors: string[] = []): Promise<void> {
	await Promise.all(staleCursors.map((cursor) => deleteDataFile(fileOf(cursor))));
	const { cursor, hash, chunk } = entry;
	const text = `${JSON.stringify({ cursor, hash }).slice(0, -1)}${VALUES}${chunk}}`;
	await writeDataFile(fileOf(cursor), text, false);
}
