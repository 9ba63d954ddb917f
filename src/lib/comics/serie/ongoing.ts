import { onMount } from 'svelte';
import { get } from 'svelte/store';
import { getOngoingLibrary } from '#lib/core/api/app.ts';
import { subscribe } from '#lib/core/saving/events.ts';
import { PagedList } from '#lib/core/lists/paged-list.svelte.ts';
import type { LibraryEntry } from '#lib/core/records.ts';
import { onAppReturn } from '#lib/core/app-return.ts';
import { onNetworkReturn } from '#lib/core/network-return.ts';
import { libraryIdOf } from '#lib/core/series.ts';
import { logged } from '#lib/core/stores.ts';
import { cachingUserData } from './user-records.ts';

/**
 * Series that the user is currently reading, most recent first. The list is shared by all pages and kept
 * up to date by events.
 */
export const ongoing = new PagedList<LibraryEntry>({
	load: cachingUserData(getOngoingLibrary),
	limit: 10,
	idOf: libraryIdOf,
	sortValueOf: ({ updatedAt }) => updatedAt
});

subscribe('library', ({ pathName, userData, isRollback }) => {
	const entry = ongoing.items.find((serie) => serie.pathName === pathName);
	const isRead = userData?.status === 'reading' && userData.format?.includes('digital') !== false;
	if (entry && isRead && isRollback) ongoing.replace({ ...entry, userData });
	else if (entry && isRead) ongoing.prepend({ ...entry, userData });
	else if (entry && userData) ongoing.remove(libraryIdOf(entry));

	const isComplete = userData && (entry || !isRead);
	// Refreshes the list if a pending response may be outdated, or if the event doesn't contain the new
	// entry.
	if (ongoing.loading || (ongoing.ready && !isComplete)) void ongoing.refresh();
	// All loaded series were removed, but there may be further pages.
	else if (ongoing.ready && ongoing.items.length === 0) void ongoing.more();
});

/**
 * Refreshes the list when the page is opened, when the app returns to the foreground and when the device
 * is online again: the user may have continued reading on another device.
 */
export function autoRefreshOngoing(): void {
	const renew = () => {
		if (get(logged)) void ongoing.refresh();
	};
	onMount(() => {
		// A component on the page may already have started the request.
		if (!ongoing.loading) renew();
		const stops = [onNetworkReturn(renew), onAppReturn(renew)];
		return () => stops.forEach((stop) => stop());
	});
}
