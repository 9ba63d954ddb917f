import { expect, test } from 'vitest';
import type { Thread } from '#lib/core/records.ts';
import { CommentGroups } from './comment-groups.ts';

const comments = Array.from({ length: 60 }, (_, id) => ({ _id: `comment-${id}` }) as Thread);

test('comments stay in their group when others are added, deleted or moved', () => {
	const groups = new CommentGroups();
	const split = (shown: Thread[]) => {
		const result = groups.split(shown);
		expect(result.flatMap((group) => group.comments)).toEqual(shown);
		expect(new Set(result.map(({ key }) => key)).size).toBe(result.length);
		return new Map(result.flatMap(({ key, comments }) => comments.map(({ _id }) => [_id, key])));
	};
	const before = split(comments.slice(20, 50));
	expect(new Set(before.values()).size).toBeGreaterThan(2);
	const remaining = comments.filter((_, index) => index % 10 !== 0);
	expect([...split(remaining)]).toEqual(
		expect.arrayContaining([...before].filter(([id]) => !id.endsWith('0')))
	);
	split(comments.toReversed());
});
