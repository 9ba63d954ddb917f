import { get } from 'svelte/store';
import { newVersionAlert } from '#lib/core/stores.ts';
import { createStep } from './step.ts';

/** Brings the series index on the device up to date. An app that must be updated gets none. */
export const syncSearchIndex = createStep(30_000, async () => {
	if (get(newVersionAlert).alertType === 'obligatory') return false;
	const { createAppSearchIndex } = await import('#lib/comics/series-index/series-index.ts');
	return (await createAppSearchIndex()) !== 'error';
});
