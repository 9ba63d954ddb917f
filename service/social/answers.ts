import type { User } from '../accounts/model.ts';
import { bodyOf, currentUser, filterOf, paramsOf, requireUser } from '../calls.ts';
import { now } from '../clock.ts';
import { social, type Routes } from '../http.ts';
import { sortedPage } from '../lists.ts';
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

interface AnswerBody extends Writing {
	threadId: string;
	/** ID of the reply to which this one responds; undefined for a reply to the post itself. */
	respondsTo: string;
}

const sorts = { createdAt: 'createdAt', date: 'createdAt', reactions: 'reactions.total' };

export function addAnswer(state: State, user: User, body: Partial<AnswerBody>) {
	const thread = findThread(state, body.threadId);
	const answered = body.respondsTo ? findThread(state, body.respondsTo) : thread;
	const answer: Thread = {
		...newThread(state, user, thread.entityId, readWriting(state, body), body.mentions),
		thread: thread._id,
		respondsTo: answered === thread ? undefined : answered._id
	};
	state.threads.push(answer);
	announce(state, answer, user, body.mentions);
	if (answered.userId !== user._id) {
		notify(state, answered.userId, 'subthread', user.username, 'Ha risposto al tuo messaggio', {
			from: userSummary(user),
			...threadLink(state, answer._id)
		});
	}
	return threadViews(state, [answer], user)[0];
}

export const answerRoutes: Routes = (app, state) => {
	app.post(`${social}/subthreads/all`, (request) => {
		const { threadId, subthreadId } = filterOf<{ threadId: string; subthreadId: string }>(request);
		const found = state.threads.filter(
			(one) =>
				one.thread !== undefined &&
				(!threadId || one.thread === threadId) &&
				(subthreadId ? one._id === subthreadId : threadId)
		);
		const views = threadViews(state, found, currentUser(request));
		return sortedPage(request, views, sorts, { field: 'createdAt' }, 5);
	});

	app.post(`${social}/subthreads`, (request) =>
		addAnswer(state, requireUser(request), bodyOf<AnswerBody>(request))
	);

	app.put(`${social}/subthreads/:id`, (request) => {
		const user = requireUser(request);
		const answer = ownThread(state, paramsOf(request).id, user);
		const { text, attachments } = bodyOf<AnswerBody>(request);
		const writing = readWriting(state, { text, attachments });
		Object.assign(answer, writing, { lastEditDate: now().toISOString() });
		return threadViews(state, [answer], user)[0];
	});

	app.delete(`${social}/subthreads/:id`, (request) => {
		removeThread(state, ownThread(state, paramsOf(request).id, requireUser(request)));
	});
};
