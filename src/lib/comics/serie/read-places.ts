import type { Position } from '#lib/core/records.ts';

/** A place in a series, and when somebody read there. */
export interface ReadPlace {
	lastRead: Position;
	/** As an ISO text; not every answer tells. */
	date?: string;
}

export const isSamePlace = (one: Position, other?: Partial<Position>) =>
	one.volume === other?.volume && one.chapter === other.chapter && one.page === other.page;

/** Chapters are numbered through the whole series. */
export const isFurther = (one: Position, other: Position) =>
	one.chapter > other.chapter || (one.chapter === other.chapter && one.page > other.page);

/** Whether one place was read after the other. Where nobody can tell, reading went forward. */
export function isLater(one: ReadPlace, other: ReadPlace): boolean {
	const timeOf = ({ date = '' }: ReadPlace) => Date.parse(date);
	const lead = timeOf(one) - timeOf(other);
	return Number.isNaN(lead) ? isFurther(one.lastRead, other.lastRead) : lead > 0;
}
