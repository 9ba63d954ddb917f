import { expect, test } from 'vitest';
import type { Reaction, ReactionCounts } from '#lib/core/records.ts';
import { moveReaction, topReactions } from './reactions.ts';

test.each<[string, Reaction | undefined, Reaction | undefined, ReactionCounts | undefined, object]>(
	[
		['a first reaction', undefined, 'love', { total: 0 }, { love: 1, total: 1 }],
		['the first of all', undefined, 'love', undefined, { love: 1, total: 1 }],
		['a change', 'like', 'sad', { like: 2, total: 2 }, { like: 1, sad: 1, total: 2 }],
		[
			'one taken back',
			'sad',
			undefined,
			{ like: 1, sad: 1, total: 2 },
			{ like: 1, sad: 0, total: 1 }
		],
		['one that is counted already', 'sad', 'sad', { sad: 1, total: 1 }, { sad: 1, total: 1 }],
		['one that was never counted', 'sad', undefined, { total: 0 }, { sad: 0, total: 0 }]
	]
)('%s', (_, userReaction, next, reactions, counts) => {
	const item = moveReaction({ _id: '1', reactions, userReaction }, next);
	expect(item.reactions).toEqual(counts);
	expect(item.userReaction).toBe(next);
});

test('returns the three most frequent reactions', () => {
	const counts = { like: 2, love: 5, hate: 0, sad: 2, funny: 1, neutral: 0, total: 10 };
	expect(topReactions(counts)).toEqual(['love', 'like', 'sad']);
	expect(topReactions({ total: 3 })).toEqual([]);
});
