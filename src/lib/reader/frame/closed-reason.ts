import { isBought } from '#lib/core/series.ts';
import type { ReaderData } from '../reader.svelte.ts';

/** Why a chapter cannot be read now. */
export type ClosedReason =
	| 'buy'
	| 'another-session'
	| 'not-downloaded'
	| 'subscription-ended'
	| 'volume-not-published'
	| 'volume-not-released'
	| 'unknown';

/** For a chapter on the device that was downloaded as a subscriber. */
export const SUBSCRIPTION_ENDED = { statusCode: 403, data: 'SUBSCRIPTION_ENDED' } as const;

const isAhead = (date: string | undefined, now: number) =>
	date !== undefined && Date.parse(date) > now;

export function closedReason(
	{ error, serie }: ReaderData,
	signedIn: boolean,
	now = Date.now()
): ClosedReason | undefined {
	if (!error) return undefined;
	if (error.statusCode === 401) return 'another-session';
	if (error.data === SUBSCRIPTION_ENDED.data) return 'subscription-ended';
	if (error.statusCode === 404) return 'not-downloaded';
	const { volume, myStats, reading, info } = serie;
	const purchased = signedIn && isBought(myStats, volume.number);
	// What has just been bought may not have come yet.
	if (error.statusCode === 403) return purchased ? 'unknown' : 'buy';
	if (!purchased && isAhead(volume.publicationDate, now)) return 'volume-not-published';
	if (isAhead(volume.releaseDate, now)) return purchased ? 'volume-not-released' : 'buy';
	// Chapters that come out one by one have a date of their own.
	const chapter = info.chaptersList.find(({ number }) => number === reading.chapter);
	return isAhead(chapter?.releaseDate, now) ? 'volume-not-released' : 'unknown';
}
