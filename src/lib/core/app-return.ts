import { createSubscriber } from 'svelte/reactivity';

/**
 * Calls `tell` whenever the app returns to the foreground. Returns the function that unsubscribes.
 */
export function onAppReturn(tell: () => void): () => void {
	const listener = () => {
		if (!document.hidden) tell();
	};
	document.addEventListener('visibilitychange', listener);
	return () => document.removeEventListener('visibilitychange', listener);
}

const subscribe = createSubscriber(onAppReturn);

/**
 * `Date.now()` for templates, `$derived` and `$effect`: they run again when the app returns to the
 * foreground, which may be days later.
 */
export function currentTime(): number {
	subscribe();
	return Date.now();
}
