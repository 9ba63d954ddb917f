import { get } from 'svelte/store';
import { beforeEach, expect, test, vi } from 'vitest';
import { SEASON_PASS_USER_PROGRESS_PATH } from '#lib/core/files.ts';
import type { Challenge, SeasonPass } from '#lib/core/records.ts';

const service = vi.hoisted(() => ({ season: {} as Partial<SeasonPass>, progress: vi.fn() }));
vi.mock('#lib/core/api/app.ts', () => {
	const load = async () => ({ data: service.season, error: false });
	return {
		getSeasonPassStatus: load,
		refreshSeasonPass: load,
		updateChallengeProgress: service.progress
	};
});
const device = vi.hoisted(() => new Map<string, unknown>());
vi.mock('#lib/core/preferences.ts', async (original) => ({
	...(await original<object>()),
	savePreference: async (key: string, value: unknown) => void device.set(key, value)
}));
vi.mock('#lib/core/files.ts', async (original) => ({
	...(await original<object>()),
	readDataJson: async (path: string) => device.get(path),
	writeDataFile: async (path: string, value: unknown) => void device.set(path, value)
}));

const stores = await import('#lib/core/stores.ts');
const { Season } = await import('./season.svelte.ts');

const SEASON = { startDate: '2020-05-10T12:00:00Z', rewards: [], challenges: [], events: [] };

function startApp() {
	stores.seasonPassData.set('');
	stores.seasonPassActive.set(true);
	stores.seasonPassFab.set(false);
	stores.seasonPassIntro.set(false);
	return new Season();
}

beforeEach(() => device.clear());

test.each([
	['has begun', { activated: false }, true, true],
	['has ended, for a participant', { activated: true, finalResume: true }, true, false],
	['has ended, for other users', { activated: false, finalResume: true }, false, false]
])('the first start with a season that %s', async (_, state, button, intro) => {
	const season = startApp();
	service.season = { ...SEASON, ...state };
	await season.load();
	expect(get(stores.seasonPassFab)).toBe(button);
	expect(device.get('seasonPassFab')).toBe(button);
	expect(get(stores.seasonPassIntro)).toBe(intro);
});

test('a declined season isn’t offered again, even if the pass is opened first', async () => {
	service.season = { ...SEASON, activated: false };
	const before = startApp();
	await before.load();
	before.decline();
	const season = startApp();
	await season.refresh();
	expect(season.status).toBe('offered');
	expect(get(stores.seasonPassFab)).toBe(false);
	expect(get(stores.seasonPassIntro)).toBe(false);
});

test('participants who sign in after the season’s end find its summary', async () => {
	const season = startApp();
	service.season = { ...SEASON, activated: false, finalResume: true };
	await season.load();
	service.season = { ...SEASON, activated: true, finalResume: true };
	await season.load();
	expect(season.status).toBe('summary');
	expect(get(stores.seasonPassFab)).toBe(true);
});

test.each([false, true])('reports progress only for participants: %s', async (activated) => {
	const dates = { startDate: new Date(0).toISOString(), endDate: '2999-01-01T00:00:00Z' };
	const challenges = ['advSearch#1', 'readingDay#1'].map(
		(code) => ({ ...dates, code, progress: 1, target: 3, completed: false }) as Challenge
	);
	service.season = { ...SEASON, activated, challenges };
	const season = startApp();
	await season.load();
	expect(season.advanceChallenges('advsearch')).toBe(activated);
	season.advanceReading({ pages: 2, seconds: 30 });
	expect(service.progress).toHaveBeenCalledTimes(activated ? 2 : 0);
});

test('after a sign-out, the season is known without the progress of the previous user', async () => {
	service.season = { ...SEASON, activated: true, xp: 80 };
	await startApp().load();
	device.delete(SEASON_PASS_USER_PROGRESS_PATH);
	service.season = { ...SEASON, activated: false };
	const season = startApp();
	await season.load();
	expect(season.record).toMatchObject({ xp: 0 });
	expect(get(stores.seasonPassIntro)).toBe(false);
});
