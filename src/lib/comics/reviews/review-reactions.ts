import type { Reaction, ReactionCounts, Review } from '#lib/core/records.ts';

/** One button under a review. */
export interface ReviewReaction {
	name: Reaction;
	/** The key of its label. */
	title: string;
	emoji: string;
	total: number;
}

const KINDS = [
	{ name: 'funny', title: 'ctx.reactions.funny', emoji: '/images/emojis/funny.svg' },
	{ name: 'neutral', title: 'ctx.reactions.useful', emoji: '/images/emojis/like.svg' },
	{ name: 'like', title: 'ctx.reactions.like', emoji: '/images/emojis/love.svg' }
] as const;

export const reactionsOf = ({ reactions }: Pick<Review, 'reactions'>): ReviewReaction[] =>
	KINDS.map((kind) => ({ ...kind, total: reactions?.[kind.name] ?? 0 }));

export function countsOf(reactions: ReviewReaction[]): ReactionCounts {
	const total = reactions.reduce((sum, reaction) => sum + reaction.total, 0);
	return { ...Object.fromEntries(reactions.map(({ name, total }) => [name, total])), total };
}

/** The counts once the user has moved from one reaction to another; either may be none. */
export const moveReaction = (
	reactions: ReviewReaction[],
	from: Reaction | undefined,
	to: Reaction | undefined
): ReviewReaction[] =>
	reactions.map((reaction) => {
		const change = Number(reaction.name === to) - Number(reaction.name === from);
		return { ...reaction, total: Math.max(0, reaction.total + change) };
	});
