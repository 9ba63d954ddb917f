import { getVorlanRecommendations } from '#lib/core/api/app.ts';
import { subscribe } from '#lib/core/saving/events.ts';
import { PagedList } from '#lib/core/lists/paged-list.svelte.ts';
import type { Serie } from '#lib/core/records.ts';

/** Series recommended to the user, kept in memory while other pages are open. */
export const suggested = new PagedList<Serie>({
	load: getVorlanRecommendations,
	limit: 15,
	idOf: ({ pathName }) => pathName
});

subscribe('tastes', () => suggested.markStale());
