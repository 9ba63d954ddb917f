/** Dates in the user's words. */
import dayjs from 'dayjs';
import relativeTime from 'dayjs/plugin/relativeTime';
// Sets the language.
import './helpers.ts';

dayjs.extend(relativeTime);

/** Nothing is said of a date that is missing, or none. */
const say = (date: dayjs.Dayjs, words: (date: dayjs.Dayjs) => string) =>
	date.isValid() ? words(date) : '';

/** "3 giorni fa" */
export const timeAgo = (date: string | number | undefined) =>
	say(dayjs(date ?? null), (date) => date.fromNow());

/** How long it takes from now: "25 giorni" */
export const timeUntil = (date: string) => dayjs(date).fromNow(true);

/** Whether the day is read with a vowel first: "l’8 marzo", but "il 7 marzo". */
export const isElided = (date: string | undefined) => [8, 11].includes(dayjs(date).date());

/** "DD MMM YYYY" gives "03 mar 2026". */
export const formatDate = (date: string | undefined, format: string) =>
	say(dayjs(date ?? null), (date) => date.format(format));

/** The same for a day that is the service's, wherever the user is. */
export const formatUtcDate = (date: string | undefined, format: string) =>
	say(dayjs.utc(date ?? null), (date) => date.format(format));

/** "09/03/2026" */
export const formatUtcDay = (date: string | undefined) => formatUtcDate(date, 'DD/MM/YYYY');
