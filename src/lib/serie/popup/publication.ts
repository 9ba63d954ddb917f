import type { Serie } from '#lib/core/records.ts';

/** Stands for a start that nobody knows. */
const NO_DATE = '1970-01-01T00:00:00.000Z';
const TELLING = ['ongoing', 'ended', 'hiatus', 'dropped'];

/** In which years a series came out, and whether its status adds to that. */
export function publicationOf(
	{ startDate, endDate, status }: Pick<Serie, 'startDate' | 'endDate' | 'status'>,
	now = new Date()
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

/** All genres, and as many subgenres as there is room for; some series have one name among both. */
export const tagsOf = ({ genres, subgenres }: Pick<Serie, 'genres' | 'subgenres'>, room: number) =>
	[...new Set([...genres, ...subgenres])].slice(0, Math.max(room, genres.length));
