/**
 * Cache of the signed-in user's records for each series, shared by all screens. Records contained in
 * lists are used until a newer one is loaded.
 */
import { get } from 'svelte/store';
import { getCalendarInterests } from '#lib/core/api/catalogue.ts';
import { getMyReview } from '#lib/core/api/community.ts';
import type { ApiResult } from '#lib/core/api/request.ts';
import { getUserLibrarySerie } from '#lib/core/api/series.ts';
import { addSerieToLibrary } from '#lib/core/api/users.ts';
import { subscribe, emit } from '#lib/core/saving/events.ts';
import type { Interest, LibraryFormat, LibraryUserData, Page, Review } from '#lib/core/records.ts';
import { RecordCache } from '#lib/core/saving/record-cache.svelte.ts';
import { enqueue } from '#lib/core/saving/task-queue.ts';
import { logged, user } from '#lib/core/stores.ts';

export interface OwnSerie {
	/** Library record; empty if the series isn't in the library. */
	userData: LibraryUserData;
	/** The user's review or vote; empty without one. */
	review: Partial<Review>;
	following: boolean;
	/** Whether the user has asked for a digital edition, which doesn't exist yet. */
	wishDigital: boolean;
	wishPaper: boolean;
}

/** Series record as contained in any list. */
export interface ListedSerie {
	pathName: string;
	/** Library record at the time when the list was loaded. */
	userData?: LibraryUserData;
}

const records = new RecordCache<OwnSerie>();

export const cachedSerie = (serie: ListedSerie) => records.get(serie.pathName, serie);

/** Returns the series with the cached library record. */
export function withUserData<T extends ListedSerie>(serie: T): T {
	const { userData } = cachedSerie(serie);
	return userData === serie.userData ? serie : { ...serie, userData };
}

/** Stores a response in the cache. `requestedAt` is the time when the request was sent. */
export function cacheUserRecord(
	pathName: string,
	answer: Partial<OwnSerie>,
	requestedAt: number
): void {
	// Empty records of guests would hide the records in lists after signing in.
	if (get(logged)) records.store(pathName, answer, requestedAt);
}

/** Applies a change optimistically and rolls it back if `save` fails. */
export async function changeUserRecord<Field extends keyof OwnSerie, A>(
	pathName: string,
	field: Field,
	apply: (value: OwnSerie[Field] | undefined) => OwnSerie[Field],
	save: () => Promise<ApiResult<A>>
): Promise<ApiResult<A>> {
	const answer = await records.change(pathName, field, apply, save);
	if (field !== 'userData') return answer;
	if (!answer.error) emitLibraryChange(pathName);
	// Lists may already show the change that was rolled back. The record is reloaded, because the service may
	// have saved the change without its response arriving, or another device may have removed the series.
	else void loadUserData(pathName).then(() => emitLibraryChange(pathName, true));
	return answer;
}

/**
 * Changes the status or the formats in the library. These requests run one after the other, so that a slow
 * automatic change can't overwrite the user's later choice.
 */
export const changeLibraryRecord = <A>(
	pathName: string,
	apply: (data?: LibraryUserData) => LibraryUserData,
	save: () => Promise<ApiResult<A>>
): Promise<ApiResult<A>> =>
	changeUserRecord(pathName, 'userData', apply, () => enqueue(`library ${pathName}`, save));

/**
 * Optimistic update for changes that may be pending for a long time. Returns functions to confirm it or
 * roll it back.
 */
export function showUserData(
	pathName: string,
	apply: (data: LibraryUserData) => LibraryUserData
): { confirm: () => void; rollback: () => void } {
	const { confirm, rollback } = records.show(pathName, 'userData', (data = {}) => apply(data));
	const confirmAndEmit = () => {
		confirm();
		emitLibraryChange(pathName);
	};
	return { confirm: confirmAndEmit, rollback };
}

function emitLibraryChange(pathName: string, isRollback = false): void {
	const isWhole = records.isLoaded(pathName, 'userData');
	const userData = isWhole ? cachedSerie({ pathName }).userData : undefined;
	emit('library', { pathName, userData, isRollback });
}

/** Reloads the library record, after changes whose result only the service knows. */
export async function loadUserData(pathName: string): Promise<ApiResult<LibraryUserData>> {
	const requestedAt = performance.now();
	const { username = '' } = get(user);
	const answer = await getUserLibrarySerie({ pathName, username });
	if (!answer.error) cacheUserRecord(pathName, { userData: answer.data }, requestedAt);
	return answer;
}

/** Adds a series to the library, or another format if the library contains it already. */
export async function addFormat(
	pathName: string,
	format: LibraryFormat,
	hideLoading?: boolean
): Promise<ApiResult> {
	const answer = await changeLibraryRecord(
		pathName,
		(data) => withFormat(data, format),
		() => addSerieToLibrary({ seriesPath: pathName, format, hideLoading })
	);
	// The service creates the library record with a status and a reading position.
	if (!answer.error) await loadUserData(pathName);
	return answer;
}

const withFormat = (data: LibraryUserData = {}, format: LibraryFormat): LibraryUserData => ({
	...data,
	format: [...(data.format ?? []).filter((one) => one !== format), format]
});

/**
 * Loads the user's review. Forms must call it first, or they could overwrite a review written on another
 * device.
 */
export async function loadOwnReview(pathName: string): Promise<ApiResult<Partial<Review>>> {
	const requestedAt = performance.now();
	const answer = await getMyReview({ pathName });
	if (!answer.error) cacheUserRecord(pathName, { review: answer.data }, requestedAt);
	return answer;
}

/** Loads the list of followed series into the cache. */
export async function loadFollowedSeries(): Promise<ApiResult<Interest[]>> {
	const requestedAt = performance.now();
	const answer = await getCalendarInterests();
	if (answer.error) return answer;
	for (const { series } of answer.data) {
		if (series) cacheUserRecord(series.pathName, { following: true }, requestedAt);
	}
	return answer;
}

/** Loads whether the user follows a series. The response may identify series only by `_id`. */
export async function loadIsFollowing(
	pathName: string,
	id: Promise<string | undefined> | string | undefined
): Promise<void> {
	const requestedAt = performance.now();
	const [answer, _id] = await Promise.all([getCalendarInterests(), id]);
	if (answer.error) return;
	const following = answer.data.some(
		({ topic, series }) => topic === _id || series?.pathName === pathName
	);
	cacheUserRecord(pathName, { following }, requestedAt);
}

subscribe('purchase', ({ pathNames }) =>
	pathNames.forEach((pathName) => void loadUserData(pathName))
);

/** Wraps the `load` function of a list, so that its library records are cached. */
export const cachingUserData =
	<Request, Entry extends ListedSerie>(
		load: (request: Request) => Promise<ApiResult<Page<Entry>>>
	) =>
	async (request: Request): Promise<ApiResult<Page<Entry>>> => {
		const requestedAt = performance.now();
		const answer = await load(request);
		if (answer.error) return answer;
		for (const { pathName, userData } of answer.data.page)
			cacheUserRecord(pathName, { userData }, requestedAt);
		return answer;
	};
