import { getDiscussions } from '#lib/core/api/community.ts';
import type { Discussion, SerieSummary } from '#lib/core/records.ts';
import { SortedList, type Order } from '../lists/sorted-list.svelte.ts';

const ORDERS = {
	most_comments: {
		sort: { field: 'comments', direction: 'desc' },
		valueOf: ({ comments }) => comments
	},
	most_recent: {
		sort: { field: 'updatedAt', direction: 'desc' },
		valueOf: ({ updatedAt }) => updatedAt
	},
	most_members: {
		sort: { field: 'memberCount', direction: 'desc' },
		valueOf: ({ members }) => members?.length ?? 0
	}
} satisfies Record<string, Order<Discussion>>;

/** Where volumes are talked about: those of all series, or of one. */
export class Discussions extends SortedList<Discussion, keyof typeof ORDERS> {
	serie = $state.raw<SerieSummary>();

	constructor() {
		super({
			orders: ORDERS,
			limit: 10,
			load: (request) =>
				getDiscussions({
					...request,
					filter: {
						official: true,
						seriesDiscussion: false,
						seriesPathName: this.serie?.pathName
					}
				})
		});
	}

	filterBy(serie?: SerieSummary): void {
		this.serie = serie;
		void this.reload();
	}
}
