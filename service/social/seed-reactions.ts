/*
 * Adds random reactions to reviews, posts and comments, and some by the demo user to characters.
 * Records go straight into `state.reactions`, so no notifications arise. Users, reviews, threads,
 * series and characters must already be in the state.
 */
import { dice, type Dice } from '../seed/dice.ts';
import { findUser, type State } from '../state.ts';
import { generalBoardId } from './model.ts';

/** Reactions that are listed repeatedly are chosen more often. */
const forReviews = ['like', 'like', 'like', 'neutral', 'neutral', 'funny'];
const forPosts = ['like'];
const forComments = ['love', 'love', 'love', 'like', 'funny', 'sad'];

export function seedReactions(state: State): void {
	const luck = dice('reactions');
	const react = (entityId: string, author: string, names: string[], most: number) => {
		// Leaves out the author, so nobody reacts to their own text.
		const others = state.users.filter(({ _id }) => _id !== author);
		// `crowd` squares the draw: with `most` at 24, a draw of 0.5 gives 6 reactions and one of
		// 0.9 gives 20.
		for (const { _id } of luck.some(others, crowd(luck, most))) {
			state.reactions.push({ userId: _id, entityId, value: luck.pick(names) });
		}
	};
	for (const { _id, userId, text } of state.reviews) if (text) react(_id, userId, forReviews, 24);
	const boards = new Set([
		generalBoardId,
		...state.series.map(({ officialGroup }) => officialGroup.seriesDiscussion._id)
	]);
	for (const { _id, userId, entityId, thread } of state.threads) {
		// Only opening messages on the general board or a series' own board count as posts.
		// Replies and other threads get the varied reactions for comments, but fewer of them.
		const post = boards.has(entityId) && !thread;
		react(_id, userId, post ? forPosts : forComments, post ? 26 : 8);
	}
	const reader = findUser(state, 'lettore')!._id;
	for (const { _id } of luck.some(state.characters.slice(0, 40), 12)) {
		const value = luck.pick(['like', 'like', 'neutral', 'hate']);
		state.reactions.push({ userId: reader, entityId: _id, value });
	}
}

/** Random number of reactions; high numbers are rare. */
const crowd = (luck: Dice, most: number) => Math.floor(luck.next() ** 2 * (most + 1));
