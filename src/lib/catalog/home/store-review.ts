import dayjs from 'dayjs';
import { currentTime } from '#lib/core/app-return.ts';
import {
	ACTIONS_USER_STORE_REVIEW_PATH,
	deleteDataFile,
	LAST_OPENED_USER_STORE_REVIEW_PATH,
	readDataJson,
	writeDataFile
} from '#lib/core/files.ts';
import type { StoreReviewActions } from '#lib/core/store-review.ts';
import { isNative } from '#lib/platform/device.ts';
import { requestStoreReview } from '#lib/platform/store-review.ts';

const WEEKS_BETWEEN = 2;

export function isTimeToAsk(
	actions: Partial<StoreReviewActions> | undefined,
	lastDate: string | undefined,
	now = dayjs(currentTime())
): boolean {
	if (!actions) return false;
	if (lastDate && now.diff(lastDate, 'week') < WEEKS_BETWEEN) return false;
	const { readerSeries = [], volumeBought, wroteReview, advicedSeries = [] } = actions;
	return readerSeries.length >= 10 || volumeBought || wroteReview || advicedSeries.length >= 15;
}

/** Asks frequent users to rate the app in the phone's store. */
export async function maybeAskStoreReview(): Promise<void> {
	if (!isNative()) return;
	const last = await readDataJson<{ date: string }>(LAST_OPENED_USER_STORE_REVIEW_PATH);
	const actions = await readDataJson<StoreReviewActions>(ACTIONS_USER_STORE_REVIEW_PATH);
	if (!isTimeToAsk(actions, last?.date)) return;
	void requestStoreReview();
	await writeDataFile(LAST_OPENED_USER_STORE_REVIEW_PATH, { date: new Date().toISOString() });
	await deleteDataFile(ACTIONS_USER_STORE_REVIEW_PATH);
}
