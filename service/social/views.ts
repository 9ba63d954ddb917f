/*
 * Builds the objects sent to clients from stored reviews, threads and discussions, joining in
 * authors, series, tags and reactions without changing the state. reviewViews and threadViews scan
 * the reactions once per call and then look up each record in maps, so pass them a whole list
 * rather than calling them once per record.
 */
import type { User } from '../accounts/model.ts';
import { findSerie, serieSummary, userSummary, type State } from '../state.ts';
import { generalBoardId, type Discussion, type Review, type Thread } from './model.ts';

/** Returns a function that looks up the reactions to a record and the viewer's own reaction. */
function reactionReader(state: State, viewer?: User) {
	// Two 'like' reactions and one 'sad' give { total: 3, like: 2, sad: 1 }.
	const counts = new Map<string, Record<string, number> & { total: number }>();
	const own = new Map<string, string>();
	for (const { userId, entityId, value } of state.reactions) {
		const count = counts.get(entityId) ?? { total: 0 };
		count[value] = (count[value] ?? 0) + 1;
		count.total += 1;
		counts.set(entityId, count);
		// Without a viewer the ID is undefined and matches no reaction, so userReaction stays
		// undefined.
		if (userId === viewer?._id) own.set(entityId, value);
	}
	return (entityId: string) => ({
		reactions: counts.get(entityId) ?? { total: 0 },
		userReaction: own.get(entityId)
	});
}

/** Author of a text; empty if their account was deleted. */
function writer(state: State, userId: string) {
	const user = state.users.find((one) => one._id === userId);
	return user ? userSummary(user) : {};
}

/** Reviews as the viewer sees them, without those of deleted series. */
export function reviewViews(state: State, reviews: Review[], viewer?: User) {
	const reactionsTo = reactionReader(state, viewer);
	return reviews.flatMap((review) => {
		// Takes out userId and pathName, which the view replaces with the author and series
		// summaries.
		const { userId, pathName, ...fields } = review;
		const serie = findSerie(state, pathName);
		// flatMap flattens the empty array away, which drops the review from the result.
		if (!serie) return [];
		return {
			...fields,
			user: writer(state, userId),
			series: serieSummary(serie),
			...reactionsTo(review._id)
		};
	});
}

/** Posts, replies and comments as the viewer sees them. */
export function threadViews(state: State, threads: Thread[], viewer?: User) {
	const reactionsTo = reactionReader(state, viewer);
	// Counts over all threads in the state, not just those passed in, so a post's total is right
	// even when its replies aren't in the list. Only direct replies count.
	const replies = new Map<string, number>();
	for (const { thread } of state.threads) {
		if (thread) replies.set(thread, (replies.get(thread) ?? 0) + 1);
	}
	return threads.map((thread) => {
		// These fields are replaced below: the author's ID by a summary, the quoted reply's ID by
		// its content, and tag IDs by full tags. Tags come out in the order of state.threadTags,
		// and IDs no longer found there vanish.
		const { userId, respondsTo, tags, ...fields } = thread;
		// Matches only posts on a series' discussion board. A comment on the series itself has the
		// path name as its entityId, so its seriesPathName is undefined.
		const board = state.series.find(
			({ officialGroup }) => officialGroup.seriesDiscussion._id === thread.entityId
		);
		return {
			...fields,
			discussionId: thread.entityId,
			general: thread.entityId === generalBoardId,
			seriesPathName: board?.pathName,
			parent: thread.thread,
			user: writer(state, userId),
			tags: state.threadTags.filter((tag) => tags.includes(tag._id)),
			totalSubthreads: replies.get(thread._id) ?? 0,
			respondsTo: quoted(state, respondsTo),
			...reactionsTo(thread._id)
		};
	});
}

function quoted(state: State, replyId?: string) {
	// A thread that quotes nothing and one whose quoted reply has been removed both give
	// undefined.
	const reply = replyId && state.threads.find((one) => one._id === replyId);
	if (!reply) return undefined;
	// The author's _id moves to userId because _id must name the reply. The default covers deleted
	// accounts, for which writer returns an empty object.
	const { _id, ...author } = { _id: '', ...writer(state, reply.userId) };
	return { ...author, _id: reply._id, userId: _id, body: reply.text };
}

export function discussionView(state: State, discussion: Discussion) {
	const { pathName, volume: number, ...fields } = discussion;
	const serie = pathName ? findSerie(state, pathName) : undefined;
	// Volumes are matched by number within the series, so a discussion without a series or a
	// matching volume gets no volume.
	const volume = serie?.volumes.find((one) => one.number === number);
	return {
		...fields,
		series: serie && serieSummary(serie),
		group: serie && { title: serie.officialGroup.title },
		volume: volume && {
			_id: volume._id,
			number: volume.number,
			coverImage: volume.coverImage,
			title: { it: volume.titleIT },
			discussion: discussion._id
		},
		comments: state.threads.filter((thread) => thread.entityId === discussion._id).length
	};
}
