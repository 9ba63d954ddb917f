/*
 * Reads and sends what users write: discussions, threads with their replies, comments and reviews,
 * along with reactions, reports and notifications. Threads and comments share the service's
 * `/comments` addresses, so the converter chosen here decides whether an answer becomes a Thread
 * or a Comment, and the cache has to match: `posts` or `comments`. Functions that create or edit
 * convert the returned record but don't pass it to a cache.
 */
import { comments, discussions, cacheResponse, posts, reviews } from '../saving/cached-records.ts';
import type {
	Comment,
	Cursor,
	Discussion,
	ListRequest,
	Page,
	Reaction,
	Review,
	Sort,
	Thread,
	ThreadContent,
	ThreadTag
} from '../records.ts';
import {
	asList,
	asPage,
	asRecord,
	convert,
	convertPage,
	uniqueEntries,
	ignoreNotFound,
	noneIfRefused,
	postList,
	PUBLIC,
	SOCIAL
} from './responses.ts';
import {
	apiDelete,
	apiGet,
	apiPost,
	apiUpdate,
	apiUpdateAlt,
	path,
	type ApiResult
} from './request.ts';
import {
	toContribution,
	toNotification,
	toOpinion,
	type RawContribution,
	type RawNotification
} from './shapes.ts';

/**
 * The record that is written about or reacted to. Posts and comments send it in the body, while
 * reactions put it in the address.
 */
interface ById {
	entityId: string;
}

/** Adds the number of replies, which the service omits if there are none. */
const toThread = ({ totalSubthreads = 0, ...raw }: RawContribution) =>
	toContribution<Thread>({ totalSubthreads, ...raw });
/**
 * Takes the pending request itself, so callers don't await it. The count is added before caching:
 * a post without `totalSubthreads` is cached with 0.
 */
const toThreads = (page: Promise<ApiResult<Page<RawContribution>>>) =>
	cacheResponse(posts, convertPage(page, toThread));

export const getDiscussions = (request: ListRequest) =>
	cacheResponse(discussions, postList<Discussion>('/discussions/all', request, PUBLIC));

/**
 * Uses the same cache as getDiscussions, so a discussion from the list and one loaded singly end
 * up together.
 */
export const getDiscussion = ({ discussionId }: { discussionId: string }) =>
	cacheResponse(discussions, asRecord(apiGet<Discussion>(path`/discussions/${discussionId}`)));

/** Discussion board of a series. */
export const getSerieDiscussion = (pathName: string) =>
	asRecord(apiGet<Discussion>(path`/series/${pathName}/discussion`, { params: PUBLIC }));

/** Posts of the general board, of all series' boards, or of both. */
export const getGeneralComments = (
	request: Cursor & { sort?: Sort; seriesDiscussion?: boolean; general?: boolean }
) => toThreads(postList<RawContribution>('/comments/general', request, { ...SOCIAL, ...PUBLIC }));

/** Posts of one board, or comments on one volume. */
export const getDiscussionThreads = (
	request: Cursor & { entityId: string; sort?: Sort; tagIds?: string[] }
) => toThreads(postList<RawContribution>('/comments/all', request, SOCIAL));

/**
 * Converts with toThread like the lists, so a thread has the same fields wherever it was loaded.
 */
export const getThread = ({ threadId }: { threadId: string }) =>
	cacheResponse(
		posts,
		convert(apiGet<RawContribution>(path`/comments/${threadId}`, { params: SOCIAL }), toThread)
	);

/**
 * `entityId` stays in the body and tells the service where the thread belongs.
 */
export const createThread = (body: ThreadContent & ById) =>
	convert(apiPost<RawContribution>('/comments', { params: SOCIAL, body }), toThread);

/**
 * To the service a thread is a comment, hence `commentId`. It is taken out of the body and only
 * used in the address, while `entityId` is still sent.
 */
export const editThread = ({ commentId, ...body }: ThreadContent & ById & { commentId: string }) =>
	convert(
		apiUpdate<RawContribution>(path`/comments/${commentId}`, { params: SOCIAL, body }),
		toThread
	);

export const deleteThread = ({ commentId }: { commentId: string }) =>
	ignoreNotFound(apiDelete(path`/comments/${commentId}`, { params: SOCIAL }));

