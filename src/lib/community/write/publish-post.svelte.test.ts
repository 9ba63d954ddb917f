import { expect, test } from 'vitest';
import type { Thread } from '#lib/core/records.ts';
import { logged, user } from '#lib/core/stores.ts';
import { publishPost } from './publish-post.ts';

test('editing a post keeps its reactions', async () => {
	logged.set('token');
	user.set({ _id: 'anna', username: 'anna' });
	const before: Thread = {
		_id: 'post',
		createdAt: '2026-03-01T10:00:00Z',
		text: '<p>Prima</p>',
		tags: [{ _id: 'news', name: 'Novità', color: '#ffd166' }],
		reactions: { like: 4, total: 4 },
		userReaction: 'like',
		totalSubthreads: 3
	};
	const { _id, createdAt } = before;
	const response = {
		_id,
		createdAt,
		text: '<p>Dopo</p>',
		reactions: { total: 0 },
		totalSubthreads: 0
	};
	const post = await publishPost({ before, save: async () => response });
	expect(post).toMatchObject({ ...before, text: '<p>Dopo</p>', user: { username: 'anna' } });
});
