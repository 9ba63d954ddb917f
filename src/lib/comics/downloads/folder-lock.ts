import { enqueue } from '#lib/core/saving/task-queue.ts';

/**
 * Runs tasks on the same directory one after the other, so that files aren't written while it is being
 * deleted.
 */
export const withFolderLock = <T>(folder: string, work: () => Promise<T>): Promise<T> =>
	enqueue(folder, () => locked(folder, work));

/**
 * The Web Locks API also covers other browser tabs. It is only available in secure contexts (https or
 * localhost), and rejects with a `SecurityError` if the browser blocks site data.
 */
async function locked<T>(name: string, work: () => Promise<T>): Promise<T> {
	if (!isSecureContext) return work();
	try {
		return await navigator.locks.request(name, work);
	} catch (error) {
		if ((error as Error).name === 'SecurityError') return work();
		throw error;
	}
}
