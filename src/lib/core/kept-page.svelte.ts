import { navigating } from '$app/state';
import { get } from 'svelte/store';
import { logged } from './stores.ts';

const MOST_PAGES = 8;

interface KeptPage {
	session: string;
	shown: unknown;
	release: () => void;
}

/** By path, the latest last. */
const pages = new Map<string, KeptPage>();

/**
 * What a page shows: its list, with its filters. It is made when the page is opened; who comes back
 * by the back button finds it as it was left. Call it where the page's component begins.
 */
export function keepPage<T>(make: () => T): T {
	const path = location.pathname;
	const session = get(logged);
	const known = pages.get(path);
	if (known?.session === session && navigating.type === 'popstate') return known.shown as T;

	known?.release();
	pages.delete(path);
	let shown!: T;
	// Within the component, all that is derived would end with it.
	const release = $effect.root(() => {
		shown = make();
	});
	pages.set(path, { session, shown, release });
	const [oldest] = pages;
	if (oldest && pages.size > MOST_PAGES) {
		oldest[1].release();
		pages.delete(oldest[0]);
	}
	return shown;
}
