import type { SerieSummary } from '#lib/core/records.ts';

/** By series: the choice that the service didn't take, for the next opening. */
export const unsavedAdvices = new Map<string, SerieSummary[]>();

let last: Promise<unknown> = Promise.resolve();

/** One after the other: what is saved takes the place of all that the user has advised. */
export function inTurn<T>(action: () => Promise<T>): Promise<T> {
	const turn = last.then(action);
	last = turn.catch(() => {});
	return turn;
}
