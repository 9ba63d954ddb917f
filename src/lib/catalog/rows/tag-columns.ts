import type { Tag } from '#lib/core/records.ts';

export type TagEntry = Pick<Tag, 'name' | 'image'>;

/** Columns of two cards. Entries without a picture take the one that the catalogue has for them. */
export function columnsOf(entries: TagEntry[], tags: Tag[]): TagEntry[][] {
	const pictured = entries.map((entry) => ({
		...entry,
		image: entry.image || tags.find(({ name }) => name === entry.name)?.image || ''
	}));
	return pictured.flatMap((_, index) =>
		index % 2 === 0 ? [pictured.slice(index, index + 2)] : []
	);
}
