import { get } from 'svelte/store';

import { refreshSubscriptions } from '#lib/core/api/shop.ts';
import { untilOnline } from '#lib/core/network-return.ts';
import { userSubscription } from '#lib/core/stores.ts';
import { goesOn } from '../status.ts';

/** Finds out whether the subscription was cancelled: `findOutcome(answer, findEnd)`. */
export async function findEnd(): Promise<{ found?: object } | undefined> {
	await untilOnline();
	if (!(await refreshSubscriptions())) return undefined;
	const own = get(userSubscription);
	return { found: own._id && !goesOn(own) ? {} : undefined };
}
