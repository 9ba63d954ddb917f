/**
 * Selects the fields of a failed profile update that can be sent again without overwriting newer changes
 * of other devices.
 */
import type { UserChanges } from '../records.ts';

type Field = keyof UserChanges;

/** Values by field that this device has read or sent. Any other value comes from another device. */
export type Attempts = Partial<Record<Field, string[]>>;

const entriesOf = (changes: UserChanges) => Object.entries(changes) as [Field, unknown][];

/**
 * Returns a comparable text. Settings are objects, which all give the same text and are always sent
 * again.
 */
const textOf = (value: unknown = '') =>
	Array.isArray(value)
		? value.map(({ pathName, _id }) => pathName ?? _id).join()
		: String(value).trim();

/** Returns the attempts of the changed fields, with the new values and those in the profile `saved`. */
export function withAttempt(earlier: Attempts, changes: UserChanges, saved: UserChanges): Attempts {
	const attempts = entriesOf(changes).map(([field, value]) => {
		const known = earlier[field] ?? [];
		const text = textOf(value);
		return [field, known.includes(text) ? known : [...known, textOf(saved[field]), text]];
	});
	return Object.fromEntries(attempts);
}

/** Forgets attempts with the values of `changes`, which the user has entered again on purpose. */
export function withoutValues(attempts: Attempts, changes: UserChanges): Attempts {
	const others = entriesOf(changes).map(([field, value]) => [
		field,
		attempts[field]?.filter((text) => text !== textOf(value))
	]);
	return { ...attempts, ...Object.fromEntries(others) };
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
