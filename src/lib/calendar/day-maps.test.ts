import { expect, test, vi } from 'vitest';
import type { CalendarEvent } from '#lib/core/records.ts';
import {
	calendarMonthBounds,
	expandCalendarEvents,
	groupEntries,
	nearestDayKey,
	rebuildDayMaps,
	type CalendarEntry,
	type DayMap
} from './day-maps.ts';

vi.hoisted(() => (process.env.TZ = 'Europe/Rome'));

type Parts = Partial<CalendarEvent> & { on?: string; publisher?: string };

const event = ({ on = '2026-03-05T10:00', publisher, ...parts }: Parts): CalendarEvent => ({
	type: 'release_volume',
	dates: [{ startDate: new Date(on).toISOString(), endDate: new Date(on).toISOString() }],
	media: [],
	series: publisher
		? [
				{
					_id: publisher,
					pathName: publisher,
					title: { it: publisher },
					coverImage: '',
					publisher: { name: publisher },
					genres: [],
					subgenres: [],
					authors: [],
					editors: []
				}
			]
		: [],
	volume: [],
	paperVolume: [],
	chapter: [],
	...parts
});

const volume = [{ number: 1, coverImage: '' }];

test('returns the limits of a month in local time, also with daylight saving time', () => {
	expect(calendarMonthBounds({ month: 'March', year: 2025 })).toEqual({
		startDate: '2025-02-28T23:00:00.000Z',
		endDate: '2025-03-31T21:59:59.999Z'
	});
});

test('creates an entry per date of an event', () => {
	const dates = [
		{ startDate: '2026-03-01T09:00:00Z', endDate: '2026-03-01T17:00:00Z' },
		{ startDate: '2026-03-01T23:00:00Z', endDate: '2026-03-02T22:59:00Z' }
	];
	const [first, second] = expandCalendarEvents([event({ dates })]);
	expect(first?.content).toEqual({ startHour: '10:00', endHour: '18:00', isFullDay: false });
	expect(second?.content).toEqual({ startHour: '00:00', endHour: '23:59', isFullDay: true });
	const [own] = expandCalendarEvents([event({ content: { startHour: '09:30' } })]);
	expect(own?.content.startHour).toBe('09:30');
	const dateless = [{ endDate: '2026-03-02T22:59:00Z' }] as CalendarEvent['dates'];
	expect(expandCalendarEvents([event({ dates: dateless })])).toEqual([]);
});

const keys = (days: DayMap) => [...days.keys()];
const names = (entries: readonly CalendarEntry[] = []) =>
	entries.map(({ series, title }) => series[0]?.pathName ?? title);

test('groups releases by format and start date', () => {
	const { digital, paper, extra } = rebuildDayMaps([
		event({ on: '2026-03-31T23:30', volume, paperVolume: volume }),
		event({ on: '2026-03-02T00:10', chapter: [{ number: 4 }] }),
		event({}),
		event({ type: 'announcement', volume })
	]);
	expect([digital, paper, extra].map(keys)).toEqual([
		['2026-03-02', '2026-03-31'],
		['2026-03-31'],
		['2026-03-05']
	]);
});

test('sorts a day by publisher', () => {
	const of = (publisher: string, on: string) => event({ publisher, on, volume });
	const { digital } = rebuildDayMaps([
		of('Beta', '2026-03-05T08:00'),
		of('Alfa', '2026-03-05T10:00'),
		event({ title: 'nobody', on: '2026-03-05T10:30', volume }),
		of('Beta', '2026-03-05T11:00')
	]);
	const day = digital.get('2026-03-05');
	expect(names(day)).toEqual(['Alfa', 'Beta', 'nobody', 'Beta']);
	expect(groupEntries(day!, 'digital').map(({ entries }) => entries.length)).toEqual([1, 2, 1]);
});

test('filters by followed series', () => {
	const events = ['Alfa', 'Beta'].map((publisher) => event({ publisher, volume }));
	const { digital } = rebuildDayMaps(events, ({ pathName }) => pathName === 'Beta');
	expect(names(digital.get('2026-03-05'))).toEqual(['Beta']);
});

test.each<[today: string, days: string[], nearest: string | undefined]>([
	['2026-03-10T12:00', ['2026-03-03', '2026-03-20'], '2026-03-03'],
	['2026-03-03T23:59', ['2026-03-03', '2026-03-04'], '2026-03-03'],
	['2026-12-31T12:00', ['2026-12-02', '2027-01-02'], '2027-01-02'],
	['2026-03-10T12:00', [], undefined]
])('on %s the nearest day among %o is %s', (today, days, nearest) => {
	expect(nearestDayKey(new Map(days.map((day) => [day, []])), new Date(today))).toBe(nearest);
});
