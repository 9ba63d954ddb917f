/**
 * The app's files in a browser. A table of names, by folder, stands apart from what the files hold, so
 * that a folder is listed without reading them.
 */
import type { FileInfo, FilesystemPlugin } from '@capacitor/filesystem';

type Facts = Omit<FileInfo, 'name' | 'uri'>;
type Place = Parameters<FilesystemPlugin['readdir']>[0];

const NAMES = 'names';
const CONTENTS = 'contents';

const partsOf = ({ path, directory }: Place) =>
	[directory ?? '', ...path.split('/')].filter(Boolean);
const pathOf = (place: Place) => partsOf(place).join('/');
/** A file or folder by the folder that it is in. */
const nameKey = (parts: string[]): [string, string] => [
	parts.slice(0, -1).join('/'),
	parts.at(-1) ?? ''
];
/** An empty list follows every text. */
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

type Ask<Answer = void> = (names: IDBObjectStore, contents: IDBObjectStore) => Answer;

/** Does all that is asked as one: no request waits for the answer to another. */
async function run(mode: IDBTransactionMode, ask: Ask): Promise<void> {
	const begin = async () => (await (opened ??= open())).transaction([NAMES, CONTENTS], mode);
	const transaction = await begin().catch(() => {
		// A phone closes the files of an app that sleeps.
		opened = undefined;
		return begin();
	});
	return new Promise((resolve, reject) => {
		ask(transaction.objectStore(NAMES), transaction.objectStore(CONTENTS));
		transaction.oncomplete = () => resolve();
		transaction.onabort = () => reject(transaction.error);
		// Left open, a page that goes to sleep would keep the next one from all files.
		transaction.commit();
	});
}

let reading: { asks: Ask[]; done: Promise<void> } | undefined;

/** A transaction takes longer than a request: what is read at the same moment shares one. */
async function read<Answers extends unknown[]>(
	ask: Ask<{ [K in keyof Answers]: IDBRequest<Answers[K]> }>
): Promise<Answers> {
	let requests: IDBRequest[] = [];
	if (!reading) {
		const asks: Ask[] = [];
		const done = Promise.resolve().then(() => {
			reading = undefined;
			return run('readonly', (...tables) => asks.forEach((ask) => ask(...tables)));
		});
		reading = { asks, done };
	}
	reading.asks.push((...tables) => (requests = ask(...tables)));
	await reading.done;
	return requests.map(({ result }) => result) as Answers;
}

function putFolders(names: IDBObjectStore, parts: string[]) {
	const now = Date.now();
	const folder: Facts = { type: 'directory', size: 0, ctime: now, mtime: now };
	for (let depth = parts.length; depth > 0; depth--)
		names.put(folder, nameKey(parts.slice(0, depth)));
}

export const webFiles = {
	async readFile(place) {
		const [data] = await read<[string | ArrayBuffer | undefined]>((_, contents) => [
			contents.get(pathOf(place))
		]);
		if (data === undefined) throw new Error(`There is no file ${place.path}.`);
		return { data: typeof data === 'string' ? data : new Blob([data]) };
	},

	async writeFile({ data, ...place }) {
		const [parts, uri, now] = [partsOf(place), pathOf(place), Date.now()];
		// In a private window WebKit cannot keep blobs, and waits for them without end.
		const content = data instanceof Blob ? await data.arrayBuffer() : data;
		const size = data instanceof Blob ? data.size : data.length;
		await run('readwrite', (names, contents) => {
			putFolders(names, parts.slice(0, -1));
			names.put({ type: 'file', size, ctime: now, mtime: now } satisfies Facts, nameKey(parts));
			contents.put(content, uri);
		});
		return { uri };
	},

	async deleteFile(place) {
		await run('readwrite', (names, contents) => {
			names.delete(nameKey(partsOf(place)));
			contents.delete(pathOf(place));
		});
	},

	async mkdir(place) {
		const parts = partsOf(place);
		const [found] = await read<[Facts | undefined]>((names) => [names.get(nameKey(parts))]);
		// Whoever reads waits for those that write, and most folders are there since the first start.
		if (found?.type !== 'directory') await run('readwrite', (names) => putFolders(names, parts));
	},

	async rmdir(place) {
		const folder = pathOf(place);
		await run('readwrite', (names, contents) => {
			names.delete(nameKey(partsOf(place)));
			names.delete(inFolder(folder));
			// "0" follows the slash.
			names.delete(IDBKeyRange.bound([`${folder}/`], [`${folder}0`], false, true));
			contents.delete(IDBKeyRange.bound(`${folder}/`, `${folder}0`, false, true));
		});
	},

	async readdir(place) {
		const folder = pathOf(place);
		const [own, keys, facts] = await read<[Facts | undefined, IDBValidKey[], Facts[]]>((names) => [
			names.get(nameKey(partsOf(place))),
			names.getAllKeys(inFolder(folder)),
			names.getAll(inFolder(folder))
		]);
		if (own?.type !== 'directory') throw new Error(`There is no folder ${place.path}.`);
		const files = facts.map((fact, index): FileInfo => {
			const [, name] = keys[index] as [string, string];
			return { ...fact, name, uri: `${folder}/${name}` };
		});
		return { files };
	},

	checkPermissions: async () => ({ publicStorage: 'granted' }),
	requestPermissions: async () => ({ publicStorage: 'granted' })
} satisfies Partial<FilesystemPlugin>;
