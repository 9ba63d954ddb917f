import { fromStore } from 'svelte/store';
import type { Volume } from '#lib/core/records.ts';
import * as stores from '#lib/core/stores.ts';
import type { Access } from './reading-verdict.ts';
import type { KnownSerie } from './known-serie.svelte.ts';

const subscribed = fromStore(stores.subscribed);

/** Returns why the user may read a volume: bought, publisher's account, or subscription. */
export const accessTo = (
	serie: KnownSerie,
	{ number, subscription }: Pick<Volume, 'number' | 'subscription'>
): Access => ({
	owned: serie.isOwned(number),
	isEditor: serie.userIsEditor,
	subscribed: Boolean(subscription && subscribed.current)
});
