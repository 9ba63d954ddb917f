/**
 * Typed events about changed records. A screen emits one after the service has confirmed its change;
 * lists subscribe to stay up to date.
 */
import type { LibraryUserData, Playlist, Review, Thread } from '../records.ts';

interface Events {
	/**
	 * The user's library record of a series has changed, or was restored because the service has refused a
	 * change (`isRollback`). Without `userData`, it has to be loaded again.
	 */
	library: { pathName: string; userData?: LibraryUserData; isRollback?: boolean };
	/** `review` is undefined after a deletion. */
	review: { pathName: string; reviewId: string; review?: Partial<Review> };
	/** A board post, a comment on a volume, or a reply to either. */
	post: { post: Thread; change: 'created' | 'changed' | 'deleted' };
	/** The user has created, changed, deleted, followed or unfollowed a playlist. */
	playlist: {
		playlist: Playlist;
		change: 'created' | 'changed' | 'deleted' | 'followed' | 'left';
	};
	/** The user has bought volumes of these series. */
	purchase: { pathNames: string[] };
	/** The user has paid for coins or a subscription. */
	payment: object;
	/** The user was given coins, for example as a reward. */
	gift: { coins: number };
	/** The friendship between the user and `username` has changed. */
	friendship: { username: string };
	/** The user has answered the questions about favourite genres. */
	tastes: object;
	/**
	 * The volumes of this series in the cart, or their prices, have changed. Without `pathName`, another
	 * device may have changed the cart.
	 */
	cart: { pathName?: string };
	/** This device has taken over the reading session from another one. */
	readingHere: object;
}

type Topic = keyof Events;
type Listener<T extends Topic> = (change: Events[T]) => void;

const listeners = new Map<Topic, Set<Listener<never>>>();
const weakListeners = new WeakMap<object, Listener<never>[]>();

export function emit<T extends Topic>(topic: T, change: Events[T]): void {
	for (const listener of listeners.get(topic) ?? []) (listener as Listener<T>)(change);
}

/** Returns the function that unsubscribes: `onMount(() => subscribe('library', …))`. */
export function subscribe<T extends Topic>(topic: T, listener: Listener<T>): () => void {
	const all = listeners.get(topic) ?? new Set();
	listeners.set(topic, all.add(listener));
	return () => all.delete(listener);
}

/**
 * Subscribes a list for as long as the list exists, without keeping it from being garbage-collected.
 * Since no screen may be showing the list, listeners shouldn't send requests: they update its items or
 * call `markStale()`.
 */
export function subscribeWeakly<T extends Topic>(
	list: object,
	topic: T,
	listener: Listener<T>
): void {
	// Only the list itself refers to its listeners, so that both are garbage-collected together.
	weakListeners.set(list, [...(weakListeners.get(list) ?? []), listener]);
	const reference = new WeakRef(listener);
	const leave = subscribe(topic, (change) => {
		const target = reference.deref();
		if (target) target(change);
		else leave();
	});
}
