/** The pieces of the catalogue as files of the app, one for each cursor. */
import {
	deleteDataFile,
	listDataDir,
	makeDataDir,
	readDataJson,
	SEARCH_ENGINE_PATH,
	writeDataFile
} from '#lib/core/files.ts';
import type { HashTableEntry } from './pieces.ts';

/** What stands before the values of the series, which come last in each file. */
const VALUES = ',"chunk":';
/** Enough to keep the reader busy, and few enough to be gone from memory soon. */
const FILES_AT_ONCE = 10;

// Cursors come from the content host: encoded, none leads to another directory.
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
		// The values are read elsewhere, and only once.
		const end = text.indexOf(VALUES);
		const { hash } = JSON.parse(`${text.slice(0, end)}}`);
		return { cursor, hash, chunk: text.slice(end + VALUES.length, -1) };
	} catch {
		// Without a hash, a damaged file is fetched again and written anew.
		return { cursor, hash: '', chunk: '' };
	}
}

/** When the storage is full the piece is missing at the next start, and fetched again. */
export async function saveFile(entry: HashTableEntry, staleCursors: string[] = []): Promise<void> {
	await Promise.all(staleCursors.map((cursor) => deleteDataFile(fileOf(cursor))));
	const { cursor, hash, chunk } = entry;
	const text = `${JSON.stringify({ cursor, hash }).slice(0, -1)}${VALUES}${chunk}}`;
	await writeDataFile(fileOf(cursor), text, false);
}
