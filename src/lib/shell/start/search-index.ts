import { get } from 'svelte/store';
import { newVersionAlert, seriesSearchEngine, seriesSearchReady } from '#lib/core/stores.ts';
import { createStep } from './step.ts';

const files = import.meta.glob<{ createAppSearchIndex: () => Promise<object | 'error'> }>(
	'/src/lib/search/index/search-index.ts'
);

/** The series index on the device. An app that must be updated gets none. */
export const syncSearchIndex = createStep(30_000, async () => {
	const [load] = Object.values(files);
	if (!load || get(newVersionAlert).alertType === 'obligatory') return false;
	const index = await (await load()).createAppSearchIndex();
	const ready = typeof index === 'object';
	if (ready) seriesSearchEngine.set(index);
	seriesSearchReady.set(ready);
	return ready;
});
