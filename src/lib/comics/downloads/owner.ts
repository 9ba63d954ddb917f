/** Whose chapters the device holds: they stay for that user, until another one signs in. */
import {
	deleteDataFile,
	DOWNLOADED_SERIES_PATH,
	LAST_USER_DOWNLOAD_PATH,
	makeLibraryDir,
	readDataJson,
	removeLibraryDir,
	writeDataFile
} from '#lib/core/files.ts';

interface Owner {
	lastUserDownload?: string;
}

let clearing = Promise.resolve();

/** To be called by whoever signs a user in, before the app knows it. */
export const clearOtherUserDownloads = (username: string) =>
	(clearing = clearing.then(() => clear(username)));
/** What is on the device then is the signed-in user's. */
export const otherDownloadsCleared = () => clearing;

/** Those of any user. */
export const clearDownloads = () => (clearing = clearing.then(removeAll));

async function clear(username: string): Promise<void> {
	const owner = await readDataJson<Owner>(LAST_USER_DOWNLOAD_PATH);
	if (!username || !owner?.lastUserDownload || owner.lastUserDownload === username) return;
	await removeAll();
}

async function removeAll(): Promise<void> {
	await deleteDataFile(LAST_USER_DOWNLOAD_PATH);
	await removeLibraryDir(DOWNLOADED_SERIES_PATH);
	await makeLibraryDir(DOWNLOADED_SERIES_PATH);
}

export async function rememberOwner(username: string): Promise<void> {
	const owner: Owner = { lastUserDownload: username };
	if (!(await readDataJson(LAST_USER_DOWNLOAD_PATH))) {
		await writeDataFile(LAST_USER_DOWNLOAD_PATH, owner);
	}
}
