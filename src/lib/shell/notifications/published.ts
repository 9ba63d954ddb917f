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
export const publishNews = (news: Notification[], known = get(notifications)) =>
	publish(distinctBy([...news, ...known], ({ _id }) => _id));

/** Marks the notification of an id, or all of them, in what the whole app knows. */
export function markPublished(id?: string): void {
	publish(withReadMark(get(notifications), id));
}

export function withReadMark(list: Notification[], id?: string): Notification[] {
	return list.map((one) => (id === undefined || one._id === id ? { ...one, read: true } : one));
}
