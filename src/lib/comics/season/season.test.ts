import { get } from 'svelte/store';
import { beforeEach, expect, test, vi } from 'vitest';
import type { SeasonPass } from '#lib/core/records.ts';

const service = vi.hoisted(() => ({ season: {} as Partial<SeasonPass>, progress: vi.fn() }));
vi.mock('#lib/core/api/app.ts', () => ({
	getSeasonPassStatus: async () => ({ data: service.season, error: false }),
	updateChallengeProgress: service.progress
}));
const saved = vi.hoisted(() => new Map<string, unknown>());
vi.mock('#lib/core/preferences.ts', async (original) => ({
	...(await original<object>()),
	savePreference: async (key: string, value: unknown) => void saved.set(key, value)
}));
const onDevice = vi.hoisted(() => new Map<string, unknown>());
vi.mock('#lib/core/files.ts', async (original) => ({
	...(await original<object>()),
	readDataJson: async (path: string) => onDevice.get(path),
	writeDataFile: async (path: string, value: unknown) => void onDevice.set(path, value)
}));

const files = await import('#lib/core/files.ts');
const stores = await import('#lib/core/stores.ts');
const { season } = await import('./season.svelte.ts');

const SEASON = { startDate: '2026-05-10T12:00:00Z', rewards: [], challenges: [], events: [] };

beforeEach(() => {
	onDevice.clear();
	stores.seasonPassData.set('');
	stores.seasonPassFab.set(false);
	stores.seasonPassIntro.set(false);
});

test.each([
	['has begun', { activated: false }, true, true],
	['has ended, for a participant', { activated: true, finalResume: true }, true, false],
	['has ended, for other users', { activated: false, finalResume: true }, false, false]
])('the first start with a season that %s', async (_, state, button, intro) => {
	service.season = { ...SEASON, ...state };
	await season.load();
	expect(get(stores.seasonPassFab)).toBe(button);
	expect(saved.get('seasonPassFab')).toBe(button);
	expect(get(stores.seasonPassIntro)).toBe(intro);
});

test.each([false, true])('reports progress only for participants: %s', async (activated) => {
	const dates = { startDate: new Date(0).toISOString(), endDate: '2999-01-01T00:00:00Z' };
	const challenge = { ...dates, code: 'advSearch#1', progress: 1, target: 3, completed: false };
	service.season = { ...SEASON, activated, challenges: [challenge as never] };
	await season.load();
	expect(season.advanceChallenges('advsearch')).toBe(activated);
	expect(service.progress).toHaveBeenCalledTimes(activated ? 1 : 0);
});

test('after a sign-out, the season is known without the progress of the previous user', async () => {
	const challenges = [{ code: 'vote#1' } as never];
	service.season = { ...SEASON, activated: true, xp: 80, challenges };
	await season.load();
	// The app restarts after a sign-out, without this file.
	onDevice.delete(files.SEASON_PASS_USER_PROGRESS_PATH);
	stores.seasonPassData.set('');
	stores.seasonPassIntro.set(false);
	service.season = { ...SEASON, activated: false };
	await season.load();
	expect(season.record).toMatchObject({ xp: 0 });
	expect(get(stores.seasonPassIntro)).toBe(false);
});
