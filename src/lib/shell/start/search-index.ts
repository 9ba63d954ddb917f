import { get } from 'svelte/store';
import { newVersionAlert } from '#lib/core/stores.ts';
import { createStep } from './step.ts';

/** Synchronises the local search index. Skipped if the app must be updated first. */
export const syncSearchIndex = createStep(30_000, async () => {
	if (get(newVersionAlert).alertType === 'obligatory') return false;
	const { createAppSearchIndex } = await import('#lib/comics/series-index/series-index.ts');
	return (await createAppSearchIndex()) !== 'error';
});
