import { bodyOf, paramsOf, requireText, requireUser } from '../request.ts';
import { fail, main, social, type Routes } from '../http.ts';
import { sortedPage } from '../pagination.ts';
import { findUser, userSummary } from '../state.ts';
import { notify } from './people.ts';

export const notificationRoutes: Routes = (app, state) => {
	app.get(`${social}/notification`, (request) => {
		const user = requireUser(request);
		const own = state.notifications
			.filter((one) => one.userId === user._id)
			.map(({ userId: _, ...notification }) => notification);
		const newest = { field: 'createdAt', direction: 'desc' };
		// Without notifications, the response has no `page`.
		return sortedPage(request, own, {}, newest, 20) ?? { totalItems: 0 };
	});

	app.put(`${social}/notification/read`, (request) => {
		const user = requireUser(request);
		const { notificationId } = bodyOf<{ notificationId: string }>(request);
		const notification =
			state.notifications.find((one) => one._id === notificationId && one.userId === user._id) ??
			fail(404, 'NOTIFICATION_ERROR.NOTIFICATION_NOT_FOUND');
		notification.read = true;
	});

	app.put(`${social}/notification/read/all`, (request) => {
		const user = requireUser(request);
		for (const one of state.notifications) if (one.userId === user._id) one.read = true;
	});

	app.post(`${main}/notifications/thanks/:username`, (request) => {
		const user = requireUser(request);
		const { transactionId } = bodyOf<{ transactionId: string }>(request);
		const giver = findUser(state, paramsOf(request).username ?? '');
		const gift = state.transactions.find(
			(one) => one._id === transactionId && one.userId === giver?._id && one.receiverId === user._id
		);
		if (!giver || !gift || giver === user) fail(404, 'TRANSACTION_ERROR.TRANSACTION_NOT_FOUND');
		if (gift.office?.thanked) fail(409, 'NOTIFICATION_ERROR.ALREADY_THANKED');
		gift.office = { ...gift.office, thanked: true };
		notify(state, giver._id, 'gift_thanks', user.username, 'Ti ringrazia per il regalo!', {
			user: userSummary(user)
		});
	});

	app.get(`${main}/notifications/token`, (request) => {
		const user = requireUser(request);
		return state.pushTokens
			.filter((one) => one.userId === user._id)
			.map(({ token, isActive }) => ({ token, isActive }));
	});

	app.post(`${main}/notifications/token`, (request) => {
		const user = requireUser(request);
		const token = requireText(
			bodyOf<{ notificationToken: string }>(request).notificationToken,
			'notificationToken'
		);
		// A device receives push messages only for the user who signed in last.
		const others = state.pushTokens.filter((one) => one.token !== token);
		state.pushTokens = [...others, { userId: user._id, token, isActive: true }];
	});
};
