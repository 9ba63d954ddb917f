import { get } from 'svelte/store';
import { fetchChapter } from '#lib/comics/chapters/fetch-chapter.ts';
import {
	readDeviceChapter,
	readDeviceSerie,
	type ChapterPlace
} from '#lib/comics/chapters/device-chapters.ts';
import {
	isDeviceKnown,
	isDownloaded,
	renewRecord
} from '#lib/comics/downloads/device-series.svelte.ts';
import { loadUserData, cachedSerie } from '#lib/comics/serie/user-records.ts';
import { isSamePlace } from '#lib/comics/serie/read-places.ts';
import { resumeReadings } from '#lib/comics/serie/reading-saving.ts';
import { Prefetch } from '#lib/core/lists/prefetch.ts';
import { getSerie } from '#lib/core/api/series.ts';
import { sleep } from '#lib/core/helpers.ts';
import { prefetchers } from '#lib/core/history/prefetchers.ts';
import { SIMULPUB_VOLUME, type Serie, type SerieInfo } from '#lib/core/records.ts';
import { READER_ROUTE } from '#lib/core/routes.ts';
import { flattenChapters, isBought, markFirstPageLeft, readingPosition } from '#lib/core/series.ts';
import { countForStoreReview } from '#lib/core/store-review.ts';
import { logged, offlineNavigation, subscribed, user } from '#lib/core/stores.ts';
import { prefetchPage } from '../pages/fetch-page.ts';
import type { ReaderData, ReaderSerie, SerieWithStats } from '../types.ts';
import { SUBSCRIPTION_ENDED } from './closed-reason.ts';
import { findPosition, readAddress, type RequestedPosition } from './find-position.ts';

type ChapterAnswer = Pick<ReaderData, 'error'> & { chapter?: Partial<ReaderSerie['chapter']> };

let loads = 0;

const ahead = new Prefetch<ReaderData | null | undefined>();

/**
 * How long the navigation waits for a prefetched chapter. Rendering the reader blocks the main thread, so
 * the first page's request should be sent before.
 */
const HEAD_START_MS = 150;
/** How long a downloaded chapter waits for the service's records, which may be newer. */
const PATIENCE_MS = 1000;

/** Starts loading a chapter while the navigation to the reader is still pending. */
export async function prefetchChapter(address: string): Promise<void> {
	// Guests are redirected to the sign-in page. Without a user record, the root layout has to load it
	// first.
	if (!get(logged) || !get(user).username) return;
	const asking = ahead.ask(address, () => loadAddress(address));
	await Promise.race([asking, sleep(HEAD_START_MS)]);
}
prefetchers.set(READER_ROUTE, prefetchChapter);

/** Returns the prefetched chapter of a URL, or loads it. */
export const openAddress = (address: string) => ahead.take(address) ?? loadAddress(address);

function loadAddress(address: string) {
	const { pathName, requested } = readAddress(address);
	const { userData } = cachedSerie({ pathName });
	const goesOn = userData?.progress && isSamePlace(readingPosition(userData), requested);
	return loadReader(pathName, requested, goesOn);
}

/**
 * Loads a series and the chapter at a position, or the reason why it can't be read. Returns null if it
 * doesn't exist and undefined if the request fails. `goesOn` opens a newer reading position from another
 * device, if the service has one.
 */
export async function loadReader(
	pathName: string,
	requested: RequestedPosition,
	goesOn = false
): Promise<ReaderData | null | undefined> {
	const stored = loadDeviceSerie(pathName);
	const asking = get(offlineNavigation) ? undefined : askForSerie(pathName);
	// Most URLs are valid, so the chapter is requested together with the series.
	const guessed = await loadAsked(pathName, requested);
	const firstPage = guessed?.chapter?.pages?.[(requested.page ?? 1) - 1];
	if (firstPage) prefetchPage(firstPage);
	// A downloaded chapter opens without waiting for the service, unless it has moved to another volume.
	const copy = guessed?.chapter?.downloaded ? await stored : undefined;
	const isMoved =
		copy &&
		requested.volume !== SIMULPUB_VOLUME &&
		!copy.info.chaptersList.some(
			({ volume, number }) => volume === requested.volume && number === requested.chapter
		);
	const waits = isMoved || (copy && goesOn);
	const known = waits ? await Promise.race([asking, sleep(PATIENCE_MS)]) : undefined;
	const placeIn = ({ recordKnown, myStats }: SerieWithStats) =>
		goesOn && recordKnown ? readingPosition(myStats) : requested;
	// Opens the stored record if the service no longer lists the chapter, whose volume was taken off sale.
	const isListed = known?.info.chaptersList.some(({ number }) => number === placeIn(known).chapter);
	const first = isListed ? undefined : copy;
	let serie = first ?? known ?? (await asking);
	// Phones report a lost connection with a delay, so fall back to the downloaded record.
	serie ??= (await stored) ?? serie;
	if (!serie) return serie;
	const data = await openPlace(serie, placeIn(serie), async (place) => {
		const isAsked =
			place.chapter === requested.chapter &&
			(place.volume === requested.volume || guessed?.chapter !== undefined);
		// Null would mean that the series doesn't exist.
		return (isAsked ? guessed : await loadChapter(pathName, place)) ?? undefined;
	});
	return data && { ...data, update: first && asking };
}

