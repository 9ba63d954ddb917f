import type { ReaderChapter } from '../types.ts';

const JAPANESE_ORDER = ['Manga', 'Manhua', 'Manhwa', 'JapStyle'];

/** Whether the first of two facing pages is on the right. */
export const startsRight = (category = '') => JAPANESE_ORDER.includes(category);

/** Returns the page indexes of each spread in reading order. Extra pages are displayed alone. */
export function pairPages(
	category: string | undefined,
	{ pages, extra = [], firstPageLeft }: Pick<ReaderChapter, 'pages' | 'extra' | 'firstPageLeft'>
): number[][] {
	const alone = new Set(extra.map(Number));
	const firstAlone = firstPageLeft === true || !startsRight(category);
	return (!firstAlone && pair(pages.length, alone, false)) || pair(pages.length, alone, true)!;
}

/**
 * Groups the pages into spreads. Returns undefined if displaying page 0 alone (`firstAlone`) would keep
 * more pairs together at the extra pages.
 */
function pair(count: number, alone: Set<number>, firstAlone: boolean): number[][] | undefined {
	const spreads: number[][] = [];
	let shifted = firstAlone;
	for (let page = 0; page < count; page += spreads.at(-1)!.length) {
		const beforeExtra = alone.has(page + 1);
		if (beforeExtra && !alone.has(page) && !shifted && !firstAlone) return undefined;
		if (alone.has(page)) shifted = !shifted;
		const single =
			alone.has(page) || beforeExtra || page === count - 1 || (page === 0 && firstAlone);
		spreads.push(single ? [page] : [page, page + 1]);
	}
	return spreads;
}
