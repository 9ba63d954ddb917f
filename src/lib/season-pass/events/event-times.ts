import type { PassEvent } from '#lib/core/records.ts';

const DAY_MS = 24 * 60 * 60 * 1000;

/** Events are displayed from three days before their start until one day before their end. */
export const isEventShown = ({ startDate, endDate }: PassEvent, now: number) =>
	Date.parse(startDate) < now + 3 * DAY_MS && Date.parse(endDate) > now + DAY_MS;
