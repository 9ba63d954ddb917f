/*
 * Registers the routes that list, create, edit and delete series comments and discussion posts,
 * all kept together in state.threads. A record with `thread` set is a reply; one without it is
 * top-level and hangs on its entityId. Lists are filtered from the state, turned into views for
 * the current user by threadViews, and only then sorted and paged. Creating and editing validate
 * the body before touching the state, then answer with the same kind of view.
 */
import {
	allows,
	bodyOf,
	currentUser,
	filterOf,
	paramsOf,
	queryOf,
	requireText,
	requireUser,
	userNamed
} from '../request.ts';
import { now } from '../clock.ts';
import { fail, main, social, type Routes } from '../http.ts';
import { mapPage, sortedPage, withoutTotals } from '../pagination.ts';
import { findSerie, serieSummary, type State } from '../state.ts';
import { addReply } from './replies.ts';
import { discussionOf } from './discussions.ts';
import { generalBoardId } from './model.ts';
import { canSee, record } from './people.ts';
import { threadViews } from './views.ts';
import {
	announce,
	findThread,
	newThread,
	ownThread,
	readWriting,
	removeThread,
	type Writing
} from './writing.ts';

/**
 * Maps the sort names to paths in the views. Reaction totals and reply counts are added by
 * threadViews, so sorting has to run on views, not on stored threads.
 */
const sorts = {
	createdAt: 'createdAt',
	date: 'createdAt',
	reactions: 'reactions.total',
	subthreadCount: 'totalSubthreads'
};
const newest = { field: 'createdAt', direction: 'desc' };

interface ThreadFilter {
	entityId: string;
	parent: string;
	tagIds: string[];
	seriesDiscussion: boolean;
	general: boolean;
}

/** Comments on a series are stored under its path name, even if the request contains its ID. */
function holderOf(state: State, id: string): string | undefined {
	// The series is tried first, so its path name wins; otherwise the discussion's own ID is used.
	// The result is undefined when neither exists.
	return findSerie(state, id)?.pathName ?? discussionOf(state, id)?._id;
}

