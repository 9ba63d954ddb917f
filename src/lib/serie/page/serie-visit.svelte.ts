/** What the page of a series does while it is shown; both to be called where its component starts. */
import { afterNavigate, goto } from '$app/navigation';
import { page } from '$app/state';
import { tick, untrack } from 'svelte';
import { get } from 'svelte/store';
import { stepsBack } from '#lib/core/history/history.ts';
import { routes } from '#lib/core/routes.ts';
import { rememberPlace, returnToPlace, startAtTop } from '#lib/core/history/scroll-place.ts';
import { mainScrollContainer } from '#lib/core/stores.ts';
import { talkOf } from './serie-talk.ts';

/** Goes where the address leads. */
export function followAddress(pathName: string): void {
	void goToTalk(pathName);
	afterNavigate(() => void goToTalk(pathName));
}

async function goToTalk(pathName: string): Promise<void> {
	const serieTalk = talkOf(page.url.searchParams);
	if (!serieTalk) return;
	// A move is still under way.
	await tick();
	// The router keeps the address that the page was opened with: it has been followed by then.
	if (page.state.place) return;
	const state = { place: { serieTab: 'community', serieTalk } } as const;
	await goto(routes.serie(pathName), { shallow: true, replace: true, state, persistState: true });
}

/** What opens begins at its top; what lies below it is found again where it was left. */
export function keepScroll(): void {
	const route = page.route.id;
	const view = $derived.by(() => {
		const { serieTab, serieFormat, serieVolume, serieTalk } = page.state.place ?? {};
		return `${page.url.pathname} ${[serieTab, serieFormat, serieVolume, serieTalk?.tab ?? 'board'].join()}`;
	});
	let shown = untrack(() => view);
	// Before the page changes: its place is gone after.
	$effect.pre(() => {
		const now = view;
		const scroller = get(mainScrollContainer);
		if (now === shown || page.route.id !== route || !scroller) return;
		rememberPlace(shown, scroller);
		shown = now;
		const returns = stepsBack() > 0;
		void tick().then(() => (returns ? returnToPlace(now, scroller) : startAtTop(scroller)));
	});
}