/** Loads another chapter of an open series. Returns null if the series' record is outdated. */
export const loadOther = (serie: SerieWithStats, requested: RequestedPosition) =>
	openPlace(serie, requested, (place) => loadChapter(serie.info.pathName, place));

async function openPlace(
	serie: SerieWithStats,
	requested: RequestedPosition,
	load: (place: ChapterPlace) => Promise<ChapterAnswer | null | undefined>
): Promise<ReaderData | null | undefined> {
	const { info } = serie;
	const place = findPosition(info.chaptersList, requested);
	const volume = info.volumes?.find(({ number }) => number === place?.volume);
	if (!place || !volume) return null;

	const answer = await load(place);
	if (!answer) return answer;
	const { error, chapter } = answer;
	const entry = info.chaptersList.find(
		(one) => one.volume === place.volume && one.number === place.chapter
	);
	const pages = chapter?.pages ?? [];
	return {
		error,
		serie: {
			...serie,
			volume,
			chapter: {
				number: place.chapter,
				downloaded: false,
				...chapter,
				pages,
				firstPageLeft: entry?.firstPageLeft,
				unique: String(++loads)
			},
			reading: {
				...place,
				// The page may be beyond the end of a preview.
				page: Math.min(place.page, pages.length || place.page),
				pageChange: true
			}
		}
	};
}

async function loadDeviceSerie(pathName: string): Promise<SerieWithStats | undefined> {
	const serie = await readDeviceSerie(pathName);
	return serie && describe(serie, false);
}

/** Loads the current record of a series. Returns null if it doesn't exist. */
export async function askForSerie(pathName: string): Promise<SerieWithStats | null | undefined> {
	const { username } = get(user);
	if (!username) return undefined;
	countForStoreReview({ readerSeries: [pathName] });
	const [serie, record] = await Promise.all([
		getSerie(pathName),
		loadUserData(pathName).then((answer) => (answer.error ? loadUserData(pathName) : answer))
	]);
	if (serie.error) return serie.statusCode === 404 ? null : undefined;
	renewRecord(serie.data);
	return describe(serie.data, !record.error);
}

async function describe(serie: Serie, recordKnown: boolean): Promise<SerieWithStats> {
	await resumeReadings();
	const { userData: myStats = {} } = cachedSerie(serie);
	const volumes = markFirstPageLeft(serie.volumes ?? []);
	const info: SerieInfo = { ...serie, volumes, chaptersList: flattenChapters(volumes, myStats) };
	return { info, myStats, recordKnown };
}

async function loadAsked(pathName: string, { volume, chapter }: RequestedPosition) {
	return volume && chapter ? loadChapter(pathName, { volume, chapter }) : undefined;
}

/** Returns null if the chapter doesn't exist, for example because it has moved to another volume. */
async function loadChapter(
	pathName: string,
	place: ChapterPlace
): Promise<ChapterAnswer | null | undefined> {
	const isAbsent = isDeviceKnown() && !isDownloaded(pathName, place);
	const readCopy = (volume: number) => readDeviceChapter(pathName, { ...place, volume });
	// The chapter may have moved from the simultaneous publication to a volume since the download.
	const copy = isAbsent
		? undefined
		: ((await readCopy(place.volume)) ?? (await readCopy(SIMULPUB_VOLUME)));
	const isOpen = copy && (!copy.subscription || (await isOpenToUser(pathName, place.volume)));
	if (isOpen) return { chapter: copy };
	if (get(offlineNavigation)) {
		return { error: copy ? SUBSCRIPTION_ENDED : { statusCode: 404, data: '' } };
	}

	const answer = await fetchChapter(pathName, place);
	// A chapter without pages is treated as missing.
	if (!answer.error) return answer.data.pages.length > 0 ? { chapter: answer.data } : undefined;
	const { statusCode, data } = answer;
	const isClosed = statusCode === 401 || statusCode === 403 || statusCode === 409;
	if (isClosed) return { error: { statusCode, data } };
	return statusCode === 404 ? null : undefined;
}

/** Chapters downloaded under a subscription can only be read while it is active. */
async function isOpenToUser(pathName: string, volume: number): Promise<boolean> {
	if (get(subscribed)) return true;
	const serie = (await readDeviceSerie(pathName)) ?? { pathName };
	return isBought(cachedSerie(serie).userData, volume);
}
