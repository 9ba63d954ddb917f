import { getTags } from '#lib/core/api/catalogue.ts';
import { CATEGORIES_DATA_PATH, GENRES_DATA_PATH } from '#lib/core/files.ts';
import type { Carousel, Tag } from '#lib/core/records.ts';

export type TagEntry = Pick<Tag, 'name' | 'image'>;

/** Splits the entries into columns of two cards. */
export const columnsOf = (entries: TagEntry[]) =>
	entries.flatMap((_, index) => (index % 2 === 0 ? [entries.slice(index, index + 2)] : []));

/** Adds the catalogue's pictures to categories or genres of the row that have none. */
export async function withTagPictures(row: Carousel): Promise<Carousel> {
	const key = row.categories?.length ? 'categories' : 'genres';
	const entries = row[key] ?? [];
	if (entries.every(({ image }) => image)) return row;
	const { data: tags, error } = await getTags({
		type: key === 'categories' ? 'category' : 'genre',
		useCache: true,
		cachePath: key === 'categories' ? CATEGORIES_DATA_PATH : GENRES_DATA_PATH
	});
	if (error) return row;
	const pictures = new Map(tags.map(({ name, image }) => [name, image]));
	return {
		...row,
		[key]: entries.map(({ name, image }) => ({ name, image: image || (pictures.get(name) ?? '') }))
	};
}
