/**
 * Files of the app on the device. No function throws: writing, creating and deleting functions return
 * false on success and true on failure; reading functions return undefined on failure.
 */
import { isNative } from '../platform/device.ts';
import { DeviceDirectory, deviceFiles, renameFile, TextEncoding } from '../platform/files.ts';
import { within } from './helpers.ts';

export { DeviceDirectory, deviceFiles, TextEncoding };

export const HOME_PATH = '/home';
export const CATALOG_PATH = '/catalog';
export const DOWNLOADED_SERIES_PATH = '/download';
export const GENRES_PATH = '/genres';
export const SUBGENRES_PATH = '/subgenres';
export const CATEGORIES_PATH = '/categories';
export const TABLET_MENU_PATH = '/tablet-menu';
export const COLLECTIONS_PATH = '/collections';
export const USER_PATH = '/user';
export const NOTIFICATION_TOKEN_PATH = '/notification-token';
export const VERSION_PATH = '/version';
export const SEARCH_ENGINE_PATH = '/search-engine';
export const EVENT_PATH = '/event';
export const SURVEY_PATH = '/survey';
export const ONBOARDING_PATH = '/onboarding';
export const UPDATES_PATH = '/updates';
export const SEASON_PASS_PATH = '/season-pass';
export const USER_FILES_PATH = '/waiting';

/** All directories of the app, which are created at startup. */
export const APP_DIRECTORIES: readonly [string, DeviceDirectory][] = [
	[HOME_PATH, DeviceDirectory.Data],
	[CATALOG_PATH, DeviceDirectory.Data],
	[DOWNLOADED_SERIES_PATH, DeviceDirectory.Library],
	[GENRES_PATH, DeviceDirectory.Data],
	[SUBGENRES_PATH, DeviceDirectory.Data],
	[CATEGORIES_PATH, DeviceDirectory.Data],
	[TABLET_MENU_PATH, DeviceDirectory.Data],
	[COLLECTIONS_PATH, DeviceDirectory.Cache],
	[USER_PATH, DeviceDirectory.Data],
	[NOTIFICATION_TOKEN_PATH, DeviceDirectory.Data],
	[VERSION_PATH, DeviceDirectory.Data],
	[SEARCH_ENGINE_PATH, DeviceDirectory.Data],
	[EVENT_PATH, DeviceDirectory.Data],
	[SURVEY_PATH, DeviceDirectory.Data],
	[ONBOARDING_PATH, DeviceDirectory.Data],
	[UPDATES_PATH, DeviceDirectory.Data],
	[SEASON_PASS_PATH, DeviceDirectory.Data],
	[USER_FILES_PATH, DeviceDirectory.Data]
];

export const GENRES_DATA_PATH = `${GENRES_PATH}/genresData.json`;
export const SUBGENRES_DATA_PATH = `${SUBGENRES_PATH}/subgenresData.json`;
export const CATEGORIES_DATA_PATH = `${CATEGORIES_PATH}/categoriesData.json`;
export const TABLET_MENU_DATA_PATH = `${TABLET_MENU_PATH}/tabletMenu.json`;
export const COLLECTION_HOME_DATA_PATH = `${COLLECTIONS_PATH}/collectionHomeData.json`;
export const COLLECTION_MIROVALE_DATA_PATH = `${COLLECTIONS_PATH}/collectionMirovaleData.json`;
/** Lists that older versions of the app cached. */
export const WISHLIST_DATA_PATH = '/wishlist/wishlist.json';
export const PURCHASED_DATA_PATH = '/purchased/purchasedData.json';
export const LAST_USER_DOWNLOAD_PATH = `${USER_PATH}/lastUserDownload.json`;
export const LAST_OPENED_USER_STORE_REVIEW_PATH = `${USER_PATH}/lastOpenedUserStoreReview.json`;
export const ACTIONS_USER_STORE_REVIEW_PATH = `${USER_PATH}/actionsUserStoreReview.json`;
export const NOTIFICATION_TOKEN_DATA_PATH = `${NOTIFICATION_TOKEN_PATH}/notificationToken.json`;
export const SURVEY_DATA_PATH = `${SURVEY_PATH}/survey.json`;
export const ONBOARDING_DATA_PATH = `${ONBOARDING_PATH}/onboarding.json`;
export const NEW_UPDATE_DATA_PATH = `${UPDATES_PATH}/new_update.json`;
export const UPDATE_2024_01_A_PATH = `${UPDATES_PATH}/update_2024_01_A.json`;
export const UPDATE_2024_02_A_PATH = `${UPDATES_PATH}/update_2024_02_A.json`;
export const SEASON_PASS_USER_PROGRESS_PATH = `${SEASON_PASS_PATH}/seasonPassUserProgress.json`;
export const SEASON_PASS_DATA_PATH = `${SEASON_PASS_PATH}/seasonPassData.json`;
/** File name without a directory, because each user has a file of their own. */
export const READER_SESSION_TOKEN_PATH = 'readerSessionToken.txt';

type Entries = Awaited<ReturnType<typeof deviceFiles.readdir>>;
export type Listing = { result: Entries; error: false } | { result: []; error: true };

