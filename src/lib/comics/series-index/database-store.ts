/** Stores the chunks of the search index in IndexedDB. */
import type { HashTableEntry } from './index-chunks.ts';

const TABLE = 'hashTable';
/** Number of records per transaction. Reading more at once would block the page. */
const RECORDS_AT_ONCE = 20;

const answerOf = <T>(request: IDBRequest<T>) =>
	new Promise<T>((resolve, reject) => {
		request.onsuccess = () => resolve(request.result);
		request.onerror = () => reject(request.error);
	});

/**
 * Version 1 is passed on each call, so the upgrade handler, the one place where a table can be
 * created, runs when the database doesn't exist yet.
 */
function open(): Promise<IDBDatabase> {
	const request = indexedDB.open('series-search', 1);
	request.onupgradeneeded = () => {
		const { result: database } = request;
		if (!database.objectStoreNames.contains(TABLE)) {
			database.createObjectStore(TABLE, { keyPath: 'cursor' });
		}
	};
	return answerOf(request);
}

/**
 * Reads each batch in its own transaction, because an IndexedDB transaction ends by itself once it
 * has no pending requests, which can happen while the consumer handles the yielded records.
 */
export async function* loadRecords(): AsyncGenerator<HashTableEntry> {
	const database = await open();
	try {
		let records: HashTableEntry[];
		let rest: IDBKeyRange | undefined;
		do {
			const table = database.transaction(TABLE, 'readonly').objectStore(TABLE);
			records = await answerOf<HashTableEntry[]>(table.getAll(rest, RECORDS_AT_ONCE));
			yield* records;
			// `true` excludes the last cursor itself. With 45 records the batches hold 20, 20 and
			// 5; with 40, a third, empty batch ends the loop.
			rest = records.length > 0 ? IDBKeyRange.lowerBound(records.at(-1)!.cursor, true) : undefined;
		} while (records.length === RECORDS_AT_ONCE);
	} finally {
		database.close();
	}
}

export async function saveRecord(
	entry: HashTableEntry,
	staleCursors: string[] = []
): Promise<void> {
	const database = await open();
	const table = database.transaction(TABLE, 'readwrite').objectStore(TABLE);
	// Shares the transaction with `put`, so obsolete chunks disappear only if the new one is
	// stored.
	for (const cursor of staleCursors) table.delete(cursor);
	await answerOf(table.put(entry)).finally(() => database.close());
}
