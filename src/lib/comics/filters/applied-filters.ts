import { get } from 'svelte/store';
import { t } from '#lib/core/i18n/i18n.ts';
import type { SerieStatus } from '#lib/core/records.ts';
import { ENTRY_LISTS, NO_LIMITS, type EntryList, type SearchFilter } from './search-data.ts';

export interface AppliedFilterChip {
	title: string;
	/** Whether series must have it, or must not. */
	operation?: 'add' | 'remove';
	type: EntryList | 'status' | 'price' | 'onlyPromo' | 'startDate' | 'endDate';
	/** The status that a chip of that type stands for. */
	additionalData?: { key: SerieStatus };
}

const SUMMARY = 'ctx.catalog.advanced_search.tabs.summary';

/** The filters that can be taken off one by one, without those of the `excluded` fields. */
export function getAppliedFilters(
	filter: SearchFilter,
	excluded: readonly string[] = []
): AppliedFilterChip[] {
	const text = get(t);
	const chips: AppliedFilterChip[] = [];
	for (const type of ENTRY_LISTS) {
		for (const { name } of filter[type]) chips.push({ title: name, operation: 'add', type });
		const twin = `${type}Negato` as const;
		for (const { name } of filter[twin]) {
			chips.push({ title: name, operation: 'remove', type: twin });
		}
	}
	for (const key of filter.status) {
		const title = text(`ctx.catalog.statuses.${key}`);
		chips.push({ title, operation: 'add', type: 'status', additionalData: { key } });
	}
	const { price, minPrice, maxPrice, onlyPromo, years } = filter;
	if (price) {
		chips.push({ title: `${text('common.price')} (${minPrice}-${maxPrice})`, type: 'price' });
	}
	if (onlyPromo) chips.push({ title: 'Promo', type: 'onlyPromo' });
	if (years.startDate) {
		chips.push({ title: `${text(`${SUMMARY}.year_from`)} ${years.startDate}`, type: 'startDate' });
	}
	if (years.endDate) {
		chips.push({ title: `${text(`${SUMMARY}.year_to`)} ${years.endDate}`, type: 'endDate' });
	}
	return chips.filter(({ type }) => !excluded.includes(fieldOf(type)));
}

const isYear = (type: AppliedFilterChip['type']) => type === 'startDate' || type === 'endDate';
const fieldOf = (type: AppliedFilterChip['type']) => (isYear(type) ? 'years' : type);

/** These come with a page or its address, not from the user's choices. */
const UNCOUNTED: readonly string[] = [
	'editorNegato',
	'authorNegato',
	'categoriesNegato',
	'hiddenGenres',
	'hiddenGenresNegato'
];

/** The number on the filter button. */
export const countAppliedFilters = (chips: readonly AppliedFilterChip[]): number =>
	chips.filter(({ type }) => !UNCOUNTED.includes(type)).length;

/** Takes off what a chip stands for. */
export function removeFilter(filter: SearchFilter, chip: AppliedFilterChip): void {
	const { type, title, additionalData } = chip;
	if (type === 'status') {
		filter.status = filter.status.filter((status) => status !== additionalData?.key);
	} else if (type === 'price') Object.assign(filter, NO_LIMITS);
	else if (type === 'onlyPromo') filter.onlyPromo = false;
	else if (type === 'startDate' || type === 'endDate') filter.years[type] = undefined;
	else filter[type] = filter[type].filter(({ name }) => name !== title);
}
