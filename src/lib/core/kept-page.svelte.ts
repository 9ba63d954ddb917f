import { navigating } from '$app/state';
import { get } from 'svelte/store';
import { whenUserLeaves } from './belongings.ts';
import { forgetPlace } from './scroll-place.ts';
import { logged } from './stores.ts';

interface Kept {
	session: string;
	state: unknown;
	end: () => void;
}

/** What pages were last shown with, by their path, like the places where they were left. */
const pages: Record<string, Kept> = {};

function forget(path: string): void {
	pages[path]?.end();
	delete pages[path];
}
whenUserLeaves(() => Object.keys(pages).forEach(forget));

/**
 * The state of a page, such as its list with its filters: a new one for each visit, and the same
 * again for whoever comes back to it. Call it where the page's component starts.
 */
export function keepPage<State>(create: () => State): State {
	const { pathname } = location;
	const session = get(logged);
	const kept = pages[pathname];
	// Whoever has signed in meanwhile gets the page anew, with their own marks.
	if (navigating.type === 'popstate' && kept?.session === session) return kept.state as State;

	forget(pathname);
	forgetPlace(pathname);
	let state!: State;
	// What is derived in it must not end with the component.
	const end = $effect.root(() => {
		state = create();
	});
	pages[pathname] = { session, state, end };
	return state;
}