/** With `subthreadId`, the page only contains that reply, or is empty if it was deleted. */
export const getSubthreads = (request: ListRequest<{ threadId: string; subthreadId?: string }>) =>
	toThreads(postList<RawContribution>('/subthreads/all', request, SOCIAL));

/**
 * Replies have their own address, but become Threads as well, so the same code can handle both.
 */
export const createSubthread = (
	body: ThreadContent & { discussionId: string; threadId: string; respondsTo?: string }
) => convert(apiPost<RawContribution>('/subthreads', { params: SOCIAL, body }), toThread);

/**
 * Only `subthreadId` moves to the address. `discussionId` remains in the body.
 */
export const editSubthread = ({
	subthreadId,
	...body
}: ThreadContent & { discussionId: string; subthreadId: string }) =>
	convert(
		apiUpdate<RawContribution>(path`/subthreads/${subthreadId}`, { params: SOCIAL, body }),
		toThread
	);

export const deleteSubthread = ({ subthreadId }: { subthreadId: string }) =>
	ignoreNotFound(apiDelete(path`/subthreads/${subthreadId}`, { params: SOCIAL }));

/** Tags that can be added to posts. Empty if the request fails. */
export async function getThreadTags(): Promise<ThreadTag[]> {
	// The type includes undefined because a response without a body, such as status 204, has no
	// data and yet isn't an error.
	const answer = await apiGet<ThreadTag[] | undefined>('/comments/tags', { params: SOCIAL });
	// Returns a plain list and not an ApiResult, so callers can't distinguish a failure from a
	// service without tags. An empty name makes the key empty, as with `named` in catalogue.ts,
	// which removes the tag.
	return answer.error ? [] : uniqueEntries(answer.data, ({ _id, name }) => name && _id);
}

/** Comments on a series and in its older discussions, or replies to a comment (`parent`). */
export const getComments = (
	request: Cursor & { sort?: Sort } & (
			{ entityId: string; parent?: never } | { parent: string; entityId?: never }
		)
) =>
	cacheResponse(
		comments,
		convertPage(
			postList<RawContribution>('/comments/all', request, SOCIAL),
			toContribution<Comment>
		)
	);

/**
 * The user may have no comment. The converter then passes undefined on, whereas getMyReview
 * returns an empty record, so callers must check the two differently.
 */
export const getMyComment = ({ seriesId }: { seriesId: string }) =>
	convert(
		noneIfRefused(apiGet<RawContribution>('/comments/my', { params: { ...SOCIAL, seriesId } })),
		(comment) => comment && toContribution<Comment>(comment)
	);

/**
 * With `parent` this is a reply to that comment. The address is the one that createThread uses,
 * and only the converter differs.
 */
export const createComment = (body: { text: string; emoji?: Reaction; parent?: string } & ById) =>
	convert(apiPost<RawContribution>('/comments', { params: SOCIAL, body }), toContribution<Comment>);

export const editComment = ({
	commentId,
	...body
}: { commentId: string; text: string; emoji?: Reaction } & ById) =>
	convert(
		apiUpdate<RawContribution>(path`/comments/${commentId}`, { params: SOCIAL, body }),
		toContribution<Comment>
	);

/**
 * Has its own address and sends no SOCIAL flags, but the result goes into the same cache as other
 * comments.
 */
export const getSerieComment = ({ commentToSeriesId }: { commentToSeriesId: string }) =>
	cacheResponse(
		comments,
		convert(
			apiGet<RawContribution>(path`/commentToSeries/${commentToSeriesId}`),
			toContribution<Comment>
		)
	);

/**
 * Reviews in lists are converted with toOpinion and single ones with toReview, which drops the
 * series. Both kinds go into the `reviews` cache, so code that handles cached reviews can't rely
 * on a series.
 */
export const getReviews = (
	request: Cursor & { sort?: Sort; username?: string; entityId?: string }
) =>
	cacheResponse(
		reviews,
		convertPage(postList<RawContribution>('/reviews/all', request, SOCIAL), toOpinion<Review>)
	);

/** Converts a single review, whose series the service may omit, unlike in lists. */
const toReview = ({ series: _, ...raw }: RawContribution): Omit<Review, 'series'> =>
	toContribution<Review>(raw);

/**
 * The result has no `series`, even if the service sent one.
 */
export const getReview = ({ reviewId }: { reviewId: string }) =>
	cacheResponse(reviews, convert(apiGet<RawContribution>(path`/reviews/${reviewId}`), toReview));

