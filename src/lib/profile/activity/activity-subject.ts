/*
 * Loads the record behind an activity and wraps it in an object whose single field is named after
 * its kind, so one result type serves all kinds. `loadSubject` picks the loader by kind and passes
 * it the activity's content.
 */
import { convert } from '#lib/core/api/responses.ts';
import { getReview, getSerieComment } from '#lib/core/api/community.ts';
import type { ApiResult } from '#lib/core/api/request.ts';
import { getTransaction } from '#lib/core/api/shop.ts';
import type {
	ActivityContent,
	PublicProfile,
	Review,
	SerieComment,
	Transaction
} from '#lib/core/records.ts';
import { requestProfile } from '../profiles.ts';

/** Record that an activity refers to. Exactly one field is set. */
export interface ActivitySubject {
	review?: Review;
	comment?: SerieComment;
	friend?: PublicProfile;
	transaction?: Transaction;
	gift?: ActivityContent;
}

/**
 * The loaders assert that the ids, names and series they use are present. `targetOf` returns one
 * of these kinds only if that is so.
 */
const LOADERS = {
	review: ({ series, entityId }) =>
		convert(getReview({ reviewId: entityId!._id! }), (review) => ({
			review: { ...review, series: series![0]! }
		})),
	comment: ({ series, entityId }) =>
		convert(getSerieComment({ commentToSeriesId: entityId!._id! }), (comment) => ({
			comment: { ...comment, series: series![0]! }
		})),
	friend: ({ entityId }) => convert(requestProfile(entityId!.username!), (friend) => ({ friend })),
	transaction: ({ transaction }) =>
		convert(getTransaction(transaction!._id), (transaction) => ({ transaction })),
	// A gift is displayed from the activity's own content, so no request is made; the result
	// merely has the form of a successful answer.
	gift: (gift) => Promise.resolve({ data: { gift }, error: false, statusCode: 200 })
} satisfies Record<string, (content: ActivityContent) => Promise<ApiResult<ActivitySubject>>>;

export const loadSubject = (kind: keyof typeof LOADERS, content: ActivityContent) =>
	LOADERS[kind](content) as Promise<ApiResult<ActivitySubject>>;
