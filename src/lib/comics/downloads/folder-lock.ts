import { enqueue } from '#lib/core/saving/task-queue.ts';

/** One thing after the other happens in a folder: nothing is stored there while it is removed. */
export const withFolderLock = <T>(folder: string, work: () => Promise<T>): Promise<T> =>
	enqueue(folder, () => locked(folder, work));

/** Other windows of a browser have the same files. Without encryption it has no locks for them. */
const locked = <T>(name: string, work: () => Promise<T>): Promise<T> =>
	isSecureContext ? navigator.locks.request(name, work) : work();