export const threadRoutes: Routes = (app, state) => {
	app.post(`${social}/comments/general`, (request) => {
		// Both switches default to true, so an empty body lists the series boards and the general
		// board. With both false the set stays empty and no post matches.
		const { seriesDiscussion = true, general = true } = bodyOf<ThreadFilter>(request);
		const boards = new Set(
			seriesDiscussion
				? state.series.map(({ officialGroup }) => officialGroup.seriesDiscussion._id)
				: []
		);
		if (general) boards.add(generalBoardId);
		const posts = state.threads.filter((one) => !one.thread && boards.has(one.entityId));
		const views = threadViews(state, posts, currentUser(request));
		return sortedPage(request, views, sorts, newest, 10);
	});

	app.post(`${social}/comments/all`, (request) => {
		const { entityId = '', parent, tagIds } = bodyOf<ThreadFilter>(request);
		const holder = holderOf(state, entityId);
		// With a parent, entityId is ignored and only direct replies to that thread are listed.
		// Without one, only top-level threads of the holder match, and an unknown entity gives an
		// empty list.
		const found = state.threads.filter(
			(one) =>
				(parent ? one.thread === parent : !one.thread && one.entityId === holder) &&
				allows(tagIds, one.tags)
		);
		const views = threadViews(state, found, currentUser(request));
		return sortedPage(request, views, sorts, newest, 100);
	});

	app.get(`${social}/comments/tags`, () => state.threadTags);

	app.get(`${social}/comments/my`, (request) => {
		const user = requireUser(request);
		const { seriesId, pathName } = queryOf(request);
		// An unknown series leaves `serie` undefined, so no thread matches below and the request
		// ends in the 404.
		const serie = findSerie(state, String(seriesId ?? pathName ?? ''));
		const own = state.threads.filter(
			(one) => one.userId === user._id && one.entityId === serie?.pathName
		);
		return threadViews(state, own, user)[0] ?? fail(404, 'COMMENT_ERROR.COMMENT_NOT_FOUND');
	});

	app.get(`${social}/comments/:id`, (request) => {
		const thread = findThread(state, paramsOf(request).id);
		return threadViews(state, [thread], currentUser(request))[0];
	});

	app.post(`${social}/comments`, (request) => {
		const user = requireUser(request);
		const body = bodyOf<Writing>(request);
		// Replies leave here, before entityId is required; the parent's ID travels on as threadId.
		if (body.parent) return addReply(state, user, { ...body, threadId: body.parent });
		// Resolves the ID to the form stored on threads, so the search for an earlier comment
		// compares like with like.
		const entityId =
			holderOf(state, requireText(body.entityId, 'entityId')) ??
			fail(404, 'DISCUSSION_ERROR.DISCUSSION_NOT_FOUND');
		// Runs before any change, so a rejected body leaves the state as it was.
		const writing = readWriting(state, body);
		const serie = findSerie(state, entityId);
		const earlier =
			serie && state.threads.find((one) => one.userId === user._id && one.entityId === entityId);
		// Each user has one comment per series, which a new comment replaces.
		if (earlier) return threadViews(state, [Object.assign(earlier, writing)], user)[0];

		const thread = newThread(state, user, entityId, writing, body.mentions);
		state.threads.push(thread);
		announce(state, thread, user, body.mentions);
		// A discussion that isn't tied to a series may have no path name; then no activity is
		// recorded.
		const pathName = serie?.pathName ?? discussionOf(state, entityId)?.pathName;
		if (pathName) {
			const action = serie ? 'comment' : 'discussion';
			record(state, user._id, action, { series: [pathName], entity: thread._id });
		}
		return threadViews(state, [thread], user)[0];
	});

	app.put(`${social}/comments/:id`, (request) => {
		const user = requireUser(request);
		// Existence and ownership are checked before the body is read, so another user's thread
		// gives 403 even with an invalid text.
		const thread = ownThread(state, paramsOf(request).id, user);
		const lastEditDate = now().toISOString();
		Object.assign(thread, readWriting(state, bodyOf<Writing>(request)), { lastEditDate });
		return threadViews(state, [thread], user)[0];
	});

	app.delete(`${social}/comments/:id`, (request) => {
		removeThread(state, ownThread(state, paramsOf(request).id, requireUser(request)));
	});

	app.get(`${main}/commentToSeries/:id`, (request) => {
		const comment = findThread(state, paramsOf(request).id);
		return threadViews(state, [comment], currentUser(request))[0];
	});

	app.post(`${main}/users/:username/comments`, (request) => {
		const viewer = currentUser(request);
		const author = userNamed(state, paramsOf(request).username);
		const wanted = filterOf<{ text: string }>(request).text?.toLowerCase() ?? '';
		// Posts in discussions drop out because their entityId finds no series. If the viewer may
		// not see the author, the list is empty rather than an error. An empty search text matches
		// every comment.
		const comments = state.threads.filter(
			(one) =>
				one.userId === author._id &&
				findSerie(state, one.entityId) &&
				canSee(state, author, viewer) &&
				one.text.toLowerCase().includes(wanted)
		);
		const views = withSerie(state, threadViews(state, comments, viewer));
		// The view calls the viewer's own reaction userReaction, while this route returns it as
		// myReaction.
		const list = mapPage(
			sortedPage(request, views, sorts, newest, 200),
			({ userReaction, ...comment }) => ({ ...comment, myReaction: userReaction })
		);
		return withoutTotals(list);
	});
};

/**
 * Adds a series summary to each comment; `series` is undefined if the lookup finds nothing.
 */
function withSerie<T extends { entityId: string }>(state: State, comments: T[]) {
	return comments.map((comment) => {
		const serie = findSerie(state, comment.entityId);
		return { ...comment, series: serie && serieSummary(serie) };
	});
}
