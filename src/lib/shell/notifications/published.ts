import { get } from 'svelte/store';
import { distinctBy } from '#lib/core/helpers.ts';
import type { Notification } from '#lib/core/records.ts';
import { notifications, unreadNotifications } from '#lib/core/stores.ts';

/** Gives the whole app the newest notifications, newest first. */
function publish(list: Notification[]): void {
	notifications.set(list);
	unreadNotifications.set(list.filter(({ read }) => !read).length);
}

/** Answers that cross each other bring the same records; the known ones hold the read marks. */
export const publishNews = (news: Notification[]) =>
	publish(distinctBy([...news, ...get(notifications)], ({ _id }) => _id));

/**
 * The service's newest take the place of what was known: others may lie between them, and another device
 * may have read some. What was read on this one may still be on its way to the service.
 */
export function publishNewest(page: Notification[]): void {
	const read = new Set(readOf(get(notifications)));
	publish(page.map((one) => (read.has(one._id) ? { ...one, read: true } : one)));
}

/** The ids of those that were read. */
export const readOf = (list: Notification[]) =>
	list.filter(({ read }) => read).map(({ _id }) => _id);

/** Marks the notification of an id, or all of them, in what the whole app knows. */
export function markPublished(id?: string): void {
	publish(withReadMark(get(notifications), id));
}

export function withReadMark(list: Notification[], id?: string): Notification[] {
	return list.map((one) => (id === undefined || one._id === id ? { ...one, read: true } : one));
}
