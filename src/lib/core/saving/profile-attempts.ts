/** Tells a repeated change of the profile from what another device has written since the first attempt. */
import type { UserChanges } from '../records.ts';

type Field = keyof UserChanges;

/** By field: the values that the service had, or may have got, from attempts whose success is unknown. */
export type Attempts = Partial<Record<Field, string[]>>;

const entriesOf = (changes: UserChanges) => Object.entries(changes) as [Field, unknown][];

/** Settings all have the same text: they are switches, for which the order of two changes hardly matters. */
const textOf = (value: unknown = '') =>
	Array.isArray(value)
		? value.map(({ pathName, _id }) => pathName ?? _id).join()
		: String(value).trim();

/** Returns the attempts for the changed fields. `saved` is the profile as the app knows it. */
export function withAttempt(earlier: Attempts, changes: UserChanges, saved: UserChanges): Attempts {
	const attempts = entriesOf(changes).map(([field, value]) => {
		const known = earlier[field] ?? [];
		const text = textOf(value);
		return [field, known.includes(text) ? known : [...known, textOf(saved[field]), text]];
	});
	return Object.fromEntries(attempts);
}

/** Drops repeated changes to fields that another device has changed since. */
export function withoutOutdated(
	changes: UserChanges,
	earlier: Attempts,
	current: UserChanges
): UserChanges {
	const isDue = ([field, value]: [Field, unknown]) => {
		const known = earlier[field] ?? [];
		return !known.includes(textOf(value)) || known.includes(textOf(current[field]));
	};
	return Object.fromEntries(entriesOf(changes).filter(isDue));
}
