/** The files of the catalogue on the content host: a list of pieces, and each piece packed. */

/** The layout of the rows. Pieces of another one can't be read. */
export const INDEX_VERSION = '1.1.5';

/** A piece of the catalogue as the device keeps it. */
export interface HashTableEntry {
	cursor: string;
	hash: string;
	/** The values of its series as JSON, or the packed file itself. */
	chunk: string | Uint8Array;
}

/** The app keeps pieces ready to read; elsewhere they stay packed. */
export type IndexEnvironment = 'app' | 'fe';

const TIME_LIMIT_MS = 30_000;

/** Does not push aside what the page on screen asks for. */
const get = (url: string) =>
	fetch(url, { priority: 'low', signal: AbortSignal.timeout(TIME_LIMIT_MS) });

/** The names of all pieces, or nothing when there is no list. */
export async function fetchHashTable(url: string): Promise<string[] | undefined> {
	const response = await get(url);
	if (response.status === 404) return undefined;
	const names: unknown = await response.json();
	if (!response.ok || !Array.isArray(names)) throw new Error(`${url} holds no list.`);
	return names;
}

/** Tries up to `tries` times; answers nothing when the host keeps refusing. */
export async function fetchIndexChunk(
	directory: string,
	name: string,
	tries: number
): Promise<Uint8Array | undefined> {
	for (let left = tries; left > 0; left--) {
		const response = await get(`${directory}${name}.json.gz`);
		if (response.status === 200) return new Uint8Array(await response.arrayBuffer());
	}
	return undefined;
}

/** The text of a packed piece. Some hosts and proxies unpack it on the way. */
export async function unpack(bytes: Uint8Array): Promise<string> {
	const packed = bytes[0] === 0x1f && bytes[1] === 0x8b;
	const blob = new Blob([bytes as BlobPart]);
	const stream = packed
		? blob.stream().pipeThrough(new DecompressionStream('gzip'))
		: blob.stream();
	return new Response(stream).text();
}

export function splitName(name: string): { cursor: string; hash: string } {
	const [cursor = '', hash = ''] = name.split('-');
	return { cursor, hash };
}

export interface HashTableDiff {
	chunksToFetch: string[];
	/** Cursors that are gone, by the cursor with whose new piece they are deleted. */
	chunksToDelete: Record<string, string[]>;
}

/** Compares the listed pieces with the hashes of those on the device. */
export function diffHashTable(
	names: string[],
	storedHashes: Record<string, string>
): HashTableDiff {
	if (Object.keys(storedHashes).length === 0) return { chunksToFetch: names, chunksToDelete: {} };

	const listed = Object.fromEntries(
		names.map((name) => {
			const { cursor, hash } = splitName(name);
			return [cursor, hash];
		})
	);
	const chunksToFetch: string[] = [];
	const chunksToDelete: Record<string, string[]> = {};
	let gone: string[] = [];
	let latest: string | undefined;
	// An object's keys come in rising order when they are numbers.
	for (const cursor of Object.keys({ ...storedHashes, ...listed })) {
		const hash = listed[cursor];
		if (!hash) {
			gone.push(cursor);
		} else if (hash !== storedHashes[cursor]) {
			chunksToFetch.push(`${cursor}-${hash}`);
			if (gone.length > 0) chunksToDelete[cursor] = gone;
			gone = [];
			latest = cursor;
		}
	}
	// A catalogue that became shorter must not leave old copies of series behind its new ones.
	if (gone.length > 0 && latest !== undefined) {
		chunksToDelete[latest] = [...(chunksToDelete[latest] ?? []), ...gone];
	}
	return { chunksToFetch, chunksToDelete };
}
