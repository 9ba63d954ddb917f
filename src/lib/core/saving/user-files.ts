/**
 * What the user did and the service doesn't have yet. It waits in files of its own on the device,
 * under its owner's name, over failures, restarts and other users.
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

/** One thing that may have to wait, such as the marks on one series. */
export class UserFile<T> {
	readonly #file: () => string;

	/** The owner is, when not given, whoever is signed in at the time; '' stands for a guest. */
	constructor(kind: string, id: string, owner?: string) {
		this.#file = () => `${USER_FILES_PATH}/${prefixOf(kind, owner)}${encodeURIComponent(id)}.json`;
	}

	read(): Promise<T | undefined> {
		return this.#enqueue((file) => readDataJson<T>(file));
	}

	/** In place of what waited before. */
	write(thing: T): Promise<unknown> {
		return this.#enqueue((file) => writeDataFile(file, thing));
	}

	delete(): Promise<unknown> {
		return this.#enqueue(deleteDataFile);
	}

	/** Whoever reads finds what was kept last, or nothing any more, however busy the device is. */
	#enqueue<Answer>(work: (file: string) => Promise<Answer>): Promise<Answer> {
		const file = this.#file();
		return enqueue(file, () => work(file));
	}
}

async function filesWith(prefix: string): Promise<string[]> {
	const files = filesOf(await listDataDir(USER_FILES_PATH));
	return files.map(({ name }) => name).filter((name) => name.startsWith(prefix));
}

/** All that waits of one kind, by its id, which may begin with `start`. What cannot be read costs only itself. */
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

/** For an owner who will never be back. */
export async function deleteUserFiles(owner: string): Promise<void> {
	const own = await filesWith(`${encodeURIComponent(owner)} `);
	await Promise.all(own.map((name) => deleteDataFile(`${USER_FILES_PATH}/${name}`)));
}

/**
 * The service has understood, and won't: trying again doesn't help. Its other failures pass, and so
 * do pages of a gateway before it.
 */
export const isPermanentFailure = ({ error, statusCode, data }: ApiResult) =>
	error &&
	statusCode >= 400 &&
	statusCode < 500 &&
	![401, 408, 429].includes(statusCode) &&
	!data.startsWith('<');
