import { expect, test } from 'vitest';
import type { Reaction, ReactionCounts } from '#lib/core/records.ts';
import { moveReaction, topReactions } from './reactions.ts';

test.each<[string, Reaction | undefined, Reaction | undefined, ReactionCounts | undefined, object]>(
	[
		['the first reaction to a text', undefined, 'love', { total: 0 }, { love: 1, total: 1 }],
		[
			'the first reaction to a text without counters',
			undefined,
			'love',
			undefined,
			{ love: 1, total: 1 }
		],
		['a changed reaction', 'like', 'sad', { like: 2, total: 2 }, { like: 1, sad: 1, total: 2 }],
		[
			'a removed reaction',
			'sad',
			undefined,
			{ like: 1, sad: 1, total: 2 },
			{ like: 1, sad: 0, total: 1 }
		],
		['an unchanged reaction', 'sad', 'sad', { sad: 1, total: 1 }, { sad: 1, total: 1 }],
		[
			'a removed reaction that was never counted',
			'sad',
			undefined,
			{ total: 0 },
			{ sad: 0, total: 0 }
		]
	]
)('updates the counters for %s', (_, userReaction, next, reactions, counts) => {
	const item = moveReaction({ _id: '1', reactions, userReaction }, next);
	expect(item.reactions).toEqual(counts);
	expect(item.userReaction).toBe(next);
});

test('returns the three most frequent reactions', () => {
	const counts = { like: 2, love: 5, hate: 0, sad: 2, funny: 1, neutral: 0, total: 10 };
	expect(topReactions(counts)).toEqual(['love', 'like', 'sad']);
	expect(topReactions({ total: 3 })).toEqual([]);
});
