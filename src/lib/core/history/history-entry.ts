import { navigating } from '$app/state';
import { tabStorage } from '#lib/platform/tab-storage.ts';

const RECORDS_KEY = 'historyRecords';
/** SvelteKit's serialised page state `{ place: { coversPage: true } }`. */
const COVERS_PAGE = '[{"place":1},{"coversPage":2},true]';
/** Number of history entries whose page records and states are kept. */
export const ENTRIES_KEPT = 10;

/** Index of the current page's history entry. Popups over the page share it. */
export const historyEntry = (): number =>
	history.state?.['sveltekit:metadata']?.navigationIndex ?? 0;

/** Index of the current history entry; popups and steps within a page have entries of their own. */
export const historyStep = (): number => history.state?.['sveltekit:metadata']?.historyIndex ?? 0;

/**
 * Whether popups were open at this history entry before a reload. The router doesn't restore their state.
 */
export function hadOpenPopups(): boolean {
	const { state = '[{}]', persistState } = history.state?.['sveltekit:metadata'] ?? {};
	return !persistState && Object.keys(JSON.parse(state)[0]).some((key) => key !== 'place');
}

/**
 * After a reload at the offline page, the page below it no longer exists. This turns the shallow history
 * entry into one of its own and marks it, so that the offline page returns by going forward.
 */
export function detachOfflinePage(): void {
	const metadata = history.state?.['sveltekit:metadata'];
	if (!metadata?.pageUrl) return;
	const own = { navigationIndex: Date.now(), state: COVERS_PAGE, persistState: true };
	history.replaceState({ 'sveltekit:metadata': { ...metadata, ...own } }, '');
}

/** True if the page was opened by a link or `goto`, not by Back, Forward or a reload. */
export const isNewVisit = () => Boolean(navigating.type) && navigating.type !== 'popstate';

const readRecords = () => tabStorage.get<[entry: number, record: unknown][]>(RECORDS_KEY) ?? [];

/** The record saved with `saveEntryRecord` for the current history entry. It survives a reload. */
export function readEntryRecord<T>(): T | undefined {
	if (isNewVisit()) return undefined;
	const shown = historyEntry();
	return readRecords().find(([entry]) => entry === shown)?.[1] as T | undefined;
}

/** Saves plain data for a history entry, such as a selected tab that the URL doesn't contain. */
export function saveEntryRecord(entry: number, record: unknown): void {
	const others = readRecords().filter(([other]) => other !== entry);
	const kept = [...others, [entry, record]].slice(-ENTRIES_KEPT);
	tabStorage.set(RECORDS_KEY, kept);
}

export const deleteEntryRecords = () => tabStorage.remove(RECORDS_KEY);
