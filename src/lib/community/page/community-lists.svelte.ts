import { CommunityBoard } from '../boards/community-board.svelte.ts';
import { ReviewList } from '../reviews/review-list.svelte.ts';
import { Discussions } from '../volumes/discussions.svelte.ts';

export const COMMUNITY_TABS = { boards: 'board', discussions: 'discussions', reviews: 'reviews' };
export type CommunityTab = keyof typeof COMMUNITY_TABS;

const create = () => ({
	boards: new CommunityBoard(),
	discussions: new Discussions(),
	reviews: new ReviewList()
});

/** Lists of the page's tabs. Each is loaded when its tab is opened. */
export class CommunityLists {
	current = $state.raw(create());

	/** Resets the search and filters of the tab that is left. */
	reset(tab: CommunityTab): void {
		this.current = { ...this.current, [tab]: create()[tab] };
	}
}
