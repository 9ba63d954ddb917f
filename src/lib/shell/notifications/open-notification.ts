/*
 * Handles a tap on a notification: it is marked as read on the service and in the caller's list,
 * then its target is determined from the current user and season and opened. Targets lead to a
 * page, a series, a popup, a survey or just a toast.
 */
import { goto } from '$app/navigation';
import { get } from 'svelte/store';
import { markNotificationRead } from '#lib/core/api/community.ts';
import { lightImpact } from '#lib/core/haptics.ts';
import { t } from '#lib/core/i18n/i18n.ts';
import type { Notification } from '#lib/core/records.ts';
import {
	seasonPassActive,
	seasonPassData,
	surveyPopupData,
	surveyPopupOpen,
	user
} from '#lib/core/stores.ts';
import { openAsOnlyPopup, openSerie } from '#lib/core/history/open-serie.ts';
import { showToast } from '#lib/core/toast.ts';
import { targetOf, type Target, type Viewer } from './kinds.ts';

/**
 * Reads the stores once, so the result doesn't follow later changes.
 */
export function getViewer(): Viewer {
	const { username, profileImage } = get(user);
	const pass = get(seasonPassData);
	return {
		username,
		profileImage,
		passIcon: pass ? pass.expIcon : undefined,
		passActive: get(seasonPassActive)
	};
}

/** Marks a notification as read and opens its target. */
export async function openNotification(
	notification: Notification,
	markRead: (id: string) => void
): Promise<void> {
	lightImpact();
	// Not awaited, so that a slow connection doesn't delay the target.
	void markNotificationRead({ notificationId: notification._id });
	markRead(notification._id);
	const target = targetOf(notification, getViewer());
	if (target) await follow(target);
}

async function follow(target: Target): Promise<void> {
	if ('page' in target) await goto(target.page);
	else if ('serie' in target) await openSerie(target.serie);
	else if ('toast' in target) showToast({ message: get(t)(target.toast) });
	else if ('survey' in target) {
		// The data is set first, so that the popup never opens with that of an earlier survey.
		surveyPopupData.set(target.survey);
		surveyPopupOpen.set(true);
	} else await openAsOnlyPopup(target.popup, target.replace);
}
