import { expect, test } from 'vitest';
import type { Reaction } from '#lib/core/records.ts';
import { countsOf, moveReaction, reactionsOf } from './review-reactions.ts';

test.each<[string, Reaction | undefined, Reaction | undefined, object]>([
	['a first reaction', undefined, 'funny', { funny: 1, neutral: 0, like: 2, total: 3 }],
	['a change', 'like', 'neutral', { funny: 0, neutral: 1, like: 1, total: 2 }],
	['one taken back', 'like', undefined, { funny: 0, neutral: 0, like: 1, total: 1 }]
])('%s', (_, from, to, counts) => {
	const reactions = reactionsOf({ reactions: { like: 2, total: 2 } });
	expect(countsOf(moveReaction(reactions, from, to))).toEqual(counts);
});
