import dayjs from 'dayjs';
import type { CalendarEntry } from '../day-maps.ts';

const capitalized = (text: string) => text.replace(/(^|\s)\p{L}/gu, (start) => start.toUpperCase());

/**
 * Formats the dates of an event. The start omits month and year if they are the same as those of the end.
 */
export function spanOf({ startDate, endDate }: Pick<CalendarEntry, 'startDate' | 'endDate'>) {
	const [start, end] = [dayjs(startDate), dayjs(endDate)];
	if (start.isSame(end, 'day')) return { from: capitalized(start.format('dddd D MMMM YYYY')) };
	const format = start.isSame(end, 'month')
		? 'D'
		: start.isSame(end, 'year')
			? 'D MMMM'
			: undefined;
	return {
		from: capitalized(start.format(format ?? 'D MMMM YYYY')),
		to: capitalized(end.format('D MMMM YYYY'))
	};
}
