/** Price, access and badges of volumes on their covers. */
import { currentTime } from '#lib/core/app-return.ts';
import type { Chapter, Volume } from '#lib/core/records.ts';
import type { Badge } from './card-facts.ts';

/** Partial volume record, as contained in some lists. Chapters may be plain numbers. */
export interface CoverVolume extends Partial<Omit<Volume, 'number' | 'chapters'>> {
	number: number;
	chapters?: readonly (number | Pick<Chapter, 'free' | 'limited'>)[];
}

const accessOf = (chapter: NonNullable<CoverVolume['chapters']>[number] | undefined) =>
	typeof chapter === 'object' ? chapter : {};

/** Whether all chapters are completely free. */
export function isFree({ chapters = [] }: CoverVolume): boolean {
	return (
		chapters.length > 0 && chapters.map(accessOf).every(({ free, limited }) => free && !limited)
	);
}

export function volumeBadge(
	volume: CoverVolume,
	{ isNewVolume = false, loadMode = 'volume' } = {},
	now = currentTime()
): Badge | undefined {
	const { preorder, purchasable, releaseDate, price } = volume;
	if (preorder && purchasable && releaseDate && Date.parse(releaseDate) > now) return 'preorder';
	if (isNewVolume) return loadMode === 'volume' ? 'newVolume' : 'newChapter';
	if (isFree(volume)) return 'free';
	if (price?.salePrice !== undefined && price.salePrice < price.price) return 'promo';
	return undefined;
}

/** Which overlay a cover needs: none, "preview" if only some pages are free, or "lock". */
export function volumeVeil(
	volume: CoverVolume,
	{ isOwned = false, isSubscribed = false }
): 'preview' | 'lock' | undefined {
	if (isOwned || isSubscribed) return undefined;
	const first = accessOf(volume.chapters?.[0]);
	if (volume.purchasable && first.free && first.limited) return 'preview';
	return isFree(volume) ? undefined : 'lock';
}
