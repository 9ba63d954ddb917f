import { fromStore, get } from 'svelte/store';
import { getNotifications, markAllNotificationsRead } from '#lib/core/api/community.ts';
import { sleep } from '#lib/core/helpers.ts';
import { PagedList } from '#lib/core/lists/paged-list.svelte.ts';
import type { Notification } from '#lib/core/records.ts';
import { notifications } from '#lib/core/stores.ts';
import { showGenericError } from '#lib/core/notice.ts';
import { announceNews } from './announce.ts';
import { markPublished, publishNewest, readOf, withReadMark } from './published.ts';

/** Maximum time to wait for new notifications when the popup opens. */
const PATIENCE_MS = 1500;

/**
 * Notifications displayed in the popup. New ones that arrive while it is open are added the next time or
 * when the user marks all as read, so that the list doesn't move unexpectedly.
 */
export class NotificationList {
	readonly pages = new PagedList<Notification>({
		sortValueOf: ({ createdAt }) => createdAt,
		load: async ({ lastItemId, lastItemSortField }) => {
			if (lastItemId) {
				return getNotifications({ lastItemId, lastItemSort: lastItemSortField as string });
			}
			const newest = getNotifications({});
			const told = newest.then(({ error, data }) => {
				if (error) return;
				publishNewest(data.page);
				void announceNews();
			});
			if (get(notifications).length === 0) return newest;
			await Promise.race([told, sleep(PATIENCE_MS)]);
			// The total number is unknown until the next page is loaded.
			return {
				data: { page: get(notifications), totalItems: Infinity },
				error: false,
				statusCode: 200
			};
		}
	});
	tab = $state('general');
	/** Undefined while loading. */
	showUpdateCard = $state<boolean>();
	marking = $state(false);

	readonly #published = fromStore(notifications);
	readonly #readElsewhere = $derived(readOf(this.#published.current));
	readonly items = $derived(
		this.pages.items.map((one) =>
			!one.read && this.#readElsewhere.includes(one._id) ? { ...one, read: true } : one
		)
	);

	/** Marks one notification as read, or all of them without `id`. */
	markRead(id?: string): void {
		this.pages.items = withReadMark(this.pages.items, id);
		markPublished(id);
	}

	async markAllRead(): Promise<void> {
		if (this.marking) return;
		this.marking = true;
		const { error } = await markAllNotificationsRead();
		this.marking = false;
		if (error) return showGenericError();
		this.markRead();
		// Shows notifications that have arrived in the meantime: the service has marked them, too.
		void this.pages.refresh();
	}
}
