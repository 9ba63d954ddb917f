import { AsyncLocalStorage } from 'node:async_hooks';

/** Gives each service state its own clock, so that tests running in parallel don't affect each other. */
const clocks = new AsyncLocalStorage<{ offset: number }>();
const sharedClock = { offset: 0 };

const day = 24 * 60 * 60 * 1000;

/** Current time of the service, which tests can change. */
export function now(): Date {
	return new Date(Date.now() + (clocks.getStore() ?? sharedClock).offset);
}

export function setClock(time?: Date): void {
	const clock = clocks.getStore() ?? sharedClock;
	clock.offset = time ? time.getTime() - Date.now() : 0;
}

/** Returns a function that runs tasks, and all async work they start, with a clock of their own. */
export function withOwnClock(): <T>(task: () => T) => T {
	const clock = { offset: 0 };
	return (task) => clocks.run(clock, task);
}

/** ISO date `days` after the current time; negative numbers give past dates. */
export function daysFromNow(days: number): string {
	return new Date(now().getTime() + days * day).toISOString();
}

/** ISO date `days` after today's midnight (UTC), so that demo data stays the same all day. */
export function daysFromToday(days: number): string {
	const today = new Date(now().toISOString().slice(0, 10));
	return new Date(today.getTime() + Math.round(days * 24) * 60 * 60 * 1000).toISOString();
}

const italy = new Intl.DateTimeFormat('sv', {
	timeZone: 'Europe/Rome',
	dateStyle: 'short',
	timeStyle: 'medium'
});

/** Shifts a date so that its UTC fields contain the local time in Italy. */
const shownInItaly = (date: Date) => new Date(`${italy.format(date).replace(' ', 'T')}Z`);

const dayInItaly = (date: Date) => Math.floor(shownInItaly(date).getTime() / day);

/** Returns the ISO date of a time in Italy, such as "18:00", on the day `days` after today. */
export function italianTime(days: number, time: string): string {
	const date = new Date((dayInItaly(now()) + days) * day).toISOString().slice(0, 10);
	const wanted = new Date(`${date}T${time}:00Z`);
	return new Date(2 * wanted.getTime() - shownInItaly(wanted).getTime()).toISOString();
}

/** Whole days from today to a date, by the calendar in Italy: 1 is tomorrow. */
export const daysUntil = (date: string) => dayInItaly(new Date(date)) - dayInItaly(now());