/** The signed-in user's review of a series, or an empty record. */
export const getMyReview = ({ pathName }: { pathName: string }) =>
	cacheResponse(
		reviews,
		convert(
			noneIfRefused(apiGet<RawContribution>('/reviews', { params: { ...SOCIAL, pathName } })),
			(review): Partial<Review> => (review ? toReview(review) : {})
		)
	);

/** Creates or updates the user's review of a series. */
export const createReview = ({
	isPrivate,
	...body
}: {
	pathName: string;
	vote: number;
	title?: string;
	text?: string;
	/**
	 * Sent to the service under the name `private`.
	 */
	isPrivate?: boolean;
}) =>
	convert(
		apiPost<RawContribution>('/reviews', { params: SOCIAL, body: { ...body, private: isPrivate } }),
		toReview
	);

export const deleteReview = ({ reviewId }: { reviewId: string }) =>
	ignoreNotFound(apiDelete(path`/reviews/${reviewId}`, { params: SOCIAL }));

/**
 * The first call fixes the kind, the second sends the request: `setReaction('reviews')({ entityId:
 * '7', value })` goes to `/reactions/reviews/7`. The constants below call this while the module
 * loads, so it has to be declared above them.
 */
const setReaction =
	(kind: 'comments' | 'subthreads' | 'reviews') =>
	({ entityId, value }: ById & { value: Reaction }) =>
		apiUpdateAlt(path`/reactions/${kind}/${entityId}`, { params: SOCIAL, body: { value } });

/**
 * Uses the same addresses as setReaction, but DELETE needs no value.
 */
const removeReaction =
	(kind: 'comments' | 'subthreads' | 'reviews') =>
	({ entityId }: ById) =>
		apiDelete(path`/reactions/${kind}/${entityId}`, { params: SOCIAL });

/**
 * Threads are of the kind `comments`, as in createThread. Only replies have a kind of their own.
 */
export const setThreadReaction = setReaction('comments');
export const removeThreadReaction = removeReaction('comments');
export const setSubthreadReaction = setReaction('subthreads');
export const removeSubthreadReaction = removeReaction('subthreads');
export const setReviewReaction = setReaction('reviews');
export const removeReviewReaction = removeReaction('reviews');

export const reportContent = ({
	type,
	itemId,
	message
}: {
	/**
	 * The first part of the address: a report on review 7 goes to `/reviews/7/report`. A new kind
	 * must therefore be spelled like its address.
	 */
	type: 'comments' | 'subthreads' | 'reviews';
	itemId: string;
	message: string;
}) => apiPost(path`/${type}/${itemId}/report`, { params: SOCIAL, body: { message } });

/** Further notifications for infinite scrolling. The notifications worker loads the first page. */
export const getNotifications = ({
	lastItemSort,
	lastItemId
}: {
	/**
	 * This and `lastItemId` describe the last notification already loaded, and the service
	 * continues after it. It is sent as `lastItemSortField`. Undefined values are left out of the
	 * URL.
	 */
	lastItemSort?: string;
	lastItemId?: string;
}) =>
	convertPage(
		asPage(
			apiGet<Page<RawNotification>>('/notification', {
				params: { ...SOCIAL, limit: 20, lastItemSortField: lastItemSort, lastItemId }
			})
		),
		toNotification
	);

/**
 * Marks a single notification, whose ID is sent in the body. The function below needs no body,
 * because it applies to all of them.
 */
export const markNotificationRead = (body: { notificationId: string }) =>
	apiUpdate('/notification/read', { params: SOCIAL, body });
export const markAllNotificationsRead = () =>
	apiUpdate('/notification/read/all', { params: SOCIAL });

export const thankGift = ({
	username,
	transactionId
}: {
	username: string;
	/**
	 * Identifies the gift in the body, while the address only contains the user's name.
	 */
	transactionId: string;
}) => apiPost(path`/notifications/thanks/${username}`, { body: { transactionId } });

/** Push tokens of the user's devices. */
export const getNotificationTokens = () =>
	asList(
		apiGet<{ token: string; isActive: boolean }[]>('/notifications/token'),
		({ token }) => token
	);
/**
 * The field is called `notificationToken` here, but `token` in the list above.
 */
export const saveNotificationToken = (body: { notificationToken: string }) =>
	apiPost('/notifications/token', { body });
