import { getVorlanRecommendations } from '#lib/core/api/app.ts';
import { onChange } from '#lib/core/saving/changes.ts';
import { PagedList } from '#lib/core/lists/paged-list.svelte.ts';
import type { Serie } from '#lib/core/records.ts';

/** What the service suggests to the user. It stays while other pages are shown. */
export const suggested = new PagedList<Serie>({
	load: getVorlanRecommendations,
	limit: 15,
	idOf: ({ pathName }) => pathName
});

onChange('tastes', () => suggested.distrust());
