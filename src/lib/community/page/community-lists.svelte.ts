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

/** What the tabs of one visit show. Each is loaded once its tab is chosen. */
export class CommunityLists {
	current = $state.raw(create());

	/** A tab that was left begins anew when it is chosen again. */
	forget(tab: CommunityTab): void {
		this.current = { ...this.current, [tab]: create()[tab] };
	}
}
