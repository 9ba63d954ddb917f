/** State of volumes and chapters for the user. Shared, so that cards, lists and the shop always agree. */
import { isFree, type CoverVolume } from '../cards/volume-facts.ts';
import { currentTime } from '#lib/core/app-return.ts';
import { costOf } from '#lib/core/prices.ts';
import type { Chapter } from '#lib/core/records.ts';
import type { IconName } from '#lib/kit/media/icons.ts';
import { isReleased, readingVerdict, type Access } from './reading-verdict.ts';

/** Whether the volume can be bought now. Preorders are possible before the release. */
export const isForSale = (
	{ purchasable = false, publicationDate, price }: Omit<CoverVolume, 'number'>,
	now = currentTime()
): boolean =>
	purchasable && isReleased({ releaseDate: publicationDate }, now) && costOf(price).coins > 0;

export type VolumeState =
	| 'owned'
	/** Available from its release date. */
	| 'coming'
	| 'free'
	/** Can be preordered from its publication date. */
	| 'preorderable'
	| 'preorder'
	| 'offer'
	/** The first pages, or the whole first chapter, are free. */
	| 'preview'
	| 'free-chapter'
	| 'subscribed'
	/** Included in the subscription, which the user doesn't have, or available for purchase. */
	| 'subscription'
	| 'sale'
	| 'unavailable';

export function volumeState(
	volume: CoverVolume,
	{ owned, subscribed }: Access = {},
	now = currentTime()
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
	/** Readable because the user owns it or has a subscription. */
	| 'open'
	| 'free'
	/** Only the first pages are readable. */
	| 'preview'
	| 'locked'
	/** Not released yet, but available for preorder. */
	| 'preorder'
	| 'coming';

/** Icons of chapters that the user can't open. */
export const CLOSED_ICONS: Partial<Record<ChapterState, IconName>> = {
	locked: 'lock',
	preorder: 'schedule',
	coming: 'schedule'
};

export function chapterState(
	chapter: Pick<Chapter, 'free' | 'limited' | 'releaseDate'>,
	volume: { releaseDate?: string; preorder?: boolean },
	access: Access = {},
	now = currentTime()
): ChapterState {
	const { releaseDate, preorder } = volume;
	const verdict = readingVerdict({ releaseDate, preorder, free: chapter.free }, access, now);
	if (verdict === 'wait' || !isReleased(chapter, now)) return 'coming';
	if (verdict === 'buy') return isReleased(volume, now) ? 'locked' : 'preorder';
	if (access.owned || access.subscribed || access.isEditor) return 'open';
	return chapter.limited ? 'preview' : 'free';
}
