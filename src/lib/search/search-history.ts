import { derived, get } from 'svelte/store';
import { SEARCH_CHRONOLOGY_KEY, savePreference } from '#lib/core/preferences.ts';
import type { SearchHistoryEntry, Serie } from '#lib/core/records.ts';
import { searchChronology } from '#lib/core/stores.ts';

const MAX_ENTRIES = 5;
const TYPES = ['series', 'editors', 'users', 'playlists'];

/** Damaged entries are left out, because a single one would keep the search page from opening. */
export const searchHistory = derived(searchChronology, (history) =>
	history.filter((entry) => entry?.item?._id && TYPES.includes(entry.type))
);

/**
 * Returns the history with the selected item first. An item that is already listed is moved, not
 * duplicated.
 */
export function withPick(
	history: readonly SearchHistoryEntry[],
	pick: SearchHistoryEntry
): SearchHistoryEntry[] {
	const known = history.find(({ item }) => item._id === pick.item._id);
	return [known ?? pick, ...history.filter((entry) => entry !== known)].slice(0, MAX_ENTRIES);
}

export function saveHistory(history: SearchHistoryEntry[]): void {
	searchChronology.set(history);
	void savePreference(SEARCH_CHRONOLOGY_KEY, history);
}

export function recordPick(pick: SearchHistoryEntry): void {
	saveHistory(withPick(get(searchHistory), pick));
}

/** Keeps only the fields that the search history displays. */
export const pickedSerie = ({ pathName, title, coverImage }: Serie): SearchHistoryEntry => ({
	type: 'series',
	item: { _id: pathName, pathName, title, coverImage }
});
