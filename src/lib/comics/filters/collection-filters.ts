import { collectionsList, type CollectionConfig } from '../cards/collections-list.ts';
import type { MandatoryFilters, SearchFilter } from './search-data.ts';

const category = (name: string): MandatoryFilters => ({ categories: [{ name }] });
const publisher = (name: string): MandatoryFilters => ({ editor: [{ name }] });

/**
 * What belongs to each collection, first what its page is limited to. A search is compared with them
 * in this order.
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

/** What the page of a collection is limited to. */
export const filtersOfCollection = (kind: string): MandatoryFilters =>
	COLLECTION_FILTERS.find(([name]) => name === kind)?.[1] ?? {};

/** The collection that shows what the filter asks for, whatever else it asks for. */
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
