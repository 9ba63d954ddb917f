import { findTags } from '#lib/comics/filters/tag-list.ts';
import { getUserLibraryGenres } from '#lib/core/api/users.ts';
import type { ApiResult } from '#lib/core/api/request.ts';
import { PagedList } from '#lib/core/lists/paged-list.svelte.ts';
import type { OwnedGenre, Page, Tag } from '#lib/core/records.ts';
import { user } from '#lib/core/stores.ts';
import { get } from 'svelte/store';

async function load(): Promise<ApiResult<Page<Tag & OwnedGenre>>> {
	const { username = '' } = get(user);
	const [tags, owned] = await Promise.all([findTags('genre'), getUserLibraryGenres({ username })]);
	if (tags.error) return tags;
	// Without the user's series, every genre would wrongly appear empty.
	if (owned.error) return owned;
	const known = new Map(owned.data.genres.map((genre) => [genre.name, genre]));
	const page = tags.data.page.map((tag) => ({
		number: 0,
		series: [],
		...known.get(tag.name),
		...tag
	}));
	return { ...tags, data: { ...tags.data, page } };
}

/** All genres, including those without series of the user. Kept in memory while other pages are open. */
export const ownedGenres = new PagedList<Tag & OwnedGenre>({ load });
