import { get } from 'svelte/store';
import { PUBLIC_SOCIAL_URL } from '#lib/core/config.ts';
import { toNotification } from '#lib/core/api/shapes.ts';
import { logged, notifications } from '#lib/core/stores.ts';
import { announceNews } from './announce.ts';
import type { NotificationWorkerReply, NotificationWorkerRequest } from './notification-workers.ts';
import { publishNewest, publishNews } from './published.ts';

const PERIOD_MS = 180_000;

let notificationsWorker: Worker | undefined;
let timer: ReturnType<typeof setInterval> | undefined;
/**
 * True after the first report of the current worker. Until then, the store contains notifications of the
 * previous one.
 */
let reported = false;

const knownNotifications = () => (reported ? get(notifications) : []);

/** Starts polling for notifications. */
export function startNotificationsWorker(): void {
	notificationsWorker ??= new Worker(new URL('./notification-workers.ts', import.meta.url), {
		type: 'module'
	});
	notificationsWorker.onmessage = ({ data }) => data && handleNotificationsReply(data);
	clearInterval(timer);
	postNotificationsRequest();
	timer = setInterval(postNotificationsRequest, PERIOD_MS);
}

export function stopNotificationsWorker(): void {
	clearInterval(timer);
	if (!notificationsWorker) return;
	notificationsWorker.onmessage = null;
	notificationsWorker.terminate();
	notificationsWorker = undefined;
	reported = false;
}

function postNotificationsRequest(): void {
	const token = get(logged);
	if (!token) return;
	notificationsWorker?.postMessage({
		api_url: PUBLIC_SOCIAL_URL,
		headers: { Authorization: `Bearer ${token}` },
		notifications: knownNotifications()
	} satisfies NotificationWorkerRequest);
}

function handleNotificationsReply({ newNotifications, hasGap }: NotificationWorkerReply) {
	(hasGap ? publishNewest : publishNews)(newNotifications.map(toNotification));
	reported = true;
	void announceNews();
}
