import { expect, test } from 'vitest';
import type { Thread } from '#lib/core/records.ts';
import { groupComments } from './comment-groups.ts';

const comments = Array.from({ length: 60 }, (_, id) => ({ _id: `comment-${id}` }) as Thread);

test('groups are stable when comments are added', () => {
	const groups = groupComments(comments.slice(20, 50));
	expect(groups.length).toBeGreaterThan(2);
	expect(groups.flatMap((group) => group.comments)).toEqual(comments.slice(20, 50));
	expect(groupComments(comments)).toEqual(expect.arrayContaining(groups.slice(1, -1)));
});
