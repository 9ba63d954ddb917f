import { expect, test, vi } from 'vitest';
import { makeDataDir, USER_PATH } from '#lib/core/files.ts';
import type { User } from '#lib/core/records.ts';
import { logged, user } from '#lib/core/stores.ts';
import {
	forgetReadingProgress,
	queueReadingProgress,
	replayReadingProgress,
	type ReadingProgress
} from './offline-progress.ts';

test('what was read offline reaches the service once, for the one who read it', async () => {
	await makeDataDir(USER_PATH);
	const signIn = (username: string) => {
		user.set({ username } as User);
		logged.set(username);
	};
	const at = { volume: 1, chapter: 2, page: 3 };
	const progress = { status: 'reading', lastRead: at, progress: at } as ReadingProgress;
	const saved: string[] = [];
	let refused = '/b/';
	vi.stubGlobal('fetch', async (url: string) => {
		if (url.includes(refused)) return new Response('', { status: 503 });
		if (url.endsWith('/progress')) saved.push(url.split('/').at(-2)!);
		return new Response(null, { status: 204 });
	});

	signIn('ada');
	for (const pathName of ['a', 'b', 'c', 'd']) await queueReadingProgress(pathName, progress);
	await forgetReadingProgress('d');
	await Promise.all([replayReadingProgress(), replayReadingProgress()]);
	expect(saved).toEqual(['a', 'c']);

	refused = 'nothing';
	await replayReadingProgress();
	expect(saved).toEqual(['a', 'c', 'b']);

	await queueReadingProgress('e', progress);
	signIn('bruno');
	await replayReadingProgress();
	signIn('ada');
	await replayReadingProgress();
	expect(saved).toEqual(['a', 'c', 'b']);
	vi.unstubAllGlobals();
});
