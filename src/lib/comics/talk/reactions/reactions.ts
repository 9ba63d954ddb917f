/**
 * Reactions to posts, comments and reviews. A user can have one reaction per text. All screens share the
 * same state: `cachedReactions(review)`, `reactTo('reviews', review, 'funny')`.
 */
import { runFormAction, isSecondTap } from '#lib/core/saving/actions.svelte.ts';
import * as api from '#lib/core/api/community.ts';
import { reactables } from '#lib/core/saving/cached-records.ts';
import type { Reactable, Reaction, ReactionCounts } from '#lib/core/records.ts';
import { enqueue } from '#lib/core/saving/task-queue.ts';

export type ReactableKind = 'comments' | 'subthreads' | 'reviews';

export interface OfferedReaction {
	name: Reaction;
	/** Translation key of the label. */
	title: string;
	/** URL of the image. */
	emoji: string;
}

const CALLS = {
	comments: { set: api.setThreadReaction, remove: api.removeThreadReaction },
	subthreads: { set: api.setSubthreadReaction, remove: api.removeSubthreadReaction },
	reviews: { set: api.setReviewReaction, remove: api.removeReviewReaction }
};

const offer = (name: Reaction, title: string = name, picture: string = name): OfferedReaction => ({
	name,
	title: `ctx.reactions.${title}`,
	emoji: `/images/emojis/${picture}.svg`
});

const OFFERED = {
	reviews: [offer('funny'), offer('neutral', 'useful', 'like'), offer('like', 'like', 'love')],
	others: [
		offer('like'),
		offer('love'),
		offer('hate'),
		offer('sad'),
		offer('funny'),
		offer('neutral')
	]
};

export const reactionsFor = (kind: ReactableKind) =>
	kind === 'reviews' ? OFFERED.reviews : OFFERED.others;

/** Returns the cached reactions, which are newer than the copy in a list. */
export const cachedReactions = <T extends Reactable>(item: T) =>
	reactables.get(item._id, { item }).item as Pick<T, 'reactions' | 'userReaction'>;

/**
 * Sets the user's reaction, or removes it if it is already set. Requests for the same text are queued, so
 * that the user can change the reaction while one is pending.
 */
export async function reactTo(kind: ReactableKind, item: Reactable, tapped: Reaction) {
	const entityId = item._id;
	if (isSecondTap(`react ${entityId} ${tapped}`)) return;
	const next = tapped === cachedReactions(item).userReaction ? undefined : tapped;
	const { set, remove } = CALLS[kind];
	const save = () => (next ? set({ entityId, value: next }) : remove({ entityId }));
	await runFormAction({
		save: () =>
			reactables.change(
				entityId,
				'item',
				(shown = item) => moveReaction(shown, next),
				() => enqueue(`react ${entityId}`, save)
			)
	});
}

/**
 * Returns the record with updated counters after the user's reaction has changed. `undefined` means no
 * reaction.
 */
export function moveReaction<T extends Reactable>(item: T, next: Reaction | undefined): T {
	const { reactions = { total: 0 }, userReaction: before } = item;
	if (next === before) return item;
	const counts = { ...reactions };
	const count = (name: keyof ReactionCounts, change: number) =>
		(counts[name] = Math.max(0, (counts[name] ?? 0) + change));
	if (before) count(before, -1);
	if (next) count(next, 1);
	count('total', Number(Boolean(next)) - Number(Boolean(before)));
	return { ...item, reactions: counts, userReaction: next };
}

/** Returns the three most frequent reactions. */
export const topReactions = ({ total: _, ...counts }: ReactionCounts): Reaction[] =>
	(Object.entries(counts) as [Reaction, number][])
		.filter(([, count]) => count > 0)
		.sort(([, one], [, other]) => other - one)
		.slice(0, 3)
		.map(([name]) => name);
