import type { Routes } from '../http.ts';
import { activityRoutes } from './activities.ts';
import { adviceRoutes } from './advices.ts';
import { replyRoutes } from './replies.ts';
import { calendarRoutes } from './calendar.ts';
import { characterRoutes } from './characters.ts';
import { discussionRoutes } from './discussions.ts';
import { notificationRoutes } from './notifications.ts';
import { playlistRoutes } from './playlists.ts';
import { reactionRoutes } from './reactions.ts';
import { reviewRoutes } from './reviews.ts';
import { threadRoutes } from './threads.ts';
import { uploadRoutes } from './uploads.ts';

const areas: Routes[] = [
	reviewRoutes,
	reactionRoutes,
	threadRoutes,
	replyRoutes,
	discussionRoutes,
	characterRoutes,
	adviceRoutes,
	playlistRoutes,
	activityRoutes,
	notificationRoutes,
	calendarRoutes,
	uploadRoutes
];

export const socialRoutes: Routes = (app, state) => {
	for (const routes of areas) routes(app, state);
};
