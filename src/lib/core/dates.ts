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

/** Example: "3 giorni fa" */
export const timeAgo = (date: string | number | undefined) =>
	say(dayjs(date ?? null), (date) => date.from(currentTime()));

/** Time from now until `date`: "25 giorni" */
export const timeUntil = (date: string) => dayjs(date).from(currentTime(), true);

/** Whether the Italian article is elided before the day of the month: "l’8 marzo", but "il 7 marzo". */
export const isElided = (date: string | undefined) => [8, 11].includes(dayjs(date).date());

/** Example: format "DD MMM YYYY" returns "03 mar 2026". */
export const formatDate = (date: string | undefined, format: string) =>
	say(dayjs(date ?? null), (date) => date.format(format));

/** Like `formatDate`, in UTC instead of the user's time zone. */
export const formatUtcDate = (date: string | undefined, format: string) =>
	say(dayjs.utc(date ?? null), (date) => date.format(format));

/** Example: "09/03/2026" */
export const formatUtcDay = (date: string | undefined) => formatUtcDate(date, 'DD/MM/YYYY');
