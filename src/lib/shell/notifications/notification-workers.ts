/** Runs beside the app: asks for the newest notifications and reports those not yet known. */
import type { Notification, Page } from '#lib/core/records.ts';

export interface NotificationWorkerRequest {
	/** The base of the social service. */
	api_url: string;
	headers: { Authorization: string };
	notifications: Notification[];
}

export interface NotificationWorkerReply {
	/** Newest first, never empty. */
	newNotifications: Notification[];
	total: number;
}

type Answer = Partial<Page<Notification>> & { error?: unknown };

addEventListener('message', async ({ data }: MessageEvent<NotificationWorkerRequest>) => {
	const { api_url, headers, notifications = [] } = data;
	if (!api_url) return;
	try {
		const response = await fetch(`${api_url}/notification`, { headers });
		const { error, page = [], totalItems = 0 }: Answer = await response.json();
		if (error) return;
		const known = new Set(notifications.map(({ _id }) => _id));
		const newNotifications = page.filter(({ _id }) => !known.has(_id));
		if (newNotifications.length === 0) return;
		postMessage({ newNotifications, total: totalItems } satisfies NotificationWorkerReply);
	} catch {
		// Without a connection or an answer: the next request tries again.
	}
});
