import { get } from 'svelte/store';
import { fetchChapter } from '#lib/comics/chapters/fetch-chapter.ts';
import {
	readDeviceChapter,
	readDeviceSerie,
	type ChapterPlace
} from '#lib/comics/chapters/device-chapters.ts';
import { isDeviceKnown, isDownloaded } from '#lib/comics/downloads/device-series.svelte.ts';
import { loadUserData, cachedSerie } from '#lib/comics/serie/user-records.ts';
import { isSamePlace } from '#lib/comics/serie/read-places.ts';
import { takeUpReadings } from '#lib/comics/serie/reading-saving.ts';
import { Prefetch } from '#lib/core/lists/prefetch.ts';
import { getSerie } from '#lib/core/api/series.ts';
import { sleep } from '#lib/core/helpers.ts';
import { prefetchers } from '#lib/core/history/prefetchers.ts';
import type { Serie, SerieInfo } from '#lib/core/records.ts';
import { READER_ROUTE } from '#lib/core/routes.ts';
import { flattenChapters, isBought, markFirstPageLeft, readingPosition } from '#lib/core/series.ts';
import { countForStoreReview } from '#lib/core/store-review.ts';
import { logged, offlineNavigation, subscribed, user } from '#lib/core/stores.ts';
import { prefetchPage } from '../pages/fetch-page.ts';
import type { KnownSerie, ReaderData, ReaderSerie } from '../reader.svelte.ts';
import { SUBSCRIPTION_ENDED } from './closed-reason.ts';
import { findPlace, readAddress, type Wanted } from './find-place.ts';

type ChapterAnswer = Pick<ReaderData, 'error'> & { chapter?: Partial<ReaderSerie['chapter']> };

let loads = 0;

const ahead = new Prefetch<ReaderData | null | undefined>();

/**
 * How long the screen waits for the chapter. While it is being built nothing else runs, and the page
 * can travel meanwhile if it was asked for before.
 */
const HEAD_START_MS = 150;
/** So long a chapter on the device waits to learn whether the user has read on elsewhere. */
const PATIENCE_MS = 1000;

/** Asks for a chapter while its screen is still on the way. */
export async function prefetchChapter(address: string): Promise<void> {
	// Guests are sent to the sign-in, and a profile that was lost comes with the app's start.
	if (!get(logged) || !get(user).username) return;
	const asking = ahead.ask(address, () => loadAddress(address));
	await Promise.race([asking, sleep(HEAD_START_MS)]);
}
prefetchers.set(READER_ROUTE, prefetchChapter);

/** Brings what an address names, as `loadReader` does. */
export const openAddress = (address: string) => ahead.take(address) ?? loadAddress(address);

function loadAddress(address: string) {
	const { pathName, wanted } = readAddress(address);
	const { userData } = cachedSerie({ pathName });
	const goesOn = userData?.progress && isSamePlace(readingPosition(userData), wanted);
	return loadReader(pathName, wanted, goesOn);
}

/**
 * Brings a chapter with its series, or why it stays closed; null when there is no such series, or
 * nothing in it to read, and undefined when that cannot be told. Who `goesOn` at the last place that
 * this device knew does so at a later one, if the service tells of it.
 */
export async function loadReader(
	pathName: string,
	wanted: Wanted,
	goesOn = false
): Promise<ReaderData | null | undefined> {
	const stored = loadDeviceSerie(pathName);
	const asking = get(offlineNavigation) ? undefined : askForSerie(pathName);
	// Most addresses are right: their chapter comes along with the series.
	const guessed = await loadAsked(pathName, wanted);
	const firstPage = guessed?.chapter?.pages?.[(wanted.page ?? 1) - 1];
	if (firstPage) prefetchPage(firstPage);
	// A chapter on the device opens soon, however long the service takes.
	const isHere = guessed?.chapter?.downloaded;
	const known = isHere && goesOn ? await Promise.race([asking, sleep(PATIENCE_MS)]) : undefined;
	const first = isHere && !known ? await stored : undefined;
	let serie = known ?? first ?? (await asking);
	// The phone may not have noticed yet that the connection is gone.
	serie ??= (await stored) ?? serie;
	if (!serie) return serie;
	const latest = goesOn && serie.recordKnown ? readingPosition(serie.myStats) : wanted;
	const data = await openPlace(serie, latest, async (place) => {
		const isAsked = place.volume === wanted.volume && place.chapter === wanted.chapter;
		return isAsked ? guessed : loadChapter(pathName, place);
	});
	return data && { ...data, update: first && asking };
}

