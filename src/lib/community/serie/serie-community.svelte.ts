import { ofShownSerie, type ShownSerie } from '#lib/comics/serie/shown-serie.svelte.ts';
import { getReview, getThread } from '#lib/core/api/community.ts';
import { changePlace, openPopup } from '#lib/core/history/history.ts';
import { showMissing } from '#lib/core/notice.ts';
import type { Review, SerieTalk } from '#lib/core/records.ts';
import { SerieBoard } from '../boards/serie-board.svelte.ts';
import { ReviewList } from '../reviews/review-list.svelte.ts';
import { Discussions } from '../volumes/discussions.svelte.ts';

/** What people write about one series. */
class SerieCommunity {
	readonly board: SerieBoard;
	readonly reviews: ReviewList;
	readonly discussions: Discussions;
	/** The post of the board that a link leads to, until it has been shown. */
	wantedPost = $state<string>();
	/** The review that a link leads to. */
	wantedReview = $state.raw<Review>();
	readonly #pathName: string;

	constructor({ pathName, record }: ShownSerie) {
		this.#pathName = pathName;
		this.board = new SerieBoard(pathName);
		this.reviews = new ReviewList(pathName, { sortName: 'desc_vote' });
		this.discussions = new Discussions(record);
	}

	/** Shows the very entry that a link leads to. */
	async follow(talk: SerieTalk): Promise<void> {
		const { tab, threadId, subthreadId, reviewId, goToAnswers } = talk;
		if (!threadId && !reviewId) return;
		// Once: whoever comes back from it, or loads the page anew, finds the tab alone.
		await changePlace({ serieTalk: { tab } }, true);
		if (reviewId) await this.#openReview(reviewId);
		else if (tab === 'comments') await this.#openComment(talk);
		else if (subthreadId || goToAnswers) await this.#openAnswers(talk);
		else if (threadId) await this.#showPost(threadId);
	}

	async #openReview(reviewId: string): Promise<void> {
		const answer = await getReview({ reviewId });
		if (answer.error) return showMissing(answer);
		this.wantedReview = answer.data;
		await openPopup('showPopupReviewFull', reviewId);
	}

	#openComment({ threadId: commentId = '', discussionId = '', subthreadId }: SerieTalk) {
		return openPopup('showPopupDiscussion', true, {
			popupCommentToVolumeData: { commentId, discussionId, subthreadId, pathName: this.#pathName }
		});
	}

	async #openAnswers({ threadId = '', discussionId, subthreadId }: SerieTalk) {
		await openPopup('showPopupThreadFromMainBoard', true, {
			popupThreadData: {
				threadId,
				subthreadId,
				discussion: { discussionId },
				pathName: this.#pathName
			}
		});
		// It also stands first on the board below, for whoever has read them.
		const answer = await getThread({ threadId });
		if (!answer.error) this.board.lead(answer.data);
	}

	async #showPost(threadId: string): Promise<void> {
		const answer = await getThread({ threadId });
		if (answer.error) return showMissing(answer);
		this.board.lead(answer.data);
		this.wantedPost = threadId;
	}
}

export const communityOf = ofShownSerie((serie) => new SerieCommunity(serie));
