import { get } from 'svelte/store';
import { markNotificationRead } from '#lib/core/api/community.ts';
import { PUBLIC_SOCIAL_URL } from '#lib/core/config.ts';
import { toNotification } from '#lib/core/api/shapes.ts';
import { t } from '#lib/core/i18n/i18n.ts';
import type { Notification } from '#lib/core/records.ts';
import { logged, notifications } from '#lib/core/stores.ts';
import { showToast } from '#lib/core/toast.ts';
import type { NotificationWorkerReply, NotificationWorkerRequest } from './notification-workers.ts';
import { markPublished, publishNewest, publishNews } from './published.ts';
import { keepSurvey, refreshSurveyFab } from './survey.ts';

const PERIOD_MS = 180_000;

let notificationsWorker: Worker | undefined;
let timer: ReturnType<typeof setInterval> | undefined;
/** The running worker has reported; until then the app shows what an earlier one left. */
let reported = false;

const knownNotifications = () => (reported ? get(notifications) : []);

/** Keeps the notifications up to date, from now on until it is stopped. */
export function startNotificationsWorker(): void {
	notificationsWorker ??= new Worker(new URL('./notification-workers.ts', import.meta.url), {
		type: 'module'
	});
	notificationsWorker.onmessage = ({ data }) => data && void handleNotificationsReply(data);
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

async function handleNotificationsReply({ newNotifications, hasGap }: NotificationWorkerReply) {
	(hasGap ? publishNewest : publishNews)(newNotifications.map(toNotification));
	reported = true;

	const known = get(notifications);
	// Nobody waits for the service: the user may have signed out when it answers.
	known
		.filter(({ kind, read }) => kind === 'achievement_unlocked' && !read)
		.forEach(announceChallenge);
	const surveys = known.filter(({ kind }) => kind === 'survey');
	if (surveys.length === 0) return;
	await keepSurvey(surveys);
	void refreshSurveyFab();
}

async function announceChallenge({ _id, text }: Notification) {
	showToast({
		message: get(t)('ctx.notifications.challenge_completed'),
		description: text,
		type: 'achievement_unlocked',
		duration: 'long'
	});
	const { error } = await markNotificationRead({ notificationId: _id });
	if (!error) markPublished(_id);
}
