import { afterNavigate } from '$app/navigation';
import { navigating } from '$app/state';
import { get } from 'svelte/store';
import { isReturning } from './history.ts';
import { ENTRIES_KEPT, historyEntry, isNewVisit } from './history-entry.ts';
import { isRemounting } from './remount-screens.ts';
import { deleteScrollPosition } from './scroll-position.ts';
import { userId } from '../stores.ts';

interface Kept {
	userId: string;
	state: unknown;
	end: () => void;
}

/** Index of a page's history entry, followed by the popup's name for a popup: 3 or "3 filters". */
type Place = number | string;

/** States of recently displayed pages and popups, most recent last. */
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
 * Returns a page's state object, such as its list with filters. A new visit creates one, Back and Forward
 * return the existing one. Call it while the page component initialises.
 *
 * When a guest signs in, the state is discarded unless `keptAfterSignIn` is true. Set it for pages with a
 * search or filters whose data is the same for all users or reloads itself, as a `PagedList` does.
 */
export function keepPage<State>(create: () => State, { keptAfterSignIn = false } = {}): State {
	const known = find(historyEntry(), keptAfterSignIn);
	// A new state has a new list, which starts at the top. Without a navigation, the page was only remounted,
	// for example after a sign-in.
	if (!known && navigating.type) {
		deleteScrollPosition(location.pathname);
		deleteScrollPosition(historyEntry());
	}
	const kept = known ?? begin(create);
	keep(historyEntry(), kept);
	// The component isn't recreated when a link leads to the same route, so its state moves on to the new
	// history entry.
	afterNavigate(() => keep(historyEntry(), kept));
	return kept.state as State;
}

/**
 * Like `keepPage`, for a popup with links to other pages. `keptAfterSignIn` only applies to popups that are
 * open while the guest signs in.
 */
export function keepPopup<State>(
	name: string,
	create: () => State,
	{ keptAfterSignIn = false } = {}
): State {
	const place = `${historyEntry()} ${name}`;
	const kept = find(place, keptAfterSignIn && isRemounting()) ?? begin(create);
	keep(place, kept);
	return kept.state as State;
}

function find(place: Place, keptAfterSignIn = false): Kept | undefined {
	const kept = visits.find((visit) => visit.place === place)?.kept;
	if (isReturning() && kept?.userId === get(userId)) return kept;
	if (keptAfterSignIn && kept?.userId === '' && !isNewVisit()) {
		kept.userId = get(userId);
		return kept;
	}
	// Discards the state of another user, because it contains personal data.
	return undefined;
}

function begin(create: (() => unknown) | undefined): Kept {
	let state: unknown;
	// Without a root of its own, `$derived` values would stop when the first component is destroyed.
	const end = $effect.root(() => {
		state = create?.();
	});
	// Svelte keeps the callback above as long as the state. Its reference to the page component would keep
	// the page's DOM in memory.
	create = undefined;
	return { userId: get(userId), state, end };
}
