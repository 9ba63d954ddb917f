import { getDiscussions } from '#lib/core/api/community.ts';
import {
	SIMULPUB_VOLUME,
	type DiscussedVolume,
	type Discussion,
	type SerieSummary
} from '#lib/core/records.ts';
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

/** Returns undefined for simultaneously published chapters, which don't belong to a volume yet. */
export const numberOf = (volume?: DiscussedVolume) =>
	volume?.number === SIMULPUB_VOLUME ? undefined : volume?.number;

/**
 * The record of a deleted series is missing, but the discussion's title starts with its path name:
 * "luna-storta#Volume 3".
 */
export function serieTitleOf({ series, title = '' }: Partial<Discussion>): string {
	const [path = ''] = title.split('#');
	return series?.title.it || path.charAt(0).toUpperCase() + path.slice(1).replace(/[-_]/g, ' ');
}

export const groupOf = (discussion: Partial<Discussion>) =>
	discussion.group?.title || `${serieTitleOf(discussion)} "Group"`;

/** Discussions about volumes, of all series or a single one. */
export class Discussions extends SortedList<Discussion, keyof typeof ORDERS> {
	serie = $state.raw<SerieSummary>();

	constructor(serie?: SerieSummary, sortName: keyof typeof ORDERS = 'most_comments') {
		super({
			orders: ORDERS,
			limit: 10,
			load: (request) =>
				getDiscussions({
					...request,
					filter: {
						// The list of a single series includes unofficial discussions, which its cards mark.
						official: serie ? undefined : true,
						seriesDiscussion: false,
						seriesPathName: this.serie?.pathName
					}
				})
		});
		this.serie = serie;
		this.sortName = sortName;
	}

	filterBy(serie?: SerieSummary): void {
		this.serie = serie;
		void this.reload();
	}
}
