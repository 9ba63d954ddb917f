import type { SerieTalk } from '#lib/core/records.ts';

const TABS = ['board', 'reviews', 'comments'] as const;

/**
 * Returns the part of the community section to which a URL links, or undefined if it only links to the
 * series.
 */
export function communityTarget(query: Pick<URLSearchParams, 'get'>): SerieTalk | undefined {
	const get = (name: string) => query.get(name) || undefined;
	const threadId = get('threadId');
	const communityTab = get('communityTab');
	if (communityTab) {
		return {
			tab: TABS.find((tab) => tab === communityTab) ?? 'board',
			threadId,
			goToAnswers: get('goToAnswers') === 'true'
		};
	}
	const entityType = get('entityType');
	if (threadId) {
		const discussionKind = get('discussionKind');
		return {
			tab: discussionKind === 'series' ? 'board' : 'comments',
			threadId,
			subthreadId: get('subthreadId'),
			discussionId: get('discussionId'),
			discussionKind,
			entityType
		};
	}
	const reviewId = get('reviewId');
	return reviewId ? { tab: 'reviews', reviewId, entityType } : undefined;
}
