/*
 * Keeps one record per user and volume with the pages read. Both exported functions go through
 * readingFor, which creates a missing record and starts a new month, so even a mere query can
 * change the state.
 */
import type { User } from '../accounts/model.ts';
import { listOf, requireText } from '../request.ts';
import { now } from '../clock.ts';
import type { State } from '../state.ts';
import type { Reading } from './model.ts';

function readingFor(state: State, user: User, volumeId: string): Reading {
	// The month is in UTC, whatever the server's time zone.
	const month = now().toISOString().slice(0, 7);
	let reading = state.readings.find((one) => one.userId === user._id && one.volumeId === volumeId);
	if (!reading) {
		reading = { userId: user._id, volumeId, month, monthly: [], life: [] };
		state.readings.push(reading);
	}
	// Only the monthly list starts again; `life` is kept.
	if (reading.month !== month) Object.assign(reading, { month, monthly: [] });
	return reading;
}

/** Pages of a volume that a subscriber has read this month and in total. */
export function readingsOf(state: State, user: User, volumeId: string) {
	const { monthly, life } = readingFor(state, user, volumeId);
	// Copies, so that callers can't change the stored lists.
	return { monthlyReadings: [...monthly], lifeReadings: [...life] };
}

export function recordReadings(state: State, user: User, report: Record<string, unknown>): void {
	const reading = readingFor(state, user, requireText(report.volumeId, 'volumeId'));
	// Adds to the list without duplicates: "a", "b" plus "b", "c" gives "a", "b", "c". Sending a
	// report twice changes nothing.
	reading.monthly = [...new Set([...reading.monthly, ...listOf(report.monthlyReadings)])];
	reading.life = [...new Set([...reading.life, ...listOf(report.lifeReadings)])];
}
