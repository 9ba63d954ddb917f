import { ofShownSerie, type ShownSerie } from '#lib/comics/serie/shown-serie.svelte.ts';
import { getReview, getThread } from '#lib/core/api/community.ts';
import { updatePagePlace, openPopup } from '#lib/core/history/history.ts';
import { showMissing } from '#lib/core/notice.ts';
import type { Review, SerieTalk } from '#lib/core/records.ts';
import { SerieBoard } from '../boards/serie-board.svelte.ts';
import { ReviewList } from '../reviews/review-list.svelte.ts';
import { Discussions } from '../volumes/discussions.svelte.ts';

/** Board posts, reviews and comments of a series. */
class SerieCommunity {
	readonly board: SerieBoard;
	readonly reviews: ReviewList;
	readonly discussions: Discussions;
	/** ID of the board post to scroll to. Reset afterwards. */
	targetPost = $state<string>();
	/** Review to open after following a link. */
	targetReview = $state.raw<Review>();
	readonly #serie: ShownSerie;

	constructor(serie: ShownSerie) {
		const { pathName, record } = serie;
		this.#serie = serie;
		this.board = new SerieBoard(pathName);
		this.reviews = new ReviewList(pathName, { sortName: 'desc_vote' });
		this.discussions = new Discussions(record);
	}

	/** Opens the post, review or comment of a link. */
	async follow(talk: SerieTalk): Promise<void> {
		const { tab, threadId, subthreadId, reviewId, goToAnswers } = talk;
		if (!threadId && !reviewId) return;
		// Removes the target from the page state, so that it isn't opened again after Back or a reload.
		await updatePagePlace({ serieTalk: { tab } }, true);
		if (reviewId) await this.#openReview(reviewId);
		else if (tab === 'comments') await this.#openComment(talk);
		else if (subthreadId || goToAnswers) await this.#openReplies(talk);
		else if (threadId) await this.#showPost(threadId);
	}

	async #openReview(reviewId: string): Promise<void> {
		const response = await getReview({ reviewId });
		if (response.error) return showMissing(response);
		this.targetReview = { ...response.data, series: this.#serie.record };
		await openPopup('showPopupReviewFull', reviewId);
	}

	#openComment({ threadId: commentId = '', discussionId = '', subthreadId }: SerieTalk) {
		return openPopup('showPopupDiscussion', true, {
			popupCommentToVolumeData: {
				commentId,
				discussionId,
				subthreadId,
				pathName: this.#serie.pathName
			}
		});
	}

	async #openReplies({ threadId = '', discussionId, subthreadId }: SerieTalk) {
		await openPopup('showPopupThreadFromMainBoard', true, {
			popupThreadData: {
				threadId,
				subthreadId,
				discussion: { discussionId },
				pathName: this.#serie.pathName
			}
		});
		// Moves the post to the top of the board behind the popup.
		const response = await getThread({ threadId });
		if (!response.error) this.board.pin(response.data);
	}

	async #showPost(threadId: string): Promise<void> {
		const response = await getThread({ threadId });
		if (response.error) return showMissing(response);
		this.board.pin(response.data);
		this.targetPost = threadId;
	}
}

export const communityOf = ofShownSerie((serie) => new SerieCommunity(serie));
