import { findTags } from '#lib/comics/filters/tag-list.ts';
import { getUserLibraryGenres } from '#lib/core/api/users.ts';
import type { ApiResult } from '#lib/core/api/request.ts';
import { PagedList } from '#lib/core/lists/paged-list.svelte.ts';
import type { Page, Tag } from '#lib/core/records.ts';
import { user } from '#lib/core/stores.ts';
import { get } from 'svelte/store';

/** A genre, with the paths of the user's series in it. */
export interface OwnedGenre extends Tag {
	series: string[];
}

async function load(): Promise<ApiResult<Page<OwnedGenre>>> {
	const { username = '' } = get(user);
	const [tags, owned] = await Promise.all([findTags('genre'), getUserLibraryGenres({ username })]);
	if (tags.error) return tags;
	// Without it every genre would seem empty.
	if (owned.error) return owned;
	const series = new Map(owned.data.genres.map((genre) => [genre.name, genre.series]));
	const page = tags.data.page.map((tag) => ({ ...tag, series: series.get(tag.name) ?? [] }));
	return { ...tags, data: { ...tags.data, page } };
}

/** Every genre, also those in which the user has nothing. It stays while other pages are shown. */
export const ownedGenres = new PagedList<OwnedGenre>({ load });
