/** Runs beside the app: asks for the newest notifications and reports those not yet known. */
import { decode } from '#lib/core/api/decode.ts';
import type { RawNotification } from '#lib/core/api/shapes.ts';
import type { Notification, Page } from '#lib/core/records.ts';

/** Calls without an answer would pile up, and keep others from being sent. */
const LIMIT_MS = 30_000;

export interface NotificationWorkerRequest {
	/** The base of the social service. */
	api_url: string;
	headers: { Authorization: string };
	notifications: Notification[];
}

export interface NotificationWorkerReply {
	/** Newest first, never empty. */
	newNotifications: RawNotification[];
	total: number;
	/** No known one was among the newest: others may lie between them. */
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
		// Without a connection or an answer: the next request tries again.
	}
});
