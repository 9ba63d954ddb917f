import { collectionsList, type CollectionConfig } from '../cards/collections-list.ts';
import type { MandatoryFilters, SearchFilter } from './search-data.ts';

const category = (name: string): MandatoryFilters => ({ categories: [{ name }] });
const publisher = (name: string): MandatoryFilters => ({ editor: [{ name }] });

/**
 * Filters that identify a collection. The first entry of each kind is also the fixed filter of its page.
 * `matchingCollection` uses the first match.
 */
const COLLECTION_FILTERS: [kind: string, MandatoryFilters][] = [
	['mirovale', publisher('Mirovale')],
	['mirovale', category('Webcomic')],
	['tuonoblu', publisher('Tuonoblu')],
	['lanterna', publisher('Casa Lanterna')],
	['girandola', category('Girandola')],
	['girandola', publisher('Girandola Editore')],
	['manga', category('Manga')],
	['italiano', category('Italiano')],
	['comics', category('Comics')],
	['subscription', { availability: 'subscription' }],
	['kessandra', { hiddenGenres: [{ name: 'Kessandra' }] }]
];

export const filtersOfCollection = (kind: string): MandatoryFilters =>
	COLLECTION_FILTERS.find(([name]) => name === kind)?.[1] ?? {};

/** Returns the collection that corresponds to one of the active filters. */
export function matchingCollection(filter: SearchFilter): CollectionConfig | undefined {
	const match = COLLECTION_FILTERS.find(([, wanted]) =>
		Object.entries(wanted).every(([field, value]) => {
			const chosen = filter[field as keyof SearchFilter];
			if (!Array.isArray(chosen) || !Array.isArray(value)) return chosen === value;
			return chosen.length === 1 && nameOf(chosen[0]) === nameOf(value[0]);
		})
	);
	return match && collectionsList.find(({ kind }) => kind === match[0]);
}

const nameOf = (entry: unknown) => (entry as { name: string }).name;
