import { currentTime } from '#lib/core/app-return.ts';
import type { Serie } from '#lib/core/records.ts';

/** The service sends this date if the start is unknown. */
const NO_DATE = '1970-01-01T00:00:00.000Z';
const TELLING = ['ongoing', 'ended', 'hiatus', 'dropped'];

/** Returns the years of publication, and whether to display the status as well. */
export function publicationOf(
	{ startDate, endDate, status }: Pick<Serie, 'startDate' | 'endDate' | 'status'>,
	now = new Date(currentTime())
): { years: string; showStatus: boolean } {
	if (startDate === NO_DATE) return { years: '', showStatus: true };
	const yearOf = (date = '') =>
		Number.isNaN(Date.parse(date)) ? undefined : String(new Date(date).getFullYear());
	const [start, end] = [yearOf(startDate), yearOf(endDate)];
	if (start && start === (end ?? String(now.getFullYear())))
		return { years: start, showStatus: true };
	const years = end ? [start, end].filter(Boolean).join(' – ') : start ? `dal ${start}` : '';
	return { years, showStatus: TELLING.includes(status ?? '') };
}

/**
 * Returns all genres, and subgenres up to the limit `room`. Removes duplicates, because some series have
 * the same name in both lists.
 */
export const tagsOf = ({ genres, subgenres }: Pick<Serie, 'genres' | 'subgenres'>, room: number) =>
	[...new Set([...genres, ...subgenres])].slice(0, Math.max(room, genres.length));
