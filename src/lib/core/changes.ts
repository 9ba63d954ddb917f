/**
 * What one screen changes, others show in their lists. Whoever has changed something tells it here,
 * once the service has it; lists listen and follow.
 */
import type { LibraryUserData, Playlist, Review, Thread } from './records.ts';

interface Changes {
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
	/** Volumes of the series went into the cart, or left it. */
	cart: { pathName: string };
}

type Topic = keyof Changes;
type Listener<T extends Topic> = (change: Changes[T]) => void;

const listeners = new Map<Topic, Set<Listener<never>>>();
const told: { topic: Topic; change: unknown }[] = [];
/** How much had been told when a list was last shown. */
const heard = new WeakMap<object, number>();

export function tell<T extends Topic>(topic: T, change: Changes[T]): void {
	told.push({ topic, change });
	for (const listener of listeners.get(topic) ?? []) (listener as Listener<T>)(change);
}

/** Listens until the returned function is called: `onMount(() => onChange('library', …))`. */
export function onChange<T extends Topic>(topic: T, listener: Listener<T>): () => void {
	const all = listeners.get(topic) ?? new Set();
	listeners.set(topic, all.add(listener));
	return () => all.delete(listener);
}

/**
 * `onChange` for a list that outlives its screen: `onMount(() => keepUp(list, 'review', …))`. What was
 * told while nothing showed it, it hears as soon as it is shown again.
 */
export function keepUp<T extends Topic>(list: object, topic: T, listener: Listener<T>): () => void {
	for (const missed of told.slice(heard.get(list) ?? told.length)) {
		if (missed.topic === topic) listener(missed.change as Changes[T]);
	}
	const leave = onChange(topic, listener);
	return () => {
		leave();
		heard.set(list, told.length);
	};
}