/** Brings another chapter of an open series, as `loadReader` does. */
export const loadOther = (serie: KnownSerie, wanted: Wanted) =>
	openPlace(serie, wanted, (place) => loadChapter(serie.info.pathName, place));

async function openPlace(
	serie: KnownSerie,
	wanted: Wanted,
	load: (place: ChapterPlace) => Promise<ChapterAnswer | undefined>
): Promise<ReaderData | null | undefined> {
	const { info } = serie;
	const place = findPlace(info.chaptersList, wanted);
	const volume = info.volumes?.find(({ number }) => number === place?.volume);
	if (!place || !volume) return null;

	const answer = await load(place);
	if (!answer) return undefined;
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
				// A preview may end before it.
				page: Math.min(place.page, pages.length || place.page),
				pageChange: true
			}
		}
	};
}

async function loadDeviceSerie(pathName: string): Promise<KnownSerie | undefined> {
	const serie = await readDeviceSerie(pathName);
	return serie && describe(serie, false);
}

async function askForSerie(pathName: string): Promise<KnownSerie | null | undefined> {
	const { username } = get(user);
	if (!username) return undefined;
	countForStoreReview({ readerSeries: [pathName] });
	const [serie, record] = await Promise.all([
		getSerie(pathName),
		loadUserData(pathName).then((answer) => (answer.error ? loadUserData(pathName) : answer))
	]);
	if (serie.error) return serie.statusCode === 404 ? null : undefined;
	return describe(serie.data, !record.error);
}

async function describe(serie: Serie, recordKnown: boolean): Promise<KnownSerie> {
	await takeUpReadings();
	const { userData: myStats = {} } = cachedSerie(serie);
	const volumes = markFirstPageLeft(serie.volumes ?? [], serie.category);
	const info: SerieInfo = { ...serie, volumes, chaptersList: flattenChapters(volumes, myStats) };
	return { info, myStats, recordKnown };
}

async function loadAsked(pathName: string, { volume, chapter }: Wanted) {
	return volume && chapter ? loadChapter(pathName, { volume, chapter }) : undefined;
}

async function loadChapter(
	pathName: string,
	place: ChapterPlace
): Promise<ChapterAnswer | undefined> {
	const isAbsent = isDeviceKnown() && !isDownloaded(pathName, place);
	const copy = isAbsent ? undefined : await readDeviceChapter(pathName, place);
	const isOpen = copy && (!copy.subscription || (await isOpenToUser(pathName, place.volume)));
	if (isOpen) return { chapter: copy };
	if (get(offlineNavigation)) {
		return { error: copy ? SUBSCRIPTION_ENDED : { statusCode: 404, data: '' } };
	}

	const answer = await fetchChapter(pathName, place);
	// Without pages there is nothing to read, nor to buy.
	if (!answer.error) return answer.data.pages.length > 0 ? { chapter: answer.data } : undefined;
	const { statusCode, data } = answer;
	const isClosed = statusCode === 401 || statusCode === 403 || statusCode === 409;
	return isClosed ? { error: { statusCode, data } } : undefined;
}

/** What was downloaded as a subscriber is closed when the subscription has ended. */
async function isOpenToUser(pathName: string, volume: number): Promise<boolean> {
	if (get(subscribed)) return true;
	const serie = (await readDeviceSerie(pathName)) ?? { pathName };
	return isBought(cachedSerie(serie).userData, volume);
}
