/*
 * Lists, adds, edits and deletes replies to posts. A reply lives in `state.threads` beside the
 * posts and differs from them by its `thread` field, which holds the post's ID. Listing, adding
 * and editing answer with views from `threadViews` instead of the stored records.
 */
import type { User } from '../accounts/model.ts';
import { bodyOf, currentUser, filterOf, paramsOf, requireUser } from '../request.ts';
import { now } from '../clock.ts';
import { social, type Routes } from '../http.ts';
import { sortedPage } from '../pagination.ts';
import { userSummary, type State } from '../state.ts';
import type { Thread } from './model.ts';
import { notify } from './people.ts';
import { threadLink } from './reactions.ts';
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

interface ReplyBody extends Writing {
	threadId: string;
	/** ID of the reply to which this one responds; missing in replies to the post itself. */
	respondsTo: string;
}

const sorts = { createdAt: 'createdAt', date: 'createdAt', reactions: 'reactions.total' };

export function addReply(state: State, user: User, body: Partial<ReplyBody>) {
	const thread = findThread(state, body.threadId);
	// The parent is the message being answered: another reply, or the post when `respondsTo` is
	// missing. Its author gets the notification below, even if someone else wrote the post.
	const parent = body.respondsTo ? findThread(state, body.respondsTo) : thread;
	const reply: Thread = {
		...newThread(state, user, thread.entityId, readWriting(state, body), body.mentions),
		thread: thread._id,
		respondsTo: parent === thread ? undefined : parent._id
	};
	// Must come before `notify`, since `threadLink` looks the reply up in `state.threads` and
	// returns an empty link if it isn't there.
	state.threads.push(reply);
	announce(state, reply, user, body.mentions);
	if (parent.userId !== user._id) {
		notify(state, parent.userId, 'subthread', user.username, 'Ha risposto al tuo messaggio', {
			from: userSummary(user),
			...threadLink(state, reply._id)
		});
	}
	return threadViews(state, [reply], user)[0];
}

export const replyRoutes: Routes = (app, state) => {
	app.post(`${social}/subthreads/all`, (request) => {
		const { threadId, subthreadId } = filterOf<{ threadId: string; subthreadId: string }>(request);
		// `threadId` lists a post's replies, `subthreadId` picks a single reply, and if both are
		// given, both must match. With neither, nothing matches.
		const found = state.threads.filter(
			(one) =>
				one.thread !== undefined &&
				(!threadId || one.thread === threadId) &&
				(subthreadId ? one._id === subthreadId : threadId)
		);
		const views = threadViews(state, found, currentUser(request));
		// Without replies, the response has no `page`.
		return sortedPage(request, views, sorts, { field: 'createdAt' }, 5) ?? { totalItems: 0 };
	});

	app.post(`${social}/subthreads`, (request) =>
		addReply(state, requireUser(request), bodyOf<ReplyBody>(request))
	);

	app.put(`${social}/subthreads/:id`, (request) => {
		const user = requireUser(request);
		const reply = ownThread(state, paramsOf(request).id, user);
		const { text, attachments } = bodyOf<ReplyBody>(request);
		// Passes on only these two fields, so a `threadId` or `respondsTo` in the body can't move
		// the reply elsewhere.
		const writing = readWriting(state, { text, attachments });
		Object.assign(reply, writing, { lastEditDate: now().toISOString() });
		return threadViews(state, [reply], user)[0];
	});

	app.delete(`${social}/subthreads/:id`, (request) => {
		removeThread(state, ownThread(state, paramsOf(request).id, requireUser(request)));
	});
};
