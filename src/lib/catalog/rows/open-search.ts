import { goto } from '$app/navigation';
import { buildCarouselQuery, type RowSearch } from '#lib/comics/filters/search-address.ts';
import { routes } from '#lib/core/routes.ts';
import type { RowProps } from './row-props.ts';

/**
 * Displays all results of a row's search: for rows of the home page on the search page, otherwise in
 * place of the collection's rows.
 */
export function openSearch(
	search: RowSearch,
	{ name, onApplyRowFilters }: Pick<RowProps, 'name' | 'onApplyRowFilters'>
): void {
	if (name === 'home') void goto(buildCarouselQuery(routes.advancedSearch(), search));
	else onApplyRowFilters?.(search);
}
