/**
 * JSON files on the device that belong to one user, such as unsent changes. They survive restarts and
 * aren't shown to other users of the device.
 */
import { get } from 'svelte/store';
import type { ApiResult } from '../api/request.ts';
import {
	deleteDataFile,
	filesOf,
	listDataDir,
	readDataJson,
	USER_FILES_PATH,
	writeDataFile
} from '../files.ts';
import { user } from '../stores.ts';
import { enqueue } from './task-queue.ts';

const ownName = () => get(user).username ?? '';
const prefixOf = (kind: string, owner = ownName()) => `${encodeURIComponent(owner)} ${kind} `;

/** One JSON file, for example the unsent marks of a series. */
export class UserFile<T> {
	readonly #file: () => string;

	/**
	 * `owner` is a username, '' for a guest. By default it is the signed-in user at the time of the call.
	 */
	constructor(kind: string, id: string, owner?: string) {
		this.#file = () => `${USER_FILES_PATH}/${prefixOf(kind, owner)}${encodeURIComponent(id)}.json`;
	}

	read(): Promise<T | undefined> {
		return this.#enqueue((file) => readDataJson<T>(file));
	}

	write(thing: T): Promise<unknown> {
		return this.#enqueue((file) => writeDataFile(file, thing));
	}

	delete(): Promise<unknown> {
		return this.#enqueue(deleteDataFile);
	}

	/** Queues file access, so that `read` returns what was written last. */
	#enqueue<Answer>(work: (file: string) => Promise<Answer>): Promise<Answer> {
		const file = this.#file();
		return enqueue(file, () => work(file));
	}
}

async function filesWith(prefix: string): Promise<string[]> {
	const files = filesOf(await listDataDir(USER_FILES_PATH));
	return files.map(({ name }) => name).filter((name) => name.startsWith(prefix));
}

/** Reads all files of a kind, by ID, whose IDs begin with `start`. Unreadable files are skipped. */
export async function readUserFiles<T>(
	kind: string,
	owner?: string,
	start = ''
): Promise<Map<string, T>> {
	const prefix = prefixOf(kind, owner);
	const files = await filesWith(prefix + encodeURIComponent(start));
	const things = await Promise.all(
		files.map(async (name) => {
			const id = decodeURIComponent(name.slice(prefix.length, -'.json'.length));
			return [id, await readDataJson<T>(`${USER_FILES_PATH}/${name}`)] as const;
		})
	);
	return new Map(things.flatMap(([id, thing]) => (thing === undefined ? [] : [[id, thing]])));
}

/** Deletes all files of a user, after their account was deleted. */
export async function deleteUserFiles(owner: string): Promise<void> {
	const own = await filesWith(`${encodeURIComponent(owner)} `);
	await Promise.all(own.map((name) => deleteDataFile(`${USER_FILES_PATH}/${name}`)));
}

/**
 * Whether the service has rejected the request for good, so that a retry is pointless. Timeouts, server
 * errors and HTML error pages of a gateway are temporary.
 */
export const isPermanentFailure = ({ error, statusCode, data }: ApiResult) =>
	error &&
	statusCode >= 400 &&
	statusCode < 500 &&
	![401, 408, 429].includes(statusCode) &&
	!data.startsWith('<');
