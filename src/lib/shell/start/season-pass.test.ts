import { get } from 'svelte/store';
import { expect, test, vi } from 'vitest';
import type { SeasonPass } from '#lib/core/records.ts';

const service = vi.hoisted(() => ({ season: {} as Partial<SeasonPass> }));
vi.mock('#lib/core/api/app.ts', () => ({
	getSeasonPassStatus: async () => ({ data: service.season, error: false })
}));
const saved = vi.hoisted(() => new Map<string, unknown>());
vi.mock('#lib/core/preferences.ts', async (original) => ({
	...(await original<object>()),
	savePreference: async (key: string, value: unknown) => void saved.set(key, value)
}));
vi.mock('#lib/core/files.ts', async (original) => ({
	...(await original<object>()),
	readDataJson: async () => undefined,
	writeDataFile: async () => false
}));

const stores = await import('#lib/core/stores.ts');
const { loadSeasonPassState } = await import('./season-pass.ts');

test.each([
	['has begun', { activated: false }, true, true],
	['has ended, for a participant', { activated: true, finalResume: true }, true, false],
	['has ended, for other users', { activated: false, finalResume: true }, false, false]
])('the first start with a season that %s', async (who, season, button, intro) => {
	stores.logged.set(who);
	stores.seasonPassFab.set(false);
	stores.seasonPassIntro.set(false);
	service.season = { startDate: '2026-05-10T12:00:00Z', ...season };
	await loadSeasonPassState();
	expect(get(stores.seasonPassFab)).toBe(button);
	expect(saved.get('seasonPassFab')).toBe(button);
	expect(get(stores.seasonPassIntro)).toBe(intro);
});
