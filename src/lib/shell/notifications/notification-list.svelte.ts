import { fromStore, get } from 'svelte/store';
import { getNotifications, markAllNotificationsRead } from '#lib/core/api/community.ts';
import { PagedList } from '#lib/core/paged-list.svelte.ts';
import type { Notification } from '#lib/core/records.ts';
import { notifications } from '#lib/core/stores.ts';
import { showGenericError } from '#lib/core/notice.ts';
import { markPublished, withReadMark } from './published.ts';

/**
 * The notifications that the popup shows: those known when it opens, then older ones. New ones wait
 * for its next opening, so that nothing moves under the finger.
 */
export class NotificationList {
	readonly pages = new PagedList<Notification>({
		sortValueOf: ({ createdAt }) => createdAt,
		load: async ({ lastItemId, lastItemSortField }) => {
			const known = get(notifications);
			if (lastItemId || known.length === 0) {
				return getNotifications({ lastItemId, lastItemSort: lastItemSortField as string });
			}
			// How many there are is told with the next page.
			return { data: { page: known, totalItems: Infinity }, error: false, statusCode: 200 };
		}
	});
	marking = $state(false);

	readonly #published = fromStore(notifications);
	readonly #readElsewhere = $derived(
		this.#published.current.filter(({ read }) => read).map(({ _id }) => _id)
	);
	readonly items = $derived(
		this.pages.items.map((one) =>
			!one.read && this.#readElsewhere.includes(one._id) ? { ...one, read: true } : one
		)
	);

	/** Marks one of them read, or all, wherever the app knows it. */
	markRead(id?: string): void {
		this.pages.items = withReadMark(this.pages.items, id);
		markPublished(id);
	}

	async markAllRead(): Promise<void> {
		if (this.marking) return;
		this.marking = true;
		const { error } = await markAllNotificationsRead();
		this.marking = false;
		if (error) showGenericError();
		else this.markRead();
	}
}
