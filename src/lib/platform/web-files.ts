/**
 * The app's files in a browser, stored in IndexedDB. Names and contents are in separate tables, so that
 * listing a folder doesn't read its files.
 */
import type { FileInfo, FilesystemPlugin } from '@capacitor/filesystem';

type Metadata = Omit<FileInfo, 'name' | 'uri'>;
type FilePath = Parameters<FilesystemPlugin['readdir']>[0];

const NAMES = 'names';
const CONTENTS = 'contents';

const partsOf = ({ path, directory }: FilePath) =>
	[directory ?? '', ...path.split('/')].filter(Boolean);
const pathOf = (file: FilePath) => partsOf(file).join('/');
/** Key in the table of names: [parent folder, name]. */
const nameKey = (parts: string[]): [string, string] => [
	parts.slice(0, -1).join('/'),
	parts.at(-1) ?? ''
];
/** Key range of a folder's direct entries: IndexedDB sorts arrays after all strings. */
const inFolder = (folder: string) => IDBKeyRange.bound([folder], [folder, []]);

let opened: Promise<IDBDatabase> | undefined;

function open(): Promise<IDBDatabase> {
	return new Promise((resolve, reject) => {
		const request = indexedDB.open('files', 1);
		request.onupgradeneeded = () => {
			for (const table of [NAMES, CONTENTS]) request.result.createObjectStore(table);
		};
		request.onerror = () => reject(request.error);
		request.onsuccess = () => resolve(request.result);
	});
}

type Requests<Result = void> = (names: IDBObjectStore, contents: IDBObjectStore) => Result;

async function run(mode: IDBTransactionMode, makeRequests: Requests): Promise<void> {
	const start = async () => (await (opened ??= open())).transaction([NAMES, CONTENTS], mode);
	const transaction = await start().catch(() => {
		// Phones close the database of an app in the background, so reopen it.
		opened = undefined;
		return start();
	});
	return new Promise((resolve, reject) => {
		makeRequests(transaction.objectStore(NAMES), transaction.objectStore(CONTENTS));
		transaction.oncomplete = () => resolve();
		transaction.onabort = () => reject(transaction.error);
		// Without an explicit commit, a page suspended here would block the next page's file access.
		transaction.commit();
	});
}

let readBatch: { queue: Requests[]; done: Promise<void> } | undefined;

/** Batches reads of the same tick, because a transaction takes longer than a request. */
async function read<Results extends unknown[]>(
	makeRequests: Requests<{ [K in keyof Results]: IDBRequest<Results[K]> }>
): Promise<Results> {
	let requests: IDBRequest[] = [];
	if (!readBatch) {
		const queue: Requests[] = [];
		const done = Promise.resolve().then(() => {
			readBatch = undefined;
			return run('readonly', (...tables) => queue.forEach((request) => request(...tables)));
		});
		readBatch = { queue, done };
	}
	readBatch.queue.push((...tables) => (requests = makeRequests(...tables)));
	await readBatch.done;
	// Chromium reports the end of a committed transaction before the results above 64 KB.
	for (const request of requests) {
		if (request.readyState === 'done') continue;
		await new Promise((resolve, reject) => {
			request.onsuccess = resolve;
			request.onerror = () => reject(request.error);
		});
	}
	return requests.map(({ result }) => result) as Results;
}

function putFolders(names: IDBObjectStore, parts: string[]) {
	const now = Date.now();
	const folder: Metadata = { type: 'directory', size: 0, ctime: now, mtime: now };
	for (let depth = parts.length; depth > 0; depth--)
		names.put(folder, nameKey(parts.slice(0, depth)));
}

export const webFiles = {
	async readFile(file) {
		const [data] = await read<[string | ArrayBuffer | undefined]>((_, contents) => [
			contents.get(pathOf(file))
		]);
		if (data === undefined) throw new Error(`There is no file ${file.path}.`);
		return { data: typeof data === 'string' ? data : new Blob([data]) };
	},

	async writeFile({ data, ...file }) {
		const [parts, uri, now] = [partsOf(file), pathOf(file), Date.now()];
		// WebKit can't store blobs in private windows; the transaction would never end.
		const content = data instanceof Blob ? await data.arrayBuffer() : data;
		const size = data instanceof Blob ? data.size : data.length;
		await run('readwrite', (names, contents) => {
			putFolders(names, parts.slice(0, -1));
			names.put({ type: 'file', size, ctime: now, mtime: now } satisfies Metadata, nameKey(parts));
			contents.put(content, uri);
		});
		return { uri };
	},

	async deleteFile(file) {
		await run('readwrite', (names, contents) => {
			names.delete(nameKey(partsOf(file)));
			contents.delete(pathOf(file));
		});
	},

	async mkdir(file) {
		const parts = partsOf(file);
		const [found] = await read<[Metadata | undefined]>((names) => [names.get(nameKey(parts))]);
		// Most folders already exist. Avoiding the write keeps reads from waiting for it.
		if (found?.type !== 'directory') await run('readwrite', (names) => putFolders(names, parts));
	},

	async rmdir(file) {
		const folder = pathOf(file);
		await run('readwrite', (names, contents) => {
			names.delete(nameKey(partsOf(file)));
			names.delete(inFolder(folder));
			// "0" is the character after "/", so the range contains everything below the folder.
			names.delete(IDBKeyRange.bound([`${folder}/`], [`${folder}0`], false, true));
			contents.delete(IDBKeyRange.bound(`${folder}/`, `${folder}0`, false, true));
		});
	},

	async readdir(file) {
		const folder = pathOf(file);
		const [folderEntry, keys, entries] = await read<
			[Metadata | undefined, IDBValidKey[], Metadata[]]
		>((names) => [
			names.get(nameKey(partsOf(file))),
			names.getAllKeys(inFolder(folder)),
			names.getAll(inFolder(folder))
		]);
		if (folderEntry?.type !== 'directory') throw new Error(`There is no folder ${file.path}.`);
		const files = entries.map((entry, index): FileInfo => {
			const [, name] = keys[index] as [string, string];
			return { ...entry, name, uri: `${folder}/${name}` };
		});
		return { files };
	},

	checkPermissions: async () => ({ publicStorage: 'granted' }),
	requestPermissions: async () => ({ publicStorage: 'granted' })
} satisfies Partial<FilesystemPlugin>;
