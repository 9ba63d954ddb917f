import { expect, test } from 'vitest';
import { ACTIONS_USER_STORE_REVIEW_PATH, deleteDataFile, readDataJson } from './files.ts';
import { countForStoreReview } from './store-review.ts';

test('counts concurrent actions, and each series once', async () => {
	await deleteDataFile(ACTIONS_USER_STORE_REVIEW_PATH);
	countForStoreReview({ readerSeries: ['luna-storta'] });
	countForStoreReview({ volumeBought: true });
	countForStoreReview({ readerSeries: ['luna-storta', 'orto'] });
	await expect
		.poll(() => readDataJson(ACTIONS_USER_STORE_REVIEW_PATH))
		.toEqual({ readerSeries: ['luna-storta', 'orto'], advicedSeries: [], volumeBought: true });
});
