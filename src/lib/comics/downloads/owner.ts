/**
 * Downloads belong to one user. They are kept after a sign-out and deleted when another user signs in.
 */
import {
	deleteDataFile,
	DOWNLOADED_SERIES_PATH,
	LAST_USER_DOWNLOAD_PATH,
	makeLibraryDir,
	readDataJson,
	removeLibraryDir,
	writeDataFile
} from '#lib/core/files.ts';
import { enqueue } from '#lib/core/saving/task-queue.ts';

interface Owner {
	lastUserDownload?: string;
	/** Name of the field in older versions of the app. */
	lastDownloadUser?: string;
	/** True while the downloads are being deleted. */
	deleting?: boolean;
}

const QUEUE = 'owner of the downloads';

/** Deletes the downloads of other users. */
export const clearOtherUserDownloads = (username: string) => enqueue(QUEUE, () => clear(username));
export const clearDownloads = () => enqueue(QUEUE, removeAll);
/** Completes a deletion during which the app was closed. */
export const resumeDeletion = () =>
	enqueue(QUEUE, async () => {
		const owner = await readDataJson<Owner>(LAST_USER_DOWNLOAD_PATH);
		if (owner?.deleting) await removeAll();
	});

async function readOwner(): Promise<string | undefined> {
	const owner = await readDataJson<Owner>(LAST_USER_DOWNLOAD_PATH);
	return owner?.lastUserDownload || owner?.lastDownloadUser;
}

async function clear(username: string): Promise<void> {
	const owner = await readOwner();
	if (username && owner && owner !== username) await removeAll();
}

async function removeAll(): Promise<void> {
	await writeDataFile(LAST_USER_DOWNLOAD_PATH, { deleting: true } satisfies Owner);
	await removeLibraryDir(DOWNLOADED_SERIES_PATH);
	await makeLibraryDir(DOWNLOADED_SERIES_PATH);
	await deleteDataFile(LAST_USER_DOWNLOAD_PATH);
}

export async function saveOwner(username: string): Promise<void> {
	if (await readOwner()) return;
	const owner: Owner = { lastUserDownload: username };
	await writeDataFile(LAST_USER_DOWNLOAD_PATH, owner);
}
