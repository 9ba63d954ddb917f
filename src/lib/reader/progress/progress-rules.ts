import type { Chapter, Position } from '#lib/core/records.ts';

/**
 * Returns the further of two positions in chapter order. It is returned as a whole, because mixing
 * volume, chapter and page could refer to a missing page.
 */
export function furthest(
	chapters: Chapter[],
	reached: Position | undefined,
	current: Position
): Position {
	if (!reached) return current;
	const placeOf = ({ volume, chapter }: Position) => {
		const exact = chapters.findIndex(
			(entry) => entry.number === chapter && entry.volume === volume
		);
		return exact >= 0 ? exact : chapters.findIndex(({ number }) => number === chapter);
	};
	const [before, now] = [placeOf(reached), placeOf(current)];
	if (now === before)
		return reached.page > current.page ? { ...current, page: reached.page } : current;
	return now > before ? current : reached;
}

/** Identifies a page in the subscription's reading statistics. */
export const readingKey = (chapter: number, page: number) => `ch${chapter}#${page}`;
