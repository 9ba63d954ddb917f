import type { ApiResult } from '#lib/core/api/request.ts';
import { PagedList } from '#lib/core/lists/paged-list.svelte.ts';
import type { ListRequest, Page, Sort } from '#lib/core/records.ts';

interface Named {
	_id: string;
	name: string;
}

/** What the service holds of a kind, by name; its reader looks for a part of the name. */
export class AlphabeticalList<Entry extends Named> {
	text = $state('');
	direction = $state<Sort['direction']>('asc');
	readonly list: PagedList<Entry>;

	/** `within` limits it to what has these values. */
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

	/** The user has asked for others, or for another order. */
	reload = () => void this.list.reload();
}
