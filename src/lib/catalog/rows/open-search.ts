import { goto } from '$app/navigation';
import { buildCarouselQuery, type RowSearch } from '#lib/comics/filters/search-address.ts';
import { routes } from '#lib/core/routes.ts';
import type { RowProps } from './row-props.ts';

/** Shows all that a search finds: at home on a page of its own, on a collection's page in place. */
export function openSearch(
	search: RowSearch,
	{ name, onApplyRowFilters }: Pick<RowProps, 'name' | 'onApplyRowFilters'>
): void {
	if (name === 'home') void goto(buildCarouselQuery(routes.advancedSearch(), search));
	else onApplyRowFilters?.(search);
}
