import {
	bodyOf,
	currentUser,
	cursorPage,
	fail,
	main,
	now,
	paramsOf,
	queryOf,
	requireText,
	requireUser,
	social,
	sorted,
	type Routes,
	type Sort
} from '../http.ts';
import type { Review, User } from '../model.ts';
import { findSerie, findUser, newId, type State } from '../state.ts';
import { cleanHtml, cleanTitle } from './html.ts';
import { canSee, record } from './people.ts';
import { reviewViews } from './views.ts';

const sortFields = {
	date: 'createdAt',
	createdAt: 'createdAt',
	vote: 'vote',
	reactions: 'reactions.total'
};
const newest = { field: 'date', direction: 'desc' };

interface ReviewBody {
	title: string;
	text: string;
	pathName: string;
	vote: number;
	private: boolean;
}

/** Written reviews only: a bare vote is nothing to read. */
function visible(state: State, viewer?: User): Review[] {
	return state.reviews.filter(
		(review) => review.text && (!review.private || review.userId === viewer?._id)
	);
}

function byAuthor(state: State, username: string, viewer?: User): Review[] {
	const author = findUser(state, username) ?? fail(404, 'USER_ERROR.USER_NOT_FOUND');
	const shown =
		author._id === viewer?._id ||
		(author.settings.showLatestReviews !== false && canSee(state, author, viewer));
	return shown ? visible(state, viewer).filter((review) => review.userId === author._id) : [];
}

export const reviewRoutes: Routes = (app, state) => {
	app.post(`${social}/reviews/all`, (request) => {
		const viewer = currentUser(request);
		const { sort, username, entityId } = bodyOf<{
			sort: Sort;
			username: string;
			entityId: string;
		}>(request);
		let reviews = username ? byAuthor(state, username, viewer) : visible(state, viewer);
		if (entityId) {
			const serie = findSerie(state, entityId);
			reviews = reviews.filter((review) => review.pathName === serie?.pathName);
		}
		const list = sorted(reviewViews(state, reviews, viewer), sort, sortFields, newest);
		const field = sortFields[sort?.field as keyof typeof sortFields] ?? 'createdAt';
		return cursorPage(list, queryOf(request), field);
	});

	app.post(`${main}/users/:username/reviews`, (request) => {
		const viewer = currentUser(request);
		const { sort, filter } = bodyOf<{ sort: Sort; filter: { text?: string } }>(request);
		const wanted = filter?.text?.toLowerCase() ?? '';
		const reviews = byAuthor(state, paramsOf(request).username ?? '', viewer).filter((review) =>
			`${review.title} ${review.text}`.toLowerCase().includes(wanted)
		);
		const list = sorted(reviewViews(state, reviews, viewer), sort, sortFields, newest).map(
			({ userReaction, ...review }) => ({ ...review, myReaction: userReaction })
		);
		return cursorPage(list, queryOf(request), 'createdAt', 200);
	});

	app.get(`${social}/reviews`, (request) => {
		const user = requireUser(request);
		const serie = findSerie(state, String(queryOf(request).pathName ?? ''));
		const own = state.reviews.filter(
			(review) => review.userId === user._id && review.pathName === serie?.pathName
		);
		return reviewViews(state, own, user)[0];
	});

	app.get(`${main}/reviews/:reviewId`, (request) => {
		const viewer = currentUser(request);
		const found = visible(state, viewer).filter((one) => one._id === paramsOf(request).reviewId);
		return reviewViews(state, found, viewer)[0] ?? fail(404, 'REVIEW_ERROR.REVIEW_NOT_FOUND');
	});

	app.post(`${social}/reviews`, (request) => {
		const user = requireUser(request);
		const body = bodyOf<ReviewBody>(request);
		const pathName = requireText(body.pathName, 'pathName');
		if (!findSerie(state, pathName)) fail(404, 'SERIES_ERROR.SERIES_NOT_FOUND');
		if (body.vote !== undefined && !(Number.isInteger(body.vote) && inRange(body.vote))) {
			fail(400, 'BAD_REQUEST.VOTE');
		}
		let review = state.reviews.find((one) => one.userId === user._id && one.pathName === pathName);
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
			state.reviews.push(review);
		}
		// The quick vote sends no text: what was written before stays.
		if (body.title !== undefined) review.title = cleanTitle(body.title);
		if (body.text !== undefined) review.text = cleanHtml(body.text);
		review.vote = body.vote ?? review.vote;
		review.private = body.private ?? review.private;
		if (review.text && !wasWritten && !review.private) {
			record(state, user._id, 'review', { series: [pathName], entity: review._id });
		}
		return reviewViews(state, [review], user)[0];
	});

	app.delete(`${social}/reviews/:reviewId`, (request) => {
		const user = requireUser(request);
		const { reviewId } = paramsOf(request);
		const review =
			state.reviews.find((one) => one._id === reviewId) ??
			fail(404, 'REVIEW_ERROR.REVIEW_NOT_FOUND');
		if (review.userId !== user._id) fail(403, 'REVIEW_ERROR.NOT_YOURS');
		state.reviews = state.reviews.filter((one) => one !== review);
		state.reactions = state.reactions.filter((one) => one.entityId !== reviewId);
		state.activities = state.activities.filter((one) => one.content.entity !== reviewId);
	});
};

const inRange = (vote: number) => vote >= 0 && vote <= 10;
