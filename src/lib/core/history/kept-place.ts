import { afterNavigate } from '$app/navigation';
import { page } from '$app/state';
import { historyEntry, keepRecord, recordOfEntry } from './history-entry.ts';
import { changePlace } from './history.ts';
import type { PagePlace } from '../records.ts';

/** Leads to where the page was before a reload, such as its tab. Call it where its component starts. */
export function keepPlace(): void {
	const earlier = recordOfEntry<PagePlace | null>();
	if (earlier && !page.state.place) void changePlace(earlier, true);
	afterNavigate(() => keepRecord(historyEntry(), page.state.place ?? null));
}
