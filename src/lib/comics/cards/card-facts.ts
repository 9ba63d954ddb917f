/** Texts and badges of series cards. */
import { currentTime } from '#lib/core/app-return.ts';
import type { LibraryUserData, ReadingStatus, Title } from '#lib/core/records.ts';
import { titleOf as anyTitle } from '#lib/core/series.ts';
import type { IconName } from '#lib/kit/media/icons.ts';
import type { CardSerie } from './card-context.ts';

const NOVELTY_MS = 14 * 24 * 60 * 60 * 1000;

/** Translation key and colours of each badge. */
export const BADGES = {
	promo: { text: 'common.promo', look: 'bg-[#febb4f] text-black' },
	preorder: { text: 'common.preorder', look: 'bg-[#409cff] text-black' },
	newVolume: { text: 'common.new_vol_short', look: 'bg-[#8214a9] text-white' },
	newChapter: { text: 'common.new_cap_short', look: 'bg-[#8214a9] text-white' },
	novelty: { text: 'common.novelty', look: 'bg-[#8214a9] text-white' },
	free: { text: 'common.free', look: 'bg-[#009e56] text-black' }
} as const;

export type Badge = keyof typeof BADGES;

export function serieBadge(serie: CardSerie, now = currentTime()): Badge | undefined {
	if (serie.promoVolumes?.length) return 'promo';
	if (serie.preorderDv) return 'preorder';
	if (serie.newVolumes?.length) return serie.loadMode === 'volume' ? 'newVolume' : 'newChapter';
	if (serie.createdAt && Date.parse(serie.createdAt) + NOVELTY_MS > now) return 'novelty';
	return undefined;
}

/**
 * Which information the cover's footer displays: reading progress, number of chapters, or available
 * formats.
 */
export function coverFact(
	serie: CardSerie,
	showUserStats = true,
	showFormats = true
): 'user' | 'chapters' | 'formats' | undefined {
	if (showUserStats && Object.keys(serie.userData ?? {}).length > 0) return 'user';
	if (!showFormats) return undefined;
	return serie.loadMode === 'chapter' ? 'chapters' : 'formats';
}

export const STATUS_MARKS: Record<ReadingStatus, { icon: IconName; colour: string }> = {
	reading: { icon: 'play_arrow', colour: 'rgb(60, 150, 80)' },
	pause: { icon: 'pause', colour: 'rgb(169, 107, 62)' },
	drop: { icon: 'block', colour: 'rgb(177, 63, 63)' },
	planToRead: { icon: 'playlist_add_check', colour: 'rgb(140, 63, 177)' },
	completed: { icon: 'check', colour: 'rgb(63, 130, 177)' }
};

export const titleOf = (title: Partial<Title> = {}) => anyTitle(title, '---');

export function genresOf({ genres = [], subgenres = [] }: CardSerie, onlyGenres: boolean): string {
	return [...genres, ...subgenres].slice(0, onlyGenres ? 2 : 1).join(' - ');
}

export const isOwnedInDigital = ({ format, digitalFormat }: LibraryUserData = {}) =>
	Boolean(format?.includes('digital') || digitalFormat);

/** Whether to crop the cover to the card's aspect ratio instead of fitting it in. */
export const isCropped = (serie: CardSerie, cardImageStyle?: string) =>
	serie.publisher?.name === 'Mirovale' ||
	cardImageStyle === 'object-cover' ||
	serie.loadMode === 'chapter';
