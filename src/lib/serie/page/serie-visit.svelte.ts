/** Effects of the series' page. Call both functions while the component initialises. */
import { afterNavigate, goto } from '$app/navigation';
import { page } from '$app/state';
import { tick, untrack } from 'svelte';
import { get } from 'svelte/store';
import { stepsBack } from '#lib/core/history/history.ts';
import { routes } from '#lib/core/routes.ts';
import {
	saveScrollPosition,
	restoreScrollPosition,
	startAtTop
} from '#lib/core/history/scroll-position.ts';
import { mainScrollContainer } from '#lib/core/stores.ts';
import { communityTarget } from './serie-talk.ts';

/** Opens the part of the page to which the URL links. */
export function followAddress(pathName: string): void {
	void goToTalk(pathName);
	afterNavigate(() => void goToTalk(pathName));
}

async function goToTalk(pathName: string): Promise<void> {
	const serieTalk = communityTarget(page.url.searchParams);
	if (!serieTalk) return;
	// Waits until the pending navigation has finished.
	await tick();
	// `page.url` still contains the original query after a reload; page state means that it was already
	// handled.
	if (page.state.place) return;
	const state = { place: { serieTab: 'community', serieTalk } } as const;
	await goto(routes.serie(pathName), { shallow: true, replace: true, state, persistState: true });
}

/**
 * Scrolls to the top when a tab or volume is opened, and restores the position when the user goes back.
 */
export function restoreTabScroll(): void {
	const route = page.route.id;
	const view = $derived.by(() => {
		const { serieTab, serieFormat, serieVolume, serieTalk } = page.state.place ?? {};
		return `${page.url.pathname} ${[serieTab, serieFormat, serieVolume, serieTalk?.tab ?? 'board'].join()}`;
	});
	let shown = untrack(() => view);
	// Reads the scroll position before the DOM is updated.
	$effect.pre(() => {
		const now = view;
		const scroller = get(mainScrollContainer);
		if (now === shown || page.route.id !== route || !scroller) return;
		saveScrollPosition(shown, scroller);
		shown = now;
		const returns = stepsBack() > 0;
		void tick().then(() => (returns ? restoreScrollPosition(now, scroller) : startAtTop(scroller)));
	});
}
