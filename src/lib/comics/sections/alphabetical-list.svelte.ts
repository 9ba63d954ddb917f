import type { ApiResult } from '#lib/core/api/request.ts';
import { PagedList } from '#lib/core/lists/paged-list.svelte.ts';
import type { ListRequest, Page, Sort } from '#lib/core/records.ts';

interface Named {
	_id: string;
	name: string;
}

/** Alphabetical list of authors, publishers or characters with a search by name. */
export class AlphabeticalList<Entry extends Named> {
	text = $state('');
	direction = $state<Sort['direction']>('asc');
	readonly list: PagedList<Entry>;

	/** `within` returns additional filters for all requests. */
	constructor(
		search: (request: ListRequest) => Promise<ApiResult<Page<Entry>>>,
		within: () => Record<string, unknown> = () => ({})
	) {
		this.list = new PagedList({
			limit: 24,
			sortValueOf: ({ name }) => name,
			load: (cursor) =>
				search({
					...cursor,
					sort: { field: 'name', direction: this.direction },
					filter: { ...within(), ...(this.text && { name: this.text }) }
				})
		});
	}

	/** Call it after changing the search text or the sort order. */
	reload = () => void this.list.reload();
}
