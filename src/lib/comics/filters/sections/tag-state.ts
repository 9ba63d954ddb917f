import type { FilterEntry, SearchFilter } from '../search-data.ts';

export type TagList = 'genres' | 'subgenres';
export type TagState = 'not-set' | 'include' | 'exclude';

/** Compares IDs, because two subgenres can have the same name. Tags from a URL only have a name. */
const isSame = (a: FilterEntry, b: FilterEntry) =>
	a._id && b._id ? a._id === b._id : a.name === b.name;

const has = (entries: readonly FilterEntry[], tag: FilterEntry) =>
	entries.some((entry) => isSame(entry, tag));

export function stateOf(filter: SearchFilter, list: TagList, tag: FilterEntry): TagState {
	if (has(filter[list], tag)) return 'include';
	return has(filter[`${list}Negato`], tag) ? 'exclude' : 'not-set';
}

/** Includes or excludes a tag. Choosing the current state again resets it. */
export function setTag(
	filter: SearchFilter,
	list: TagList,
	tag: FilterEntry,
	state: 'include' | 'exclude'
): void {
	const next = stateOf(filter, list, tag) === state ? 'not-set' : state;
	const without = (entries: FilterEntry[]) => entries.filter((entry) => !isSame(entry, tag));
	const add = (wanted: TagState) => (next === wanted ? [tag] : []);
	filter[list] = [...without(filter[list]), ...add('include')];
	filter[`${list}Negato`] = [...without(filter[`${list}Negato`]), ...add('exclude')];
}
