/** What belongs to whoever is signed in. Nothing of it is left when they sign out. */
import { writable, type Writable } from 'svelte/store';

const forgetters: (() => unknown)[] = [];

/** For what is kept in another way than by `ofUser`; the device's files and preferences have lists. */
export const whenUserLeaves = (forget: () => unknown) => void forgetters.push(forget);

/** A shared value of one user; the next one finds it as it was at first, or as `left`. */
export function ofUser<T>(initial: T, left = initial): Writable<T> {
	const store = writable(initial);
	whenUserLeaves(() => store.set(left));
	return store;
}

let visit = new AbortController();
whenUserLeaves(() => {
	visit.abort();
	visit = new AbortController();
});

/** Aborted once the user who is signed in now has left: what goes on then is none of the next one's. */
export const untilUserLeaves = () => visit.signal;

export const forgetUser = () => Promise.all(forgetters.map((forget) => forget()));
