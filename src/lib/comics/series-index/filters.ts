/**
 * What series are narrowed by, a line each. What a search holds, what the index and the service are
 * asked for, what an address can tell, the chips and their number follow from it: a new filter by
 * names, or a new switch, is a line here, its section of the filter sheet and its texts.
 */
import type { IndexedSerie } from './rows.ts';

/**
 * Names that series have. The criterion asks for one of them at least, and with "mustNotHave" for
 * none of them; `service` is also their name in the saved search of a row.
 */
const names = <
	Criterion extends `selected${string}` | `mustHave${string}`,
	Field extends keyof IndexedSerie
>(
	criterion: Criterion,
	field: Field,
	address: string,
	service: string,
	/** What the filter sheet does with them. The service doesn't know hidden ones either. */
	offered: 'include' | 'both' | 'hidden'
) => ({ criterion, field, address, service, offered });

export const NAME_FILTERS = {
	editor: names('selectedEditors', 'editors', 'editor', 'editors', 'include'),
	author: names('selectedAuthors', 'authors', 'author', 'authors', 'include'),
	categories: names('selectedCategories', 'category', 'category', 'categories', 'include'),
	genres: names('mustHaveGenres', 'genres', 'genre', 'genres', 'both'),
	subgenres: names('mustHaveSubgenres', 'subgenres', 'subgenre', 'subgenres', 'both'),
	hiddenGenres: names('mustHaveHiddenGenres', 'hiddengenres', 'hiddenGenre', 'tags', 'hidden')
};

/**
 * Formats, of which one can be asked for: fields of a series, and words of addresses and of the
 * service. Of several in an address the last one here counts.
 */
export const FORMAT_FILTERS = {
	paper: 'mustBePaper',
	digital: 'mustBeDigital',
	subscription: 'mustHaveSubscription'
} as const;

type ValueOf<T> = (serie: IndexedSerie) => T;

const oneSwitch = (isOn: ValueOf<boolean>, service: string, chip: string) => ({
	isOn,
	service,
	chip
});

export const SWITCH_FILTERS = {
	onlyPromo: oneSwitch(({ promoVolumes }) => promoVolumes?.length !== 0, 'promo', 'Promo')
};

const atLeast = (valueOf: ValueOf<number>) => ({
	valueOf,
	fits: (value: number, limit: number) => value >= limit
});
const atMost = (valueOf: ValueOf<number>) => ({
	valueOf,
	fits: (value: number, limit: number) => value <= limit
});

/** Prices are in euro. */
export const LIMIT_FILTERS = {
	fromYear: atLeast(({ startYear }) => startYear),
	toYear: atMost(({ startYear }) => startYear),
	minPrice: atLeast(({ minPrice }) => minPrice ?? 0),
	maxPrice: atMost(({ maxPrice }) => maxPrice ?? 0)
};
