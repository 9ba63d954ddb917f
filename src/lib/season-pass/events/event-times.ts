import type { PassEvent } from '#lib/core/records.ts';

const DAY_MS = 24 * 60 * 60 * 1000;

/** An event is announced three days ahead, and leaves the list a day before its end. */
export const isEventShown = ({ startDate, endDate }: PassEvent, now: number) =>
	Date.parse(startDate) < now + 3 * DAY_MS && Date.parse(endDate) > now + DAY_MS;
