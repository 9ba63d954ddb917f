import { AsyncLocalStorage } from 'node:async_hooks';

/** Each state that is served has a clock of its own. */
const clocks = new AsyncLocalStorage<{ offset: number }>();
const sharedClock = { offset: 0 };

const day = 24 * 60 * 60 * 1000;

/** The service's time, which tests can move. */
export function now(): Date {
	return new Date(Date.now() + (clocks.getStore() ?? sharedClock).offset);
}

export function setClock(time?: Date): void {
	const clock = clocks.getStore() ?? sharedClock;
	clock.offset = time ? time.getTime() - Date.now() : 0;
}

/** Answers a function that runs tasks, and all that they start, under one new clock. */
export function withOwnClock(): <T>(task: () => T) => T {
	const clock = { offset: 0 };
	return (task) => clocks.run(clock, task);
}

/** Date text of the moment so many days from now; earlier ones are negative. */
export function daysFromNow(days: number): string {
	return new Date(now().getTime() + days * day).toISOString();
}

/** The same from the beginning of the day, so that what depends on it holds still until tomorrow. */
export function daysFromToday(days: number): string {
	const today = new Date(now().toISOString().slice(0, 10));
	return new Date(today.getTime() + Math.round(days * 24) * 60 * 60 * 1000).toISOString();
}

const italy = new Intl.DateTimeFormat('sv', {
	timeZone: 'Europe/Rome',
	dateStyle: 'short',
	timeStyle: 'medium'
});

/** What clocks in Italy show, read as if it were universal time. */
const shownInItaly = (date: Date) => new Date(`${italy.format(date).replace(' ', 'T')}Z`);

const dayInItaly = (date: Date) => Math.floor(shownInItaly(date).getTime() / day);

/** The moment that clocks in Italy call so, on the day so many days from today. */
export function italianTime(days: number, time: string): string {
	const date = new Date((dayInItaly(now()) + days) * day).toISOString().slice(0, 10);
	const wanted = new Date(`${date}T${time}:00Z`);
	return new Date(2 * wanted.getTime() - shownInItaly(wanted).getTime()).toISOString();
}

/** Whole days from today to a date, by the calendar in Italy: 1 is tomorrow. */
export const daysUntil = (date: string) => dayInItaly(new Date(date)) - dayInItaly(now());
