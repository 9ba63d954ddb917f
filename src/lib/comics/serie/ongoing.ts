import { onMount } from 'svelte';
import { get } from 'svelte/store';
import { getOngoingLibrary } from '#lib/core/api/app.ts';
import { subscribe } from '#lib/core/saving/events.ts';
import { PagedList } from '#lib/core/lists/paged-list.svelte.ts';
import type { LibraryEntry } from '#lib/core/records.ts';
import { onNetworkReturn } from '#lib/core/network-return.ts';
import { libraryIdOf } from '#lib/core/series.ts';
import { logged } from '#lib/core/stores.ts';
import { cachingUserData } from './user-records.ts';

/**
 * What the user is reading, the series read last first. It stays while other pages are shown, and
 * follows what happens there.
 */
export const ongoing = new PagedList<LibraryEntry>({
	load: cachingUserData(getOngoingLibrary),
	limit: 10,
	idOf: libraryIdOf,
	sortValueOf: ({ updatedAt }) => updatedAt
});

subscribe('library', ({ pathName, userData }) => {
	const entry = ongoing.items.find((serie) => serie.pathName === pathName);
	const isRead = userData?.status === 'reading' && userData.format?.includes('digital') !== false;
	if (entry && isRead) ongoing.prepend({ ...entry, userData });
	else if (entry && userData) ongoing.remove(libraryIdOf(entry));

	const isComplete = userData && (entry || !isRead);
	// What is on its way may be older than the change.
	if (ongoing.loading || (ongoing.ready && !isComplete)) void ongoing.refresh();
	// Every series shown has been taken out, and others may still be to come.
	else if (ongoing.ready && ongoing.items.length === 0) void ongoing.more();
});

/**
 * For a page that shows it: the user may have read on another device, also while this one was put aside
 * or had no network.
 */
export function keepOngoingNew(): void {
	const renew = () => {
		if (get(logged) && !document.hidden) void ongoing.refresh();
	};
	onMount(() => {
		// A row on the page may have asked already.
		if (!ongoing.loading) renew();
		const stop = onNetworkReturn(renew);
		document.addEventListener('visibilitychange', renew);
		return () => {
			stop();
			document.removeEventListener('visibilitychange', renew);
		};
	});
}
