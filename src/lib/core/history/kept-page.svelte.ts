import { afterNavigate } from '$app/navigation';
import { navigating } from '$app/state';
import { get } from 'svelte/store';
import { ENTRIES_KEPT, historyEntry } from './history-entry.ts';
import { forgetPlace } from './scroll-place.ts';
import { logged } from '../stores.ts';

interface Kept {
	session: string;
	state: unknown;
	end: () => void;
}

/** What pages were last shown with, at which history entry; the last one shown comes last. */
let visits: { entry: number; kept: Kept }[] = [];

function setVisits(now: typeof visits): void {
	const before = new Set(visits.map(({ kept }) => kept));
	visits = now;
	for (const kept of before) if (!now.some((visit) => visit.kept === kept)) kept.end();
}

function keep(kept: Kept): void {
	const entry = historyEntry();
	const others = visits.filter((visit) => visit.entry !== entry);
	setVisits([...others, { entry, kept }].slice(-ENTRIES_KEPT));
}

/**
 * The state of a page, such as its list with its filters: a new one for each visit, and the same
 * again for whoever comes back to it. Call it where the page's component starts.
 */
export function keepPage<State>(create: () => State): State {
	const kept = find() ?? begin(create);
	keep(kept);
	// A link on the page may lead to the same page, which then goes on with its state.
	afterNavigate(() => keep(kept));
	return kept.state as State;
}

function find(): Kept | undefined {
	const entry = historyEntry();
	const kept = visits.find((visit) => visit.entry === entry)?.kept;
	// Whoever has signed in meanwhile gets the page anew, with their own marks.
	return navigating.type === 'popstate' && kept?.session === get(logged) ? kept : undefined;
}

function begin(create: () => unknown): Kept {
	// Without a move the page is only drawn anew, for whoever has signed in on it.
	if (navigating.type) {
		forgetPlace(location.pathname);
		forgetPlace(historyEntry());
	}
	let state: unknown;
	// What is derived in it must not end with the component.
	const end = $effect.root(() => {
		state = create();
	});
	return { session: get(logged), state, end };
}
