import { findTags } from '#lib/comics/filters/tag-list.ts';
import { getUserLibraryGenres } from '#lib/core/api/users.ts';
import type { ApiResult } from '#lib/core/api/request.ts';
import { PagedList } from '#lib/core/lists/paged-list.svelte.ts';
import type { Page, Tag } from '#lib/core/records.ts';
import { user } from '#lib/core/stores.ts';
import { get } from 'svelte/store';

/** Genre with the path names of the user's series in it. */
export interface OwnedGenre extends Tag {
	series: string[];
}

async function load(): Promise<ApiResult<Page<OwnedGenre>>> {
	const { username = '' } = get(user);
	const [tags, owned] = await Promise.all([findTags('genre'), getUserLibraryGenres({ username })]);
	if (tags.error) return tags;
	// Without the user's series, every genre would wrongly appear empty.
	if (owned.error) return owned;
	const series = new Map(owned.data.genres.map((genre) => [genre.name, genre.series]));
	const page = tags.data.page.map((tag) => ({ ...tag, series: series.get(tag.name) ?? [] }));
	return { ...tags, data: { ...tags.data, page } };
}

/** All genres, including those without series of the user. Kept in memory while other pages are open. */
export const ownedGenres = new PagedList<OwnedGenre>({ load });
