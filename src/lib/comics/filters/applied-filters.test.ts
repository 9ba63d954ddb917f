/*
 * Checks that the chips of a search filter match its active values, and that removing chips one by
 * one empties the filter again.
 */
import { expect, test } from 'vitest';
import { countAppliedFilters, getAppliedFilters, removeFilter } from './applied-filters.ts';
import { newSearchData, type SearchFilter } from './search-data.ts';

const names = (...list: string[]) => list.map((name) => ({ name }));

const filled = (): SearchFilter => ({
	...newSearchData().filter,
	editor: names('Tuonoblu', 'Hoshimori'),
	editorNegato: names('Girandola'),
	genres: names('Horror'),
	genresNegato: names('Horror'),
	status: ['ended'],
	availability: 'paper',
	title: 'mare',
	price: true,
	minPrice: '150',
	maxPrice: '400',
	onlyPromo: true,
	years: { startDate: 2010, endDate: 2012 }
});

test('each filter has a chip that removes only this filter', () => {
	const filter = filled();
	const chips = getAppliedFilters(filter);
	expect(chips.map(({ operation = '', title }) => `${operation} ${title}`)).toEqual([
		'add Tuonoblu',
		'add Hoshimori',
		'remove Girandola',
		'add Horror',
		'remove Horror',
		expect.stringMatching(/^add /),
		expect.stringMatching(/\(150-400\)$/),
		' Promo',
		expect.stringMatching(/2010$/),
		expect.stringMatching(/2012$/)
	]);
	// Nine of the ten chips count, because one belongs to a list that users can't set themselves.
	expect(countAppliedFilters(chips)).toBe(9);

	// "Horror" is both included and excluded, so a removal that looked only at the name would drop
	// two chips at once and fail here.
	for (const [n, chip] of chips.entries()) {
		removeFilter(filter, chip);
		expect(getAppliedFilters(filter)).toEqual(chips.slice(n + 1));
	}
	// Format and search text have no chips, so they outlast all removals.
	expect(filter).toEqual({ ...newSearchData().filter, availability: 'paper', title: 'mare' });
});

test('fixed filters have no chip', () => {
	// `years` covers two chips, while `editor` leaves `editorNegato` alone.
	const types = getAppliedFilters(filled(), ['editor', 'years']).map(({ type }) => type);
	expect(types).toEqual(['editorNegato', 'genres', 'genresNegato', 'status', 'price', 'onlyPromo']);
});
