import { ACTIONS_USER_STORE_REVIEW_PATH, readDataJson, writeDataFile } from './files.ts';
import { enqueue } from './saving/task-queue.ts';

/** Actions since the last request to rate the app. */
export interface StoreReviewActions {
	/** Path names of series opened in the reader. */
	readerSeries: string[];
	volumeBought: boolean;
	wroteReview: boolean;
	advicedSeries: string[];
}

/** Saves what the user has done, because only active users are asked to rate the app. */
export function countForStoreReview(done: Partial<StoreReviewActions>): void {
	void enqueue(ACTIONS_USER_STORE_REVIEW_PATH, () => add(done));
}

async function add(done: Partial<StoreReviewActions>): Promise<void> {
	const before = await readDataJson<Partial<StoreReviewActions>>(ACTIONS_USER_STORE_REVIEW_PATH);
	const all = (list: 'readerSeries' | 'advicedSeries') => [
		...new Set([...(before?.[list] ?? []), ...(done[list] ?? [])])
	];
	const now = {
		...before,
		...done,
		readerSeries: all('readerSeries'),
		advicedSeries: all('advicedSeries')
	};
	if (JSON.stringify(now) === JSON.stringify(before)) return;
	await writeDataFile(ACTIONS_USER_STORE_REVIEW_PATH, now);
}
