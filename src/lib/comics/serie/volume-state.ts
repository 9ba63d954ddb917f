/**
 * What a volume and a chapter are to the user who looks at them. Cards, badges, links and the main
 * button all ask here, so that they agree.
 */
import { isFree, type CoverVolume } from '../cards/volume-facts.ts';
import { costOf } from '#lib/core/prices.ts';
import type { Chapter } from '#lib/core/records.ts';
import { isReleased, judgeReading, type Access } from './reading-verdict.ts';

/** It can be bought now, perhaps before its release. */
export const isForSale = (
	{ purchasable = false, publicationDate, price }: Omit<CoverVolume, 'number'>,
	now = Date.now()
): boolean =>
	purchasable && isReleased({ releaseDate: publicationDate }, now) && costOf(price).coins > 0;

export type VolumeState =
	| 'owned'
	/** Out on its release date. */
	| 'coming'
	| 'free'
	/** On sale before its release, but only from its publication date. */
	| 'preorderable'
	| 'preorder'
	| 'offer'
	/** Begins with some free pages, or with a whole free chapter. */
	| 'preview'
	| 'free-chapter'
	| 'subscribed'
	/** Can be had by subscribing, or by buying it. */
	| 'subscription'
	| 'sale'
	| 'unavailable';

export function volumeState(
	volume: CoverVolume,
	{ owned, subscribed }: Access = {},
	now = Date.now()
): VolumeState {
	const { preorder, purchasable, price, publicationDate } = volume;
	const released = isReleased(volume, now);
	if (owned) return 'owned';
	if (isFree(volume)) return released ? 'free' : 'coming';
	if (preorder && !isReleased({ releaseDate: publicationDate }, now)) return 'preorderable';
	if (preorder && purchasable && !released) return 'preorder';
	if (price?.salePrice !== undefined && price.salePrice < price.price) return 'offer';
	if (!purchasable && !released) return 'coming';
	if (subscribed) return 'subscribed';
	if (!purchasable) return 'unavailable';
	const [first] = volume.chapters ?? [];
	if (typeof first === 'object' && first.free) return first.limited ? 'preview' : 'free-chapter';
	return volume.subscription ? 'subscription' : 'sale';
}

export type ChapterState =
	/** Readable by right, not because it is free for everybody. */
	| 'open'
	| 'free'
	/** Readable for a few pages. */
	| 'preview'
	| 'locked'
	/** Not out yet, but on sale. */
	| 'preorder'
	| 'coming';

/** The icon of a chapter that the user can't open. */
export const CLOSED_ICONS: Partial<Record<ChapterState, string>> = {
	locked: 'lock',
	preorder: 'schedule',
	coming: 'schedule'
};

export function chapterState(
	chapter: Pick<Chapter, 'free' | 'limited'>,
	volume: { releaseDate?: string; preorder?: boolean },
	access: Access = {},
	now = Date.now()
): ChapterState {
	const { releaseDate, preorder } = volume;
	const verdict = judgeReading({ releaseDate, preorder, free: chapter.free }, access, now);
	if (verdict === 'wait') return 'coming';
	if (verdict === 'buy') return isReleased(volume, now) ? 'locked' : 'preorder';
	if (access.owned || access.subscribed || access.isEditor) return 'open';
	return chapter.limited ? 'preview' : 'free';
}
