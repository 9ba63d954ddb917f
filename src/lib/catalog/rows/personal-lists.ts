/**
 * The lists that home shows of a user's own. They stay while other pages are shown, and follow what
 * happens there.
 */
import { getOngoingLibrary, getVorlanRecommendations } from '#lib/core/api/app.ts';
import { learnFrom } from '#lib/comics/serie/own-records.ts';
import { whenUserLeaves } from '#lib/core/belongings.ts';
import { onChange } from '#lib/core/changes.ts';
import { PagedList } from '#lib/core/paged-list.svelte.ts';
import type { LibraryEntry, Serie } from '#lib/core/records.ts';

const idOf = ({ libraryId, pathName }: LibraryEntry) => libraryId ?? pathName;

/** What the user is reading, the series read last first. */
export const ongoing = new PagedList<LibraryEntry>({
	load: learnFrom(getOngoingLibrary),
	limit: 10,
	idOf,
	sortValueOf: ({ updatedAt }) => updatedAt
});

export const suggested = new PagedList<Serie>({
	load: getVorlanRecommendations,
	limit: 15,
	idOf: ({ pathName }) => pathName
});

whenUserLeaves(() => {
	ongoing.clear();
	suggested.clear();
});

onChange('library', ({ pathName, userData }) => {
	const entry = ongoing.items.find((serie) => serie.pathName === pathName);
	const isRead = userData?.status === 'reading' && userData.format?.includes('digital') !== false;
	if (entry && isRead) ongoing.prepend({ ...entry, userData });
	else if (entry && userData) ongoing.remove(idOf(entry));

	const isComplete = userData && (entry || !isRead);
	// What is on its way may be older than the change.
	if (ongoing.loading || (ongoing.ready && !isComplete)) void ongoing.refresh();
});
