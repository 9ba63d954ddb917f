/**
 * Definitions of all search filters. The search form, the index criteria, service requests, URL
 * parameters and filter chips are derived from them. To add a filter, add a line here, a section in the
 * filter sheet and its texts.
 */
import type { IndexedSerie } from './rows.ts';

/**
 * Defines a filter by names. `criterion` matches series with at least one of them; its "mustNotHave"
 * counterpart excludes them. `service` is the field's name in the saved search of a catalogue row.
 */
const names = <
	Criterion extends `selected${string}` | `mustHave${string}`,
	Field extends keyof IndexedSerie
>(
	criterion: Criterion,
	field: Field,
	address: string,
	service: string,
	/**
	 * Whether the filter sheet can include values, include and exclude them, or doesn't show the filter at
	 * all. The service doesn't support "hidden" filters.
	 */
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
 * Formats by their name in URLs and service requests. Only one can be selected; if a URL contains
 * several, the last one in this object is used.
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

/** Numeric ranges. Prices are in euros. */
export const LIMIT_FILTERS = {
	fromYear: atLeast(({ startYear }) => startYear),
	toYear: atMost(({ startYear }) => startYear),
	minPrice: atLeast(({ minPrice }) => minPrice ?? 0),
	maxPrice: atMost(({ maxPrice }) => maxPrice ?? 0)
};
