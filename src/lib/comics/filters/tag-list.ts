/*
 * Loads the tags of one type, filters them by name on the device and wraps them as the page that a
 * `PagedList` expects.
 */
import { getTags } from '#lib/core/api/catalogue.ts';
import type { ApiResult } from '#lib/core/api/request.ts';
import { CATEGORIES_DATA_PATH, GENRES_DATA_PATH, SUBGENRES_DATA_PATH } from '#lib/core/files.ts';
import { containsText } from '#lib/core/helpers.ts';
import { PagedList } from '#lib/core/lists/paged-list.svelte.ts';
import type { Page, Tag, TagType } from '#lib/core/records.ts';

/**
 * Each type has its own cache file, so the lists don't overwrite each other.
 */
const PATHS: Record<TagType, string> = {
	category: CATEGORIES_DATA_PATH,
	genre: GENRES_DATA_PATH,
	subgenre: SUBGENRES_DATA_PATH
};

/** Searches tags by name. The list is cached on the device. */
export async function findTags(type: TagType, text = ''): Promise<ApiResult<Page<Tag>>> {
	const { data, error } = await getTags({ type, useCache: true, cachePath: PATHS[type] });
	if (error) return { error, data, statusCode: 0 };
	const page = data.filter(({ name }) => containsText(name, text));
	// All matches form a single page, so its length is also the total.
	return { error, data: { page, totalItems: page.length }, statusCode: 200 };
}

/**
 * The cursor is ignored, as there is no second page.
 */
export const createTagList = (type: TagType) => new PagedList({ load: () => findTags(type) });
