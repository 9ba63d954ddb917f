import { expect, test } from 'vitest';
import type { Volume } from '#lib/core/records.ts';
import { findDownloads, noFilters } from './find-downloads.ts';
import { memoryShares } from './memory-shares.ts';
import { subscriptionState } from './subscription-state.ts';
import { listedVolumes } from './listed-volumes.ts';

const NOW = Date.parse('2026-05-01');
const chapters = [{ number: 1, pages: 10 }];

test.each<[string, Partial<Volume>, owned: boolean, kept: boolean, isOnDevice?: boolean]>([
	['that was bought', {}, true, true],
	['neither bought nor in the subscription', {}, false, false],
	['in the subscription', { subscription: true }, false, true],
	['bought before its release', { releaseDate: '2026-05-02' }, true, false],
	['published chapter by chapter', { number: 9999 }, true, false],
	['published chapter by chapter, with chapters on the device', { number: 9999 }, true, true, true],
	['without chapters', { chapters: undefined }, true, false]
])('whether the downloads list a volume %s', (_, volume, owned, kept, isOnDevice = false) => {
	const volumes = [{ number: 1, chapters, ...volume } as Volume];
	const shown = listedVolumes(
		volumes,
		() => owned,
		() => isOnDevice,
		NOW
	);
	expect(shown).toHaveLength(Number(kept));
});

test.each([
	[false, {}, 'never_subbed'],
	[false, { active: false, lastSub: '2026-01-01' }, 'expired'],
	// Offline, the last stored record can still say `active` after it has expired.
	[false, { active: true, expires: '2026-01-01' }, 'expired'],
	[true, { active: true, expires: '2026-09-01' }, 'subbed']
])('a user with the subscribed flag %s and the record %o is %s', (subscribed, own, state) =>
	expect(subscriptionState(subscribed, own)).toBe(state)
);

const series = [
	{ title: { it: 'Zia Onda' }, editors: ['Lanterna', 'Tuonoblu'], category: 'Manga' },
	{ title: { it: 'È tardi' }, editors: ['Lanterna'] },
	{ title: { it: '', jp: 'Ginza' }, editors: [], category: 'Comics' }
];
test.each([
	['', {}, ['È tardi', 'Ginza', 'Zia Onda']],
	['', { sort: { field: 'title', direction: 'desc' as const } }, ['Zia Onda', 'Ginza', 'È tardi']],
	['ONDA ', {}, ['Zia Onda']],
	['', { editorName: 'tuono' }, ['Zia Onda']],
	['i', { categories: ['Comics', 'Manga'], editorName: '' }, ['Ginza', 'Zia Onda']]
])('finds downloaded series by the text "%s" and %o', (text, filters, titles) => {
	const found = findDownloads(series, text, { ...noFilters(), ...filters });
	expect(found.map(({ title }) => title.it || title.jp)).toEqual(titles);
});

test.each([
	[
		{ total: 128, free: 32, app: 1 },
		{ occupied: 75, app: 0.8 }
	],
	[
		{ total: 10, free: 12, app: 30 },
		{ occupied: 0, app: 100 }
	]
])('calculates the storage shares of %o', (sizes, shares) =>
	expect(memoryShares(sizes)).toEqual(shares)
);
