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

test('what is readable comes back, the rest keeps its default', async () => {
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
