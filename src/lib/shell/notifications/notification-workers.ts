/** Web worker that polls for new notifications and reports them. */
import { decode } from '#lib/core/api/decode.ts';
import type { RawNotification } from '#lib/core/api/shapes.ts';
import type { Notification, Page } from '#lib/core/records.ts';

/** Request timeout in ms. Hanging requests would block the connections of the browser. */
const LIMIT_MS = 30_000;

export interface NotificationWorkerRequest {
	/** Base URL of the community service. */
	api_url: string;
	headers: { Authorization: string };
	notifications: Notification[];
}

export interface NotificationWorkerReply {
	/** Newest first; never empty. */
	newNotifications: RawNotification[];
	total: number;
	/**
	 * True if all notifications in the response are new, so that the next page may contain further new
	 * ones.
	 */
	hasGap: boolean;
}

type Answer = Partial<Page<RawNotification>> & { error?: unknown };

addEventListener('message', async ({ data }: MessageEvent<NotificationWorkerRequest>) => {
	const { api_url, headers, notifications = [] } = data;
	if (!api_url) return;
	try {
		const signal = AbortSignal.timeout(LIMIT_MS);
		const response = await fetch(`${api_url}/notification`, { headers, signal });
		const { error, page = [], totalItems = 0 } = decode(await response.text()) as Answer;
		if (error) return;
		const known = new Set(notifications.map(({ _id }) => _id));
		const newNotifications = page.filter(({ _id }) => !known.has(_id));
		if (newNotifications.length === 0) return;
		const hasGap = newNotifications.length === page.length;
		postMessage({ newNotifications, total: totalItems, hasGap } satisfies NotificationWorkerReply);
	} catch {
		// Errors are ignored, because the next poll tries again.
	}
});
