import { get } from 'svelte/store';
import { distinctBy } from '#lib/core/helpers.ts';
import type { Notification } from '#lib/core/records.ts';
import { notifications, unreadNotifications } from '#lib/core/stores.ts';

/** Updates the global stores. `list` must be sorted, newest first. */
function publish(list: Notification[]): void {
	notifications.set(list);
	unreadNotifications.set(list.filter(({ read }) => !read).length);
}

/**
 * Adds new notifications to the store. Of duplicates, the stored record is kept, because it contains the
 * read mark.
 */
export const publishNews = (news: Notification[]) =>
	publish(distinctBy([...news, ...get(notifications)], ({ _id }) => _id));

/**
 * Replaces the stored notifications by a complete first page of the service. Read marks of this device
 * are kept, because their request may be pending.
 */
export function publishNewest(page: Notification[]): void {
	const read = new Set(readOf(get(notifications)));
	publish(page.map((one) => (read.has(one._id) ? { ...one, read: true } : one)));
}

/** Returns the IDs of read notifications. */
export const readOf = (list: Notification[]) =>
	list.filter(({ read }) => read).map(({ _id }) => _id);

/** Marks one notification as read, or all of them without `id`, in the global store. */
export function markPublished(id?: string): void {
	publish(withReadMark(get(notifications), id));
}

export function withReadMark(list: Notification[], id?: string): Notification[] {
	return list.map((one) => (id === undefined || one._id === id ? { ...one, read: true } : one));
}
