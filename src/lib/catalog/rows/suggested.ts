import { getVorlanRecommendations } from '#lib/core/api/app.ts';
import { subscribe } from '#lib/core/saving/events.ts';
import { PagedList } from '#lib/core/lists/paged-list.svelte.ts';
import type { Serie } from '#lib/core/records.ts';

/** What the service suggests to the user. It stays while other pages are shown. */
export const suggested = new PagedList<Serie>({
	load: getVorlanRecommendations,
	limit: 15,
	idOf: ({ pathName }) => pathName
});

subscribe('tastes', () => suggested.markStale());
