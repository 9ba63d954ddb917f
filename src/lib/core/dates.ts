/** Localised date formatting. */
import dayjs from 'dayjs';
import relativeTime from 'dayjs/plugin/relativeTime';
import { currentTime } from './app-return.ts';
// Sets the locale of dayjs.
import './helpers.ts';

dayjs.extend(relativeTime);

/** Returns an empty string for missing or invalid dates. */
const say = (date: dayjs.Dayjs, words: (date: dayjs.Dayjs) => string) =>
	date.isValid() ? words(date) : '';

/**
 * Example: "3 giorni fa". Dates later than now count as now, because the device's clock may be slower than
 * the service's.
 */
export const timeAgo = (date: string | number | undefined) =>
	say(dayjs(date ?? null), (date) => {
		const now = currentTime();
		return dayjs(Math.min(date.valueOf(), now)).from(now);
	});

/** Time from now until `date`: "25 giorni" */
export const timeUntil = (date: string) => dayjs(date).from(currentTime(), true);

/** Example: format "DD MMM YYYY" returns "03 mar 2026". */
export const formatDate = (date: string | undefined, format: string) =>
	say(dayjs(date ?? null), (date) => date.format(format));

/** Like `formatDate`, in UTC instead of the user's time zone. */
export const formatUtcDate = (date: string | undefined, format: string) =>
	say(dayjs.utc(date ?? null), (date) => date.format(format));

/** Example: "09/03/2026" */
export const formatUtcDay = (date: string | undefined) => formatUtcDate(date, 'DD/MM/YYYY');
