/**
 * What the signed-in user has of each series, the same on every screen. A list brings records of its
 * own along; they count until something newer is known.
 */
import { get } from 'svelte/store';
import { getCalendarInterests } from '#lib/core/api/catalogue.ts';
import { getMyReview } from '#lib/core/api/community.ts';
import type { ApiResult } from '#lib/core/api/request.ts';
import { getUserLibrarySerie } from '#lib/core/api/series.ts';
import { addSerieToLibrary } from '#lib/core/api/users.ts';
import { onChange, tell } from '#lib/core/saving/changes.ts';
import type { Interest, LibraryFormat, LibraryUserData, Page, Review } from '#lib/core/records.ts';
import { RecordCache } from '#lib/core/saving/shared-records.svelte.ts';
import { logged, user } from '#lib/core/stores.ts';

export interface OwnSerie {
	/** The library's record; empty when the series isn't in it. */
	userData: LibraryUserData;
	/** The user's review, or a bare vote; empty without one. */
	review: Partial<Review>;
	following: boolean;
	/** The user has asked for an edition that doesn't exist. */
	wishDigital: boolean;
	wishPaper: boolean;
}

/** A series from any list. */
export interface ListedSerie {
	pathName: string;
	/** What the list knew of it. */
	userData?: LibraryUserData;
}

const records = new RecordCache<OwnSerie>();

export const cachedSerie = (serie: ListedSerie) => records.get(serie.pathName, serie);

/** A list's record with what the user has of the series now. */
export function withUserData<T extends ListedSerie>(serie: T): T {
	const { userData } = cachedSerie(serie);
	return userData === serie.userData ? serie : { ...serie, userData };
}

/** Takes what the service told of the user's side; `requestedAt` is the time when it was asked. */
export function cacheUserRecord(pathName: string, answer: Partial<OwnSerie>, requestedAt: number): void {
	// A guest's empty records would hide what the lists bring after the sign-in.
	if (get(logged)) records.learn(pathName, answer, requestedAt);
}

/** Shows a change everywhere while it is saved, and takes it back when it is refused. */
export async function changeUserRecord<Field extends keyof OwnSerie, A>(
	pathName: string,
	field: Field,
	apply: (value: OwnSerie[Field] | undefined) => OwnSerie[Field],
	save: () => Promise<ApiResult<A>>
): Promise<ApiResult<A>> {
	const answer = await records.change(pathName, field, apply, save);
	if (field !== 'userData') return answer;
	// Another device may have taken the series out of the library.
	const isOutdated = answer.statusCode === 404;
	if (isOutdated) await loadUserData(pathName);
	if (isOutdated || !answer.error) emitLibraryChange(pathName);
	return answer;
}

/** For a change that may wait long: shows it until it is taken back, or the service has it. */
export function showUserData(
	pathName: string,
	apply: (data: LibraryUserData) => LibraryUserData
): { keep: () => void; takeBack: () => void } {
	const { keep, takeBack } = records.show(pathName, 'userData', (data = {}) => apply(data));
	const keepAndTell = () => {
		keep();
		emitLibraryChange(pathName);
	};
	return { keep: keepAndTell, takeBack };
}

function emitLibraryChange(pathName: string): void {
	const isWhole = records.isTold(pathName, 'userData');
	tell('library', { pathName, userData: isWhole ? cachedSerie({ pathName }).userData : undefined });
}

/** Asks for the library's record anew, after a change whose outcome only the service knows. */
export async function loadUserData(pathName: string): Promise<ApiResult<LibraryUserData>> {
	const requestedAt = performance.now();
	const { username = '' } = get(user);
	const answer = await getUserLibrarySerie({ pathName, username });
	if (!answer.error) cacheUserRecord(pathName, { userData: answer.data }, requestedAt);
	return answer;
}

/** Adds a series to the library, in one more format if it is there already. */
export async function addFormat(
	pathName: string,
	format: LibraryFormat,
	hideLoading?: boolean
): Promise<ApiResult> {
	const answer = await changeUserRecord(
		pathName,
		'userData',
		(data) => withFormat(data, format),
		() => addSerieToLibrary({ seriesPath: pathName, format, hideLoading })
	);
	// The service begins the record: with a status, and a place to read from.
	if (!answer.error) await loadUserData(pathName);
	return answer;
}

const withFormat = (data: LibraryUserData = {}, format: LibraryFormat): LibraryUserData => ({
	...data,
	format: [...(data.format ?? []).filter((one) => one !== format), format]
});

/** The user may have written it on another device: every form asks, or it would take its place. */
export async function loadOwnReview(pathName: string): Promise<ApiResult<Partial<Review>>> {
	const requestedAt = performance.now();
	const answer = await getMyReview({ pathName });
	if (!answer.error) cacheUserRecord(pathName, { review: answer.data }, requestedAt);
	return answer;
}

/** The series that the user follows, for every screen. */
export async function loadFollowedSeries(): Promise<ApiResult<Interest[]>> {
	const requestedAt = performance.now();
	const answer = await getCalendarInterests();
	if (answer.error) return answer;
	for (const { series } of answer.data) {
		if (series) cacheUserRecord(series.pathName, { following: true }, requestedAt);
	}
	return answer;
}

/** The service may name the series that the user follows by their `_id` alone. */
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

onChange('purchase', ({ pathNames }) =>
	pathNames.forEach((pathName) => void loadUserData(pathName))
);

/** For a list of the user's own library: what it tells counts on every screen. */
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
