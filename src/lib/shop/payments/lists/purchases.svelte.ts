import { getCoinTransactions, getVolumeTransactions } from '#lib/core/api/shop.ts';
import { subscribeWeakly } from '#lib/core/saving/events.ts';
import { PagedList } from '#lib/core/lists/paged-list.svelte.ts';
import type { Transaction } from '#lib/core/records.ts';

export type PurchaseKind = 'volumes' | 'coins' | 'coupons';

const transactions = (load: typeof getVolumeTransactions) =>
	new PagedList<Transaction>({ limit: 6, sortValueOf: ({ date }) => date, load });

/** The user's purchases, one kind at a time. Switching the kind loads a new list. */
export class Purchases {
	kind = $state.raw<PurchaseKind>();
	list = $state.raw(transactions(getVolumeTransactions));

	constructor(kind?: PurchaseKind) {
		this.show(kind);
		for (const topic of ['payment', 'purchase'] as const) {
			subscribeWeakly(this, topic, () => this.list.markStale());
		}
	}

	show(kind?: PurchaseKind): void {
		if (kind === this.kind) return;
		this.kind = kind;
		this.list = transactions(kind === 'coins' ? getCoinTransactions : getVolumeTransactions);
	}
}
