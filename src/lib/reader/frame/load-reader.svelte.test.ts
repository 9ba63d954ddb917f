import { afterEach, expect, test } from 'vitest';
import { chapterFolder, serieFolder } from '#lib/comics/chapters/device-chapters.ts';
import { makeLibraryDir, removeLibraryDir, writeLibraryJson } from '#lib/core/files.ts';
import { logged, offlineNavigation, subscriptions } from '#lib/core/stores.ts';
import { closedReason } from './closed-reason.ts';
import { loadReader } from './load-reader.ts';

afterEach(async () => {
	offlineNavigation.set(false);
	subscriptions.set([{}]);
	await removeLibraryDir(serieFolder('luna-storta'));
});

test.each([
	['while the subscription runs', true, [], undefined],
	['once it has ended', false, [], 'subscription-ended'],
	['once it has ended, but the volume was bought', false, [{ volume: 1 }], undefined]
])('without a network, a subscriber reads downloads %s', async (_, active, purchased, reason) => {
	const place = { volume: 1, chapter: 2 };
	await makeLibraryDir(chapterFolder('luna-storta', place));
	await writeLibraryJson(`${serieFolder('luna-storta')}/serieData.json`, {
		pathName: 'luna-storta',
		title: { it: 'Luna storta' },
		volumes: [{ number: 1, chapters: [{ number: 2, pages: 1 }] }],
		userData: { purchased }
	});
	await writeLibraryJson(`${chapterFolder('luna-storta', place)}/chapterData.json`, {
		number: 2,
		subscription: { monthlyReadings: [], lifeReadings: [] },
		pagesLink: ['/pages/1'],
		whole: true
	});
	logged.set('ada');
	offlineNavigation.set(true);
	subscriptions.set([{ active }]);
	const data = await loadReader('luna-storta', { ...place, page: 1 });
	expect(closedReason(data!, true)).toBe(reason);
	expect(data!.serie.chapter.pages).toHaveLength(reason ? 0 : 1);
});
