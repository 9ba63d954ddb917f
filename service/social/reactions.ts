/*
 * Stores users' reactions to reviews, posts, replies and characters, and accepts reports about the
 * first three. Both sets of reaction endpoints end in `react` and `removeReaction`, which keep one
 * record per user and entity in `state.reactions`. `findTarget` decides whether an ID exists and
 * who gets a notification; the report endpoint uses it only for the existence check. `threadLink`
 * builds the notification data for posts and replies, here and in other modules.
 */
import type { FastifyRequest } from 'fastify';
import type { User } from '../accounts/model.ts';
import { bodyOf, listOf, paramsOf, queryOf, requireText, requireUser } from '../request.ts';
import { now } from '../clock.ts';
import { fail, main, social, type Routes } from '../http.ts';
import { findSerie, userSummary, type State } from '../state.ts';
import { discussionOf } from './discussions.ts';
import { reactionNames } from './model.ts';
import { notify } from './people.ts';

const collections = ['comments', 'subthreads', 'reviews', 'characters'];

interface Target {
	/**
	 * Missing for characters, so a reaction to one of them notifies nobody.
	 */
	author?: string;
	/** Target of the notification that the author receives. */
	link: Record<string, unknown>;
}

/**
 * Searches reviews, then threads, then characters by ID. A review that has only a vote and no text
 * doesn't count as a target, so reacting to it ends in a 404.
 */
function findTarget(state: State, entityId: string): Target | undefined {
	const review = state.reviews.find((one) => one._id === entityId && one.text);
	if (review) {
		const link = { entityType: 'Review', pathName: review.pathName, reviewId: entityId };
		return { author: review.userId, link };
	}
	const thread = state.threads.find((one) => one._id === entityId);
	if (thread) return { author: thread.userId, link: threadLink(state, entityId) };
	return state.characters.some((one) => one._id === entityId) ? { link: {} } : undefined;
}

/** Target of a notification about a post or reply. */
export function threadLink(state: State, threadId: string): Record<string, unknown> {
	const thread = state.threads.find((one) => one._id === threadId);
	if (!thread) return {};
	const discussion = discussionOf(state, thread.entityId);
	// For a reply r1 to post p1, `commentId` is p1 and `subthreadId` is r1; for p1 itself,
	// `commentId` is p1 and `subthreadId` stays undefined. A discussion with both a volume and a
	// `pathName` gets the kind `volume`, because the volume is tested first.
	return {
		entityType: 'Thread',
		pathName: discussion?.pathName ?? findSerie(state, thread.entityId)?.pathName,
		commentId: thread.thread ?? thread._id,
		subthreadId: thread.thread ? thread._id : undefined,
		// A comment on a series belongs to no discussion.
		...(discussion && {
			discussionKind: discussion.volume ? 'volume' : discussion.pathName ? 'series' : 'general',
			discussionId: discussion._id
		})
	};
}

function react(state: State, user: User, entityId: string, value: unknown): void {
	if (typeof value !== 'string' || !reactionNames.includes(value)) {
		fail(400, 'REACTION_ERROR.UNKNOWN_REACTION');
	}
	const target = findTarget(state, entityId) ?? fail(404, 'REACTION_ERROR.ENTITY_NOT_FOUND');
	const own = state.reactions.find((one) => one.userId === user._id && one.entityId === entityId);
	// A second reaction replaces the value of the first and returns before `notify`, so switching
	// from one reaction to another sends no further notification.
	if (own) {
		own.value = value;
		return;
	}
	state.reactions.push({ userId: user._id, entityId, value });
	if (!target.author || target.author === user._id) return;
	// Links to reviews have a `reviewId` and links from `threadLink` don't, which tells the two
	// texts apart.
	const what = target.link.reviewId ? 'alla tua recensione' : 'al tuo messaggio';
	notify(state, target.author, 'reaction', user.username, `Ha reagito ${what}`, {
		from: userSummary(user),
		...target.link
	});
}

function removeReaction(state: State, user: User, entityId: string): void {
	// Drops a record only when both the user and the entity match. Without a match, nothing
	// changes and no error follows.
	state.reactions = state.reactions.filter(
		(one) => one.userId !== user._id || one.entityId !== entityId
	);
}

export const reactionRoutes: Routes = (app, state) => {
	app.get(`${social}/reactions/characters/all`, (request) => {
		const user = requireUser(request);
		const ids = new Set(listOf(queryOf(request).charactersIds));
		return state.reactions
			.filter(({ userId, entityId }) => userId === user._id && ids.has(entityId))
			.map(({ entityId, value }) => ({ entityId, value }));
	});

	// `findTarget` searches by ID alone, so these paths can share one pair of handlers.
	for (const collection of collections) {
		app.patch(`${social}/reactions/${collection}/:id`, (request) => {
			const { value } = bodyOf<{ value: string }>(request);
			react(state, requireUser(request), paramsOf(request).id ?? '', value);
		});
		app.delete(`${social}/reactions/${collection}/:id`, (request) => {
			removeReaction(state, requireUser(request), paramsOf(request).id ?? '');
		});
	}

	// Handles the main service's own endpoints for reactions, which change the same records.
	const addOrRemove = (request: FastifyRequest) => {
		const user = requireUser(request);
		const { id = '', action } = paramsOf(request);
		// The reaction arrives as `type` here, but as `value` in the endpoints above.
		if (action === 'add') react(state, user, id, bodyOf<{ type: string }>(request).type);
		else if (action === 'remove') removeReaction(state, user, id);
		else fail(400, 'BAD_REQUEST.ACTION');
	};
	app.put(`${main}/commentToSeries/:id/:action/reaction`, addOrRemove);
	app.put(`${main}/reviews/:id/:action/reaction`, addOrRemove);

	for (const collection of ['comments', 'subthreads', 'reviews']) {
		app.post(`${social}/${collection}/:id/report`, (request) => {
			const user = requireUser(request);
			const entityId = paramsOf(request).id ?? '';
			const message = requireText(bodyOf<{ message: string }>(request).message, 'message');
			if (!findTarget(state, entityId)) fail(404, 'REPORT_ERROR.ENTITY_NOT_FOUND');
			const createdAt = now().toISOString();
			state.reports.push({ userId: user._id, entityId, message, createdAt });
		});
	}
};
