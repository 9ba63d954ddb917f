/** Groups the events of a month by day, in the device's time zone. */
import { currentTime } from '#lib/core/app-return.ts';
import type { CalendarEvent, Serie } from '#lib/core/records.ts';

export type CalendarListName = 'digital' | 'paper' | 'extra';

/** Event on one of its dates. */
export interface CalendarEntry extends Omit<CalendarEvent, 'dates' | 'content'> {
	startDate: string;
	endDate: string;
	content: { startHour?: string; endHour?: string; isFullDay?: boolean };
}

/** Entries by date ("2026-12-24"), in ascending order. Days without entries are omitted. */
export type DayMap = ReadonlyMap<string, readonly CalendarEntry[]>;

/** English names, independent of the display language. */
export const MONTHS = [
	'January',
	'February',
	'March',
	'April',
	'May',
	'June',
	'July',
	'August',
	'September',
	'October',
	'November',
	'December'
] as const;

export interface Month {
	month: string;
	year: number;
}

const twoDigits = (number: number) => String(number).padStart(2, '0');
const hourOf = (date: Date) => `${twoDigits(date.getHours())}:${twoDigits(date.getMinutes())}`;

export const dayKey = (date: Date) =>
	`${date.getFullYear()}-${twoDigits(date.getMonth() + 1)}-${twoDigits(date.getDate())}`;

export const monthOf = (date = new Date()): Month => ({
	month: MONTHS[date.getMonth()]!,
	year: date.getFullYear()
});

export function monthOfDay(key: string): Month {
	const [year, month] = key.split('-').map(Number);
	return { month: MONTHS[month! - 1]!, year: year! };
}

export const firstDay = ({ month, year }: Month) =>
	new Date(
		year,
		MONTHS.findIndex((name) => name === month)
	);

/** Returns the first and last millisecond of a month. */
export function calendarMonthBounds(month: Month) {
	const start = firstDay(month);
	const end = new Date(start.getFullYear(), start.getMonth() + 1, 0, 23, 59, 59, 999);
	return { startDate: start.toISOString(), endDate: end.toISOString() };
}

const inOrder = <T extends { number: number }>(list: readonly T[] = []) =>
	list.toSorted((one, other) => one.number - other.number);

const isDate = (text: string | null | undefined) => !Number.isNaN(Date.parse(text ?? ''));

export function expandCalendarEvents(events: readonly CalendarEvent[]): CalendarEntry[] {
	return events.flatMap(({ dates, content, ...event }) =>
		// Events without a valid date are skipped.
		(dates ?? [])
			.filter(({ startDate }) => isDate(startDate))
			.map(({ startDate, endDate: end }) => {
				const endDate = isDate(end) ? end : startDate;
				const startHour = hourOf(new Date(startDate));
				const endHour = hourOf(new Date(endDate));
				return {
					...event,
					startDate,
					endDate,
					volume: inOrder(event.volume),
					paperVolume: inOrder(event.paperVolume),
					chapter: inOrder(event.chapter),
					content: {
						startHour,
						endHour,
						isFullDay: startHour === '00:00' && endHour === '23:59',
						...content
					}
				};
			})
	);
}

export const publisherOf = ({ series }: Pick<CalendarEntry, 'series'>) => series[0]?.publisher;

/** Sorts entries with a publisher by its name. Others keep their positions. */
function byPublisher(entries: readonly CalendarEntry[]): CalendarEntry[] {
	const sorted = entries
		.filter(publisherOf)
		.sort((one, other) => publisherOf(one)!.name.localeCompare(publisherOf(other)!.name));
	return entries.map((entry) => (publisherOf(entry) ? sorted.shift()! : entry));
}

export function buildDayMap(entries: readonly CalendarEntry[]): DayMap {
	const days = new Map<string, CalendarEntry[]>();
	const inTime = entries.toSorted(
		(one, other) => Date.parse(one.startDate) - Date.parse(other.startDate)
	);
	for (const entry of inTime) {
		const key = dayKey(new Date(entry.startDate));
		const day = days.get(key);
		if (day) day.push(entry);
		else days.set(key, [entry]);
	}
	return new Map([...days].map(([key, day]) => [key, byPublisher(day)]));
}

const belongs: Record<CalendarListName, (entry: CalendarEntry) => boolean> = {
	digital: ({ type, volume, chapter }) =>
		type === 'release_volume' && volume.length + chapter.length > 0,
	paper: ({ type, paperVolume }) => type === 'release_volume' && paperVolume.length > 0,
	extra: ({ type }) => type !== 'release_volume'
};

/** `isFollowed` restricts the result to followed series. */
export function rebuildDayMaps(
	events: readonly CalendarEvent[],
	isFollowed?: (serie: Serie) => boolean
): Record<CalendarListName, DayMap> {
	const shown = isFollowed ? events.filter(({ series }) => series.some(isFollowed)) : events;
	const entries = expandCalendarEvents(shown);
	const mapOf = (list: CalendarListName) => buildDayMap(entries.filter(belongs[list]));
	return { digital: mapOf('digital'), paper: mapOf('paper'), extra: mapOf('extra') };
}

/** Returns today, or the nearest day with entries. */
export function nearestDayKey(days: DayMap, now = new Date(currentTime())): string | undefined {
	const today = dayKey(now);
	if (days.has(today)) return today;
	const distance = (key: string) => Math.abs(Date.parse(key) - now.getTime());
	return [...days.keys()].toSorted((one, other) => distance(one) - distance(other))[0];
}

/** Entries under a common heading. */
export interface EntryGroup {
	name: string;
	entries: CalendarEntry[];
}

/**
 * Groups releases by publisher. Other events are sorted by time, and consecutive ones of the same kind
 * are grouped.
 */
export function groupEntries(
	entries: readonly CalendarEntry[],
	list: CalendarListName
): EntryGroup[] {
	const groups: EntryGroup[] = [];
	for (const entry of entries) {
		const name = list === 'extra' ? entry.type : (publisherOf(entry)?.name ?? '');
		const group = list === 'extra' ? groups.at(-1) : groups.find((one) => one.name === name);
		if (group?.name === name) group.entries.push(entry);
		else groups.push({ name, entries: [entry] });
	}
	return groups;
}
