import type { Review } from '#lib/core/records.ts';
import { ownSerie } from '../serie/own-records.ts';
import { withReactions } from '../talk/reactions/reactions.ts';

/** A review as it is now, whenever its list was loaded: the user may have changed their own, or its vote. */
export function shownReview(review: Review): Review {
	const own = ownSerie({ pathName: review.series.pathName }).review;
	const { title, text, vote = 0 } = own?._id === review._id ? own : review;
	return withReactions({ ...review, title, text, vote });
}
