import type { Position } from '#lib/core/records.ts';

/** A reading position and the time when it was read. */
export interface ReadPlace {
	lastRead: Position;
	/** ISO string. Some responses don't contain it. */
	date?: string;
}

export const isSamePlace = (one: Position, other?: Partial<Position>) =>
	one.volume === other?.volume && one.chapter === other.chapter && one.page === other.page;

/** Whether `one` is further in the series than `other`. Chapters are numbered across all volumes. */
export const isFurther = (one: Position, other: Position) =>
	one.chapter > other.chapter || (one.chapter === other.chapter && one.page > other.page);

/**
 * Whether one position was read after the other. Without dates, the further position counts as the later
 * one.
 */
export function isLater(one: ReadPlace, other: ReadPlace): boolean {
	const timeOf = ({ date = '' }: ReadPlace) => Date.parse(date);
	const lead = timeOf(one) - timeOf(other);
	return Number.isNaN(lead) ? isFurther(one.lastRead, other.lastRead) : lead > 0;
}
