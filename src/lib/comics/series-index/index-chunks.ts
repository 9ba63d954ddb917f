/** Downloads the chunks of the search index: a list of file names, and one gzip file per chunk. */

/** Version of the row format. Chunks of other versions can't be read. */
export const INDEX_VERSION = '1.1.5';

/** Chunk of the search index as stored on the device. */
export interface HashTableEntry {
	cursor: string;
	hash: string;
	/** JSON of the series, or the compressed file. */
	chunk: string | Uint8Array;
}

/** "app" stores uncompressed chunks, "fe" compressed ones. */
export type IndexEnvironment = 'app' | 'fe';

const TIME_LIMIT_MS = 30_000;

/** Low priority, so that requests of the current page come first. */
const get = (url: string) =>
	fetch(url, { priority: 'low', signal: AbortSignal.timeout(TIME_LIMIT_MS) });

/**
 * Returns the names of the files that make up the series index, or undefined if the service has no index.
 */
export async function fetchHashTable(url: string): Promise<string[] | undefined> {
	const response = await get(url);
	if (response.status === 404) return undefined;
	const names: unknown = await response.json();
	if (!response.ok || !Array.isArray(names)) throw new Error(`${url} holds no list.`);
	return names;
}

/** Downloads a chunk with up to `tries` attempts. Returns undefined if all of them fail. */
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

/** Decompresses a chunk. Some servers and proxies have already decompressed it. */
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
	/** Obsolete cursors, grouped by the cursor after whose download they can be deleted. */
	chunksToDelete: Record<string, string[]>;
}

/** Compares the service's list of chunks with the hashes of the stored ones. */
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
	// Cursors are numeric keys, which objects always iterate in ascending order.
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
	// If the catalogue has fewer chunks than before, obsolete ones must be deleted, or they would overwrite
	// newer records.
	if (gone.length > 0 && latest !== undefined) {
		chunksToDelete[latest] = [...(chunksToDelete[latest] ?? []), ...gone];
	}
	return { chunksToFetch, chunksToDelete };
}
