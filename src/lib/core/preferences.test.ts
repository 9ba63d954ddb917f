import { get } from 'svelte/store';
import { expect, test, vi } from 'vitest';

const stored = vi.hoisted(() => new Map<string, string>());
vi.mock('../platform/preferences.ts', () => ({
	preferenceStore: {
		get: async ({ key }: { key: string }) => {
			if (key === 'shop') throw new Error('refused');
			return { value: stored.get(key) ?? null };
		}
	}
}));

const { loadPersistedStores } = await import('./preferences.ts');
const stores = await import('./stores.ts');

test('restores valid values and keeps defaults for others', async () => {
	stored.set('logged', '"quoted" token');
	stored.set('offlineNavigation', 'true');
	stored.set('user', '{broken');
	stored.set('searchChronology', 'null');
	stored.set('userSearch', '');
	stored.set('seasonPass', '{broken');
	stored.set('seasonPassFab', 'false');
	await loadPersistedStores();
	expect(get(stores.logged)).toBe('"quoted" token');
	expect(get(stores.offlineNavigation)).toBe(true);
	expect(get(stores.user)).toEqual({});
	expect(get(stores.searchChronology)).toEqual([]);
	expect(get(stores.userSearch)).toEqual({ availability: 'digital' });
	expect(get(stores.shop)).toEqual({ hideSubStep: false });
	expect(get(stores.seasonPassFab)).toBe(true);
});

test.each([
	['is valid offline until it expires', 1, true, true],
	['is invalid offline after it has expired', -1, true, false],
	['is valid offline after the date of its automatic renewal', -1, true, true, true],
	['is valid online if its record is active, even after the expiry date', -1, false, true]
])('a stored subscription %s', async (_, minutes, offline, counts, autoRenewal = false) => {
	const expires = new Date(Date.now() + minutes * 60_000).toISOString();
	stored.set('subscriptions', JSON.stringify([{ active: true, expires, autoRenewal }]));
	stored.set('offlineNavigation', String(offline));
	await loadPersistedStores();
	expect(get(stores.subscribed)).toBe(counts);
});
