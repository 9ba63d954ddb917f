/*
 * Goes through the stored notifications within the "news" task, shows a toast for each unread
 * challenge and passes surveys on to be saved. The requests that mark challenges as read start
 * before the surveys are saved, and the task ends once both are done.
 */
import { get } from 'svelte/store';
import { markNotificationRead } from '#lib/core/api/community.ts';
import { t } from '#lib/core/i18n/i18n.ts';
import type { Notification } from '#lib/core/records.ts';
import { enqueue } from '#lib/core/saving/task-queue.ts';
import { notifications } from '#lib/core/stores.ts';
import { showToast } from '#lib/core/toast.ts';
import { markPublished } from './published.ts';
import { saveSurvey, refreshSurveyFab } from './survey.ts';

/** Shows toasts for completed challenges and stores new surveys. */
export const announceNews = (): Promise<void> =>
	enqueue('news', async () => {
		const known = get(notifications);
		const challenges = known.filter(({ kind, read }) => kind === 'achievement_unlocked' && !read);
		// Also marks the challenges as read, so that the next call doesn't announce them again.
		const announced = challenges.map(announceChallenge);
		const surveys = known.filter(({ kind }) => kind === 'survey');
		if (surveys.length > 0) {
			// Awaited, so that the refresh below starts after the surveys are saved.
			await saveSurvey(surveys);
			void refreshSurveyFab();
		}
		await Promise.all(announced);
	});

async function announceChallenge({ _id, text }: Notification) {
	showToast({
		message: get(t)('ctx.notifications.challenge_completed'),
		description: text,
		type: 'achievement_unlocked',
		duration: 'long'
	});
	const { error } = await markNotificationRead({ notificationId: _id });
	// If the request fails, the stored notification stays unread and a later call shows its toast
	// again.
	if (!error) markPublished(_id);
}
