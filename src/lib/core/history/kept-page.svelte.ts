import { afterNavigate } from '$app/navigation';
import { navigating } from '$app/state';
import { get } from 'svelte/store';
import { ENTRIES_KEPT, historyEntry } from './history-entry.ts';
import { forgetPlace } from './scroll-place.ts';
import { userId } from '../stores.ts';

interface Kept {
	userId: string;
	state: unknown;
	end: () => void;
}

/** The history entry of a page; with the name of the popup where one over it is meant. */
type Place = number | string;

/** What pages and popups were last shown with; the last one shown comes last. */
let visits: { place: Place; kept: Kept }[] = [];

function setVisits(now: typeof visits): void {
	const before = new Set(visits.map(({ kept }) => kept));
	visits = now;
	for (const kept of before) if (!now.some((visit) => visit.kept === kept)) kept.end();
}

function keep(place: Place, kept: Kept): void {
	const others = visits.filter((visit) => visit.place !== place);
	setVisits([...others, { place, kept }].slice(-ENTRIES_KEPT));
}

/**
 * The state of a page, such as its list with its filters: a new one for each visit, and the same
 * again for whoever comes back to it. Call it where the page's component starts.
 */
export function keepPage<State>(create: () => State): State {
	const known = find(historyEntry());
	// Without a move the page is only drawn anew, for whoever has signed in on it.
	if (!known && navigating.type) {
		forgetPlace(location.pathname);
		forgetPlace(historyEntry());
	}
	const kept = known ?? begin(create);
	keep(historyEntry(), kept);
	// A link on the page may lead to the same page, which then goes on with its state.
	afterNavigate(() => keep(historyEntry(), kept));
	return kept.state as State;
}

/** The same for a popup that leads to other pages; its name tells it from others over the same page. */
export function keepPopup<State>(name: string, create: () => State): State {
	const place = `${historyEntry()} ${name}`;
	const kept = find(place) ?? begin(create);
	keep(place, kept);
	return kept.state as State;
}

function find(place: Place): Kept | undefined {
	const kept = visits.find((visit) => visit.place === place)?.kept;
	// Whoever has signed in meanwhile gets the page anew, with their own marks.
	return navigating.type === 'popstate' && kept?.userId === get(userId) ? kept : undefined;
}

function begin(create: () => unknown): Kept {
	let state: unknown;
	// What is derived in it must not end with the component.
	const end = $effect.root(() => {
		state = create();
	});
	return { userId: get(userId), state, end };
}
