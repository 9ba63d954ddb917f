import { KnownSerie } from '#lib/comics/serie/known-serie.svelte.ts';
import { getVolumeTransactions } from '#lib/core/api/shop.ts';
import { subscribeWeakly } from '#lib/core/saving/events.ts';
import { PagedList } from '#lib/core/lists/paged-list.svelte.ts';
import type { Transaction } from '#lib/core/records.ts';

export class SeriePurchases {
	readonly serie: KnownSerie;
	readonly receipts: PagedList<Transaction>;
	tab = $state('buy');

	constructor(pathName: string) {
		this.serie = new KnownSerie(pathName);
		this.receipts = new PagedList({
			limit: 24,
			sortValueOf: ({ date }) => date,
			load: (cursor) => getVolumeTransactions({ ...cursor, filter: { pathName } })
		});
		void this.serie.loadShelf();
		subscribeWeakly(this, 'purchase', () => this.receipts.markStale());
	}
}
