import { navigating } from '$app/state';
import { tabStorage } from '#lib/platform/tab-storage.ts';

const RECORDS_KEY = 'historyRecords';
/** A page's state as the router writes it. */
const COVERS_PAGE = '[{"place":1},{"coversPage":2},true]';
/** So many entries are remembered with what was on their pages. */
export const ENTRIES_KEPT = 10;

/** The history entry of the page that is shown, whatever popups lie over it. */
export const historyEntry = (): number =>
	history.state?.['sveltekit:metadata']?.navigationIndex ?? 0;

/** The entry itself, which may be that of a popup or of a step in one. */
export const historyStep = (): number => history.state?.['sveltekit:metadata']?.historyIndex ?? 0;

/**
 * Whether popups lay over the page at this entry: after a reload the router no longer tells. It would
 * open again what an entry was told to keep.
 */
export function heldPopups(): boolean {
	const { state = '[{}]', persistState } = history.state?.['sveltekit:metadata'] ?? {};
	return !persistState && Object.keys(JSON.parse(state)[0]).some((key) => key !== 'place');
}

/**
 * A reload has ended the page that the offline one lay over: that is a page of its own from now on, and
 * knows that the way on leads back.
 */
export function endHiddenPage(): void {
	const metadata = history.state?.['sveltekit:metadata'];
	if (!metadata?.pageUrl) return;
	const own = { navigationIndex: Date.now(), state: COVERS_PAGE, persistState: true };
	history.replaceState({ 'sveltekit:metadata': { ...metadata, ...own } }, '');
}

/** Someone opens the page, instead of coming back to it or loading it again. */
const isNewVisit = () => Boolean(navigating.type) && navigating.type !== 'popstate';

const readRecords = () => tabStorage.get<[entry: number, record: unknown][]>(RECORDS_KEY) ?? [];

/** What the page was left with at this entry, also before a reload. */
export function recordOfEntry<T>(): T | undefined {
	if (isNewVisit()) return undefined;
	const shown = historyEntry();
	return readRecords().find(([entry]) => entry === shown)?.[1] as T | undefined;
}

/** Keeps plain data that the page's address doesn't tell. */
export function keepRecord(entry: number, record: unknown): void {
	const others = readRecords().filter(([other]) => other !== entry);
	const kept = [...others, [entry, record]].slice(-ENTRIES_KEPT);
	tabStorage.set(RECORDS_KEY, kept);
}

export const forgetRecords = () => tabStorage.remove(RECORDS_KEY);