/** Returns an empty list if the directory can't be read. */
export const filesOf = (listing: Listing) => (listing.error ? [] : listing.result.files);

/**
 * Timeout in ms for storage that doesn't respond. Caches have a shorter one, because their content can be
 * downloaded again.
 */
const LIMIT_MS = 8000;
const CACHE_LIMIT_MS = 2000;
const BLOB_LIMIT_MS = 60_000;
const limitOf = (directory: DeviceDirectory) =>
	directory === DeviceDirectory.Cache ? CACHE_LIMIT_MS : LIMIT_MS;

const failed = (call: Promise<unknown>, limit = LIMIT_MS) =>
	within(limit, call).then(
		() => false,
		() => true
	);

function readText(directory: DeviceDirectory) {
	return async <T = unknown>(path: string, parse = true): Promise<T | undefined> => {
		try {
			const file = deviceFiles.readFile({ path, directory, encoding: TextEncoding.UTF8 });
			const { data } = await within(limitOf(directory), file);
			return parse ? JSON.parse(data as string) : (data as T);
		} catch {
			return undefined;
		}
	};
}

function writeText(directory: DeviceDirectory) {
	return (path: string, value: unknown, stringify = true): Promise<boolean> => {
		const data = stringify ? JSON.stringify(value) : String(value);
		return failed(deviceFiles.writeFile({ path, data, directory, encoding: TextEncoding.UTF8 }));
	};
}

function list(directory: DeviceDirectory) {
	return (path: string): Promise<Listing> =>
		within(limitOf(directory), deviceFiles.readdir({ path, directory })).then(
			(result): Listing => ({ result, error: false }),
			(): Listing => ({ result: [], error: true })
		);
}

const makeDir = (directory: DeviceDirectory) => (path: string) =>
	failed(deviceFiles.mkdir({ path, directory, recursive: true }));
const removeDir = (directory: DeviceDirectory) => (path: string) =>
	failed(deviceFiles.rmdir({ path, directory, recursive: true }), BLOB_LIMIT_MS);
const deleteFile = (directory: DeviceDirectory) => (path: string) =>
	failed(deviceFiles.deleteFile({ path, directory }), limitOf(directory));

export const readCacheJson = readText(DeviceDirectory.Cache);
export const writeCacheJson = writeText(DeviceDirectory.Cache);
export const deleteCacheFile = deleteFile(DeviceDirectory.Cache);

export const readDataJson = readText(DeviceDirectory.Data);
export const writeDataFile = writeText(DeviceDirectory.Data);
export const deleteDataFile = deleteFile(DeviceDirectory.Data);
export const makeDataDir = makeDir(DeviceDirectory.Data);
export const removeDataDir = removeDir(DeviceDirectory.Data);
export const listDataDir = list(DeviceDirectory.Data);

export const readLibraryJson = readText(DeviceDirectory.Library);
export const makeLibraryDir = makeDir(DeviceDirectory.Library);
export const listLibraryDir = list(DeviceDirectory.Library);
export const removeLibraryDir = removeDir(DeviceDirectory.Library);
export const deleteLibraryFile = deleteFile(DeviceDirectory.Library);

const writeLibraryText = writeText(DeviceDirectory.Library);

/**
 * Replaces the file only when the new one is complete: on phones, writing to a full disk destroys the
 * existing content.
 */
export async function writeLibraryJson(path: string, value: unknown): Promise<boolean> {
	if (isNative()) {
		const complete = path.replace(/json$/, 'new');
		if (await writeLibraryText(complete, value)) return true;
		if (!(await failed(renameFile(complete, path, DeviceDirectory.Library)))) return false;
	}
	return writeLibraryText(path, value);
}

/** Returns base64 text on phones and a Blob in browsers. */
export async function readLibraryFile(path: string): Promise<string | Blob | undefined> {
	try {
		const file = deviceFiles.readFile({ path, directory: DeviceDirectory.Library });
		return (await within(BLOB_LIMIT_MS, file)).data;
	} catch {
		return undefined;
	}
}

/** Resolves when the file is completely written. */
export async function writeLibraryBlob(path: string, blob: Blob): Promise<boolean> {
	try {
		const data = isNative() ? await toBase64(blob) : blob;
		const directory = DeviceDirectory.Library;
		const file = deviceFiles.writeFile({ path, data, directory, recursive: true });
		return await failed(file, BLOB_LIMIT_MS);
	} catch {
		return true;
	}
}

function toBase64(blob: Blob): Promise<string> {
	return new Promise((resolve, reject) => {
		const reader = new FileReader();
		reader.onload = () => resolve((reader.result as string).split(',')[1] ?? '');
		reader.onerror = () => reject(reader.error);
		reader.readAsDataURL(blob);
	});
}

/** Returns true if the user has denied access to the storage. */
export async function checkStoragePermission(): Promise<boolean | undefined> {
	try {
		const { publicStorage } = await deviceFiles.checkPermissions();
		if (publicStorage !== 'denied') return false;
		return (await deviceFiles.requestPermissions()).publicStorage !== 'granted';
	} catch {
		return undefined;
	}
}
