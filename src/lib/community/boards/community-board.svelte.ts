import { getGeneralComments } from '#lib/core/api/community.ts';
import type { Thread } from '#lib/core/records.ts';
import { subscribeToPosts } from '#lib/comics/talk/posts.ts';
import { BY_REACTIONS, SortedList, type Order } from '../lists/sorted-list.svelte.ts';

const FILTERS = {
	all: { seriesDiscussion: true, general: true },
	general: { seriesDiscussion: false, general: true },
	series: { seriesDiscussion: true, general: false }
};
export type BoardFilter = keyof typeof FILTERS;
export const BOARD_FILTERS = Object.keys(FILTERS) as BoardFilter[];

const ORDERS = {
	most_recent: {
		sort: { field: 'createdAt', direction: 'desc' },
		valueOf: ({ createdAt }) => createdAt
	},
	most_reacted: BY_REACTIONS,
	most_comments: {
		sort: { field: 'subthreadCount', direction: 'desc' },
		valueOf: ({ totalSubthreads }) => totalSubthreads
	}
} satisfies Record<string, Order<Thread>>;

/** Posts of all boards. */
export class CommunityBoard extends SortedList<Thread, keyof typeof ORDERS> {
	filter = $state<BoardFilter>('all');

	constructor() {
		super({
			orders: ORDERS,
			limit: 10,
			load: (request) => getGeneralComments({ ...request, ...FILTERS[this.filter] })
		});
		subscribeToPosts(this, ({ general, seriesPathName }) => {
			const shown = FILTERS[this.filter];
			return general ? shown.general : Boolean(seriesPathName) && shown.seriesDiscussion;
		});
	}

	filterBy(filter: BoardFilter): void {
		this.filter = filter;
		void this.reload();
	}
}
