/**
 * What one screen changes, others show in their lists. Whoever has changed something tells it here,
 * once the service has it; lists listen and follow.
 */
import type { LibraryUserData, Playlist, Review, Thread } from '../records.ts';

interface Events {
	/** The user's record of a series; without `userData` only the service knows how it is now. */
	library: { pathName: string; userData?: LibraryUserData };
	/** Without `review` it has been deleted. */
	review: { pathName: string; reviewId: string; review?: Review };
	/** A post, a comment on a volume, or an answer to one of them. */
	post: { post: Thread; change: 'created' | 'changed' | 'deleted' };
	/** The user has made, changed or deleted a playlist of their own, or follows another one. */
	playlist: {
		playlist: Playlist;
		change: 'created' | 'changed' | 'deleted' | 'followed' | 'left';
	};
	/** Volumes were bought. */
	purchase: { pathNames: string[] };
	/** Coins or a subscription were paid for. */
	payment: object;
	/** What is between the user and somebody else is no longer what it was. */
	friendship: { username: string };
	/** The user has said what they like to read. */
	tastes: object;
	/** Volumes of the series went into the cart, or left it, or cost something else now. */
	cart: { pathName: string };
	/** This device reads now, in place of another one. */
	readingHere: object;
}

type Topic = keyof Events;
type Listener<T extends Topic> = (change: Events[T]) => void;

const listeners = new Map<Topic, Set<Listener<never>>>();
const ears = new WeakMap<object, Listener<never>[]>();

export function emit<T extends Topic>(topic: T, change: Events[T]): void {
	for (const listener of listeners.get(topic) ?? []) (listener as Listener<T>)(change);
}

/** Listens until the returned function is called: `onMount(() => onChange('library', …))`. */
export function subscribe<T extends Topic>(topic: T, listener: Listener<T>): () => void {
	const all = listeners.get(topic) ?? new Set();
	listeners.set(topic, all.add(listener));
	return () => all.delete(listener);
}

/**
 * For the constructor of what outlives its screen, such as a list: it listens for as long as somebody
 * keeps it. No screen may show it just then, so it asks the service for nothing: it changes what it
 * holds, or is told to `distrust()` it until it is shown.
 */
export function subscribeWeakly<T extends Topic>(
	list: object,
	topic: T,
	listener: Listener<T>
): void {
	// The list holds its listener, and nobody else does: both can go together.
	ears.set(list, [...(ears.get(list) ?? []), listener]);
	const ear = new WeakRef(listener);
	const leave = subscribe(topic, (change) => {
		const hear = ear.deref();
		if (hear) hear(change);
		else leave();
	});
}
