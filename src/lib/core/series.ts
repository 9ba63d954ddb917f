/** Functions for series, volumes and chapters that several features use. */
import {
	SIMULPUB_VOLUME,
	type Chapter,
	type LibraryEntry,
	type LibraryFormat,
	type LibraryUserData,
	type Position,
	type ReadableChapter,
	type Title,
	type Volume
} from './records.ts';

/** Falls back to the Japanese or English title. */
export const titleOf = ({ it, jp, en }: Partial<Title>, missing = '???') =>
	it || jp || en || missing;

export const libraryIdOf = ({
	libraryId,
	pathName
}: Pick<LibraryEntry, 'libraryId' | 'pathName'>) => libraryId ?? pathName;

export const isBought = (own: Pick<LibraryUserData, 'purchased'> | undefined, volume: number) =>
	own?.purchased?.some((bought) => bought.volume === volume) ?? false;
export const isWished = (own: Pick<LibraryUserData, 'wishlist'> | undefined, volume: number) =>
	own?.wishlist?.digital?.includes(volume) ?? false;
/** Whether the user can remove the format from the library, which isn't possible after a purchase. */
export const isRemovable = (
	own: Pick<LibraryUserData, 'purchased'> | undefined,
	format: LibraryFormat
) => format === 'paper' || !own?.purchased?.length;

/** Returns all chapters in reading order with their volume numbers. */
export function flattenChapters(
	volumes: Volume[],
	userStats?: Pick<LibraryUserData, 'purchased'>
): (Chapter & { volume: number; purchased: boolean })[] {
	return volumes
		.flatMap(({ number, chapters = [] }) => {
			const purchased = isBought(userStats, number);
			return chapters.map((chapter) => ({ ...chapter, volume: number, purchased }));
		})
		.sort((a, b) => a.number - b.number);
}

/**
 * Whether the service has only sent the free first pages of a chapter. `entry` is the chapter's entry in
 * `flattenChapters`. `limited` also marks chapters that the user can read completely, and complete chapters
 * may have fewer pages than their entry says.
 */
export const isPreview = (
	{
		limited,
		subscription,
		pages
	}: Pick<ReadableChapter, 'limited' | 'subscription'> & { pages: readonly unknown[] },
	entry?: { pages: number; purchased?: boolean }
): boolean =>
	limited !== false &&
	!subscription &&
	entry !== undefined &&
	!entry.purchased &&
	entry.pages > pages.length;

/**
 * Sets for each chapter whether its first page is on the left of a double page. An odd number of pages
 * shifts the next chapter to the other side.
 */
export function markFirstPageLeft(volumes: Volume[]): Volume[] {
	for (const volume of volumes) {
		volume.chapters?.sort((a, b) => a.number - b.number);
		if (volume.number === SIMULPUB_VOLUME) continue;
		let left = true;
		volume.chapters = volume.chapters?.map((chapter) => {
			const marked = { ...chapter, firstPageLeft: left };
			const pages = chapter.extra ? chapter.pages + chapter.extra.length : NaN;
			if (pages % 2 !== 0) left = !left;
			return marked;
		});
	}
	return volumes;
}

/** The paper edition of which the user owns the most volumes, or else the first one. */
export function getMainPaperEdition(serie: {
	editions?: { name: string }[];
	userData?: Pick<LibraryUserData, 'paperEditions'> | Record<string, never>;
}): { name: string; length: number } {
	const { editions, userData = {} } = serie;
	if (Object.keys(userData).length === 0 || !editions?.length) return { name: '', length: 0 };
	const [first, ...others] = userData.paperEditions ?? [];
	if (!first) return { name: editions[0]!.name, length: 0 };
	const main = others.reduce(
		(best, edition) => (edition.volumes.length > best.volumes.length ? edition : best),
		first
	);
	return { name: main.name, length: main.volumes.length };
}

export const FIRST_PAGE: Position = { volume: 1, chapter: 1, page: 1 };

/**
 * Whether the library contains the series and stores its reading position. `progress` may be missing until
 * the first one is saved.
 */
export const storesProgress = ({ status, progress }: LibraryUserData) =>
	status !== undefined || progress !== undefined;

/** True once the user has turned a page. Opening a series alone doesn't count. */
export const hasBegun = ({ progress }: Pick<LibraryUserData, 'progress'> = {}) =>
	progress !== undefined && progress.page > 0 && (progress.page > 1 || progress.chapter > 1);

/** Where to continue reading: the last read page, the furthest page, or the beginning. */
export function readingPosition({
	lastRead,
	progress
}: Pick<LibraryUserData, 'lastRead' | 'progress'> = {}): Position {
	const position = lastRead?.page ? lastRead : progress;
	return position && position.page > 0 ? position : FIRST_PAGE;
}
