/*
 * Turns the active values of a search filter into removable chips, and takes a chip's value out of
 * the filter again. The chip's `type` links both directions: it tells the removal which part of
 * the filter to change, so a new kind of chip needs a case in both. Counting works on the finished
 * chips instead of the filter, so fields that were excluded earlier aren't counted either.
 */
import { get } from 'svelte/store';
import { t } from '#lib/core/i18n/i18n.ts';
import type { SerieStatus } from '#lib/core/records.ts';
import { NAME_FILTERS, SWITCH_FILTERS } from '../series-index/filters.ts';
import {
	ENTRY_LISTS,
	hasMaxPrice,
	NO_LIMITS,
	SWITCHES,
	type EntryList,
	type FilterSwitch,
	type SearchFilter
} from './search-data.ts';

export interface AppliedFilterChip {
	title: string;
	/** Whether series must or must not have the value. */
	operation?: 'add' | 'remove';
	type: EntryList | FilterSwitch | 'status' | 'price' | 'startDate' | 'endDate';
	/** Status value, for chips of the type "status". */
	additionalData?: { key: SerieStatus };
}

const SUMMARY = 'ctx.catalog.advanced_search.tabs.summary';

/** Returns a chip for each active filter, except those of `excluded` fields. */
export function getAppliedFilters(
	filter: SearchFilter,
	excluded: readonly string[] = []
): AppliedFilterChip[] {
	// Reads the translations once, so the titles are in the language at the time of the call.
	const text = get(t);
	const chips: AppliedFilterChip[] = [];
	for (const type of ENTRY_LISTS) {
		for (const { name } of filter[type]) chips.push({ title: name, operation: 'add', type });
		// `as const` keeps the literal type, without which the name couldn't index the filter.
		const twin = `${type}Negato` as const;
		for (const { name } of filter[twin]) {
			chips.push({ title: name, operation: 'remove', type: twin });
		}
	}
	for (const key of filter.status) {
		const title = text(`ctx.catalog.statuses.${key}`);
		chips.push({ title, operation: 'add', type: 'status', additionalData: { key } });
	}
	const { price, minPrice, maxPrice, years } = filter;
	if (price) {
		// Limits of 150 and 400 give "150-400". A maximum of 9999 means no limit and gives "150+",
		// and an empty minimum is displayed as 0.
		const limits = hasMaxPrice(filter) ? `${minPrice || 0}-${maxPrice}` : `${minPrice || 0}+`;
		chips.push({ title: `${text('common.price')} (${limits})`, type: 'price' });
	}
	for (const type of SWITCHES) {
		if (filter[type]) chips.push({ title: SWITCH_FILTERS[type].chip, type });
	}
	if (years.startDate) {
		chips.push({ title: `${text(`${SUMMARY}.year_from`)} ${years.startDate}`, type: 'startDate' });
	}
	if (years.endDate) {
		chips.push({ title: `${text(`${SUMMARY}.year_to`)} ${years.endDate}`, type: 'endDate' });
	}
	// Exclusion works on field names, so both year chips are mapped to `years` first. The other
	// types already are names of fields.
	return chips.filter(({ type }) => !excluded.includes(fieldOf(type)));
}

const isYear = (type: AppliedFilterChip['type']) => type === 'startDate' || type === 'endDate';
const fieldOf = (type: AppliedFilterChip['type']) => (isYear(type) ? 'years' : type);

/**
 * Filters that users can't set themselves, only URLs and catalogue rows. The number on the filter button
 * ignores them.
 */
const UNCOUNTED = ENTRY_LISTS.flatMap((list) => {
	// With "both", neither list is ignored; with "hidden", both are. Any other value ignores only
	// the excluding list.
	const { offered } = NAME_FILTERS[list];
	const excluded = offered === 'both' ? [] : [`${list}Negato`];
	return offered === 'hidden' ? [list, ...excluded] : excluded;
});

/** Number displayed on the filter button. */
export const countAppliedFilters = (chips: readonly AppliedFilterChip[]): number =>
	chips.filter(({ type }) => !UNCOUNTED.includes(type)).length;

const isSwitch = (type: AppliedFilterChip['type']): type is FilterSwitch =>
	SWITCHES.includes(type as FilterSwitch);

/**
 * Changes the filter in place. A status is found by its key, because its title is translated.
 * Removing the price also resets both limits, since they must match everything while the filter is
 * off. The last branch relies on the earlier ones having handled each type that isn't a list of
 * entries.
 */
export function removeFilter(filter: SearchFilter, chip: AppliedFilterChip): void {
	const { type, title, additionalData } = chip;
	if (type === 'status') {
		filter.status = filter.status.filter((status) => status !== additionalData?.key);
	} else if (type === 'price') Object.assign(filter, NO_LIMITS);
	else if (isSwitch(type)) filter[type] = false;
	else if (type === 'startDate' || type === 'endDate') filter.years[type] = undefined;
	else filter[type] = filter[type].filter(({ name }) => name !== title);
}
