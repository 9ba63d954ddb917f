/*
 * Lists, shows, saves and deletes reviews. `state.reviews` holds one record per user and series,
 * and a record without text is a mere vote. Lists and the public page of a review go through
 * `visible`, while the endpoints for a user's own review read the state directly and so include
 * votes and private texts. Records become views in `reviewViews`, then a page in `sortedPage` or
 * one response in `single`.
 */
import type { User } from '../accounts/model.ts';
import {
	bodyOf,
	currentUser,
	filterOf,
	paramsOf,
	queryOf,
	requireUser,
	serieNamed,
	userNamed
} from '../request.ts';
import { now } from '../clock.ts';
import { fail, main, social, type Routes } from '../http.ts';
import { mapPage, sortedPage, withoutTotals } from '../pagination.ts';
import { findSerie, newId, type State } from '../state.ts';
import { cleanHtml, cleanTitle } from './html.ts';
import type { Review } from './model.ts';
import { canSee, record } from './people.ts';
import { reviewViews } from './views.ts';

const sorts = {
	date: 'createdAt',
	createdAt: 'createdAt',
	vote: 'vote',
	reactions: 'reactions.total'
};
/**
 * `date` is a key of `sorts`, which maps it to `createdAt`.
 */
const newest = { field: 'date', direction: 'desc' };

interface ReviewBody {
	title: string;
	text: string;
	pathName: string;
	vote: number;
	private: boolean;
}

/** Reviews that the viewer can read, without votes that have no text. */
function visible(state: State, viewer?: User): Review[] {
	// Without a signed-in viewer, `viewer?._id` is undefined and equals no author's ID, so private
	// reviews stay hidden.
	return state.reviews.filter(
		(review) => review.text && (!review.private || review.userId === viewer?._id)
	);
}

function byAuthor(state: State, username: string, viewer?: User): Review[] {
	const author = userNamed(state, username);
	// Authors see their own list regardless of settings. Others need both conditions; a missing
	// `showLatestReviews` counts as permission, and a refusal gives an empty list instead of an
	// error.
	const shown =
		author._id === viewer?._id ||
		(author.settings.showLatestReviews !== false && canSee(state, author, viewer));
	return shown ? visible(state, viewer).filter((review) => review.userId === author._id) : [];
}

export const reviewRoutes: Routes = (app, state) => {
	app.post(`${social}/reviews/all`, (request) => {
		const viewer = currentUser(request);
		const { username, entityId } = bodyOf<{ username: string; entityId: string }>(request);
		let reviews = username ? byAuthor(state, username, viewer) : visible(state, viewer);
		if (entityId) {
			const serie = findSerie(state, entityId);
			// An unknown series leaves `serie` undefined, which matches no review, so the list is
			// empty rather than unfiltered.
			reviews = reviews.filter((review) => review.pathName === serie?.pathName);
		}
		return sortedPage(request, reviewViews(state, reviews, viewer), sorts, newest);
	});

	app.post(`${main}/users/:username/reviews`, (request) => {
		const viewer = currentUser(request);
		// Without a search text this is an empty string, which every text includes, so the filter
		// keeps all reviews.
		const wanted = filterOf<{ text: string }>(request).text?.toLowerCase() ?? '';
		const reviews = byAuthor(state, paramsOf(request).username ?? '', viewer).filter((review) =>
			`${review.title} ${review.text}`.toLowerCase().includes(wanted)
		);
		const views = reviewViews(state, reviews, viewer);
		const list = mapPage(
			sortedPage(request, views, sorts, newest, 200),
			({ userReaction, ...review }) => ({ ...review, myReaction: userReaction })
		);
		return withoutTotals(list);
	});

	app.get(`${social}/reviews`, (request) => {
		const user = requireUser(request);
		const serie = findSerie(state, String(queryOf(request).pathName ?? ''));
		// Doesn't use `visible`, because users must also get back their own vote without text.
		const own = state.reviews.filter(
			(review) => review.userId === user._id && review.pathName === serie?.pathName
		);
		return single(reviewViews(state, own, user));
	});

	app.get(`${main}/reviews/:reviewId`, (request) => {
		const viewer = currentUser(request);
		// Another user's private review is filtered out here and gives the same 404 as an unknown
		// ID.
		const found = visible(state, viewer).filter((one) => one._id === paramsOf(request).reviewId);
		return single(reviewViews(state, found, viewer));
	});

	app.post(`${social}/reviews`, (request) => {
		const user = requireUser(request);
		const body = bodyOf<ReviewBody>(request);
		const { pathName } = serieNamed(state, body.pathName);
		// Accepts whole numbers from 0 to 10: 7 passes, while 7.5, 11 and the string "7" fail. The
		// check comes before the record is created, so a refused vote leaves no empty review
		// behind.
		if (body.vote !== undefined && !(Number.isInteger(body.vote) && inRange(body.vote))) {
			fail(400, 'BAD_REQUEST.VOTE');
		}
		let review = state.reviews.find((one) => one.userId === user._id && one.pathName === pathName);
		// Must be read before the new text overwrites the old one, or the activity below could not
		// tell a first text from an edit.
		const wasWritten = Boolean(review?.text);
		if (!review) {
			review = {
				_id: newId(state),
				userId: user._id,
				pathName,
				title: '',
				text: '',
				vote: 0,
				private: false,
				createdAt: now().toISOString()
			};
			// The new record is still empty here. The assignments below fill it through the same
			// reference, just as they update an existing review, which keeps its ID and
			// `createdAt`.
			state.reviews.push(review);
		}
		// Replaces the whole review, so missing fields are emptied.
		review.title = cleanTitle(body.title ?? '');
		review.text = cleanHtml(body.text ?? '');
		review.vote = body.vote ?? 0;
		review.private = body.private ?? false;
		// Adding text to an earlier vote counts as a new review, but editing a text doesn't.
		// Private reviews and mere votes create no activity.
		if (review.text && !wasWritten && !review.private) {
			record(state, user._id, 'review', { series: [pathName], entity: review._id });
		}
		return single(reviewViews(state, [review], user));
	});

	app.delete(`${social}/reviews/:reviewId`, (request) => {
		const user = requireUser(request);
		const { reviewId } = paramsOf(request);
		const review =
			state.reviews.find((one) => one._id === reviewId) ??
			fail(404, 'REVIEW_ERROR.REVIEW_NOT_FOUND');
		if (review.userId !== user._id) fail(403, 'REVIEW_ERROR.NOT_YOURS');
		state.reviews = state.reviews.filter((one) => one !== review);
		// Reactions and activities refer to the review by ID, so they go with it; otherwise feeds
		// would link to a review that no longer exists.
		state.reactions = state.reactions.filter((one) => one.entityId !== reviewId);
		state.activities = state.activities.filter((one) => one.content.entity !== reviewId);
	});
};

/** Converts a list's only entry to the response for a single review, which doesn't contain the series. */
function single([found]: ReturnType<typeof reviewViews>) {
	if (!found) fail(404, 'REVIEW_ERROR.REVIEW_NOT_FOUND');
	const { series: _, ...review } = found;
	return review;
}

const inRange = (vote: number) => vote >= 0 && vote <= 10;
