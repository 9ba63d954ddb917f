import { currentTime } from '#lib/core/app-return.ts';
import { isBought } from '#lib/core/series.ts';
import type { ReaderData } from '../types.ts';

/** Why the user can't read a chapter. */
export type ClosedReason =
	| 'buy'
	| 'another-session'
	| 'not-downloaded'
	| 'subscription-ended'
	| 'volume-not-published'
	| 'volume-not-released'
	| 'unknown';

/** Error for a downloaded chapter that needs an active subscription. */
export const SUBSCRIPTION_ENDED = { statusCode: 403, data: 'SUBSCRIPTION_ENDED' } as const;

const isAhead = (date: string | undefined, now: number) =>
	date !== undefined && Date.parse(date) > now;

/**
 * Explains why the reader couldn't open a chapter. Which chapters can be opened at all is decided by
 * `readingVerdict` (comics/serie).
 */
export function closedReason(
	{ error, serie }: ReaderData,
	signedIn: boolean,
	now = currentTime()
): ClosedReason | undefined {
	if (!error) return undefined;
	if (error.statusCode === 401) return 'another-session';
	if (error.data === SUBSCRIPTION_ENDED.data) return 'subscription-ended';
	if (error.statusCode === 404) return 'not-downloaded';
	const { volume, myStats, reading, info } = serie;
	const purchased = signedIn && isBought(myStats, volume.number);
	// Right after a purchase, the service may still reject the request for a moment.
	if (error.statusCode === 403) return purchased ? 'unknown' : 'buy';
	if (!purchased && isAhead(volume.publicationDate, now)) return 'volume-not-published';
	if (isAhead(volume.releaseDate, now)) return purchased ? 'volume-not-released' : 'buy';
	// Simultaneously published chapters have their own release dates.
	const chapter = info.chaptersList.find(({ number }) => number === reading.chapter);
	return isAhead(chapter?.releaseDate, now) ? 'volume-not-released' : 'unknown';
}
