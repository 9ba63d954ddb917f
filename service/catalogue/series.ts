/*
 * Answers requests about single series and carries out what a signed-in user does with one, such
 * as wishing for a format, following it or recommending it. The read routes look up the series by
 * the path name in the address and hand it to the view functions. The wish, follow and recommend
 * routes get the user, check the input and change the shared `state` last, so a call that `fail`
 * ends leaves no partial change.
 */
import type { FastifyRequest } from 'fastify';
import {
	bodyOf,
	currentUser,
	paramsOf,
	requireText,
	requireUser,
	serieNamed,
	userNamed
} from '../request.ts';
import { fail, main, type Routes } from '../http.ts';
import { findRecord, libraryData } from '../library/records.ts';
import { notify } from '../social/people.ts';
import { findSerie, serieSummary, userSummary } from '../state.ts';
import type { Serie } from './model.ts';
import { cardView, detailView, volumesOf, wishesOf } from './views.ts';

export function serieOf(request: FastifyRequest): Serie {
	return serieNamed(request.server.state, paramsOf(request).pathName);
}

export const seriesRoutes: Routes = (app, state) => {
	const path = `${main}/series/:pathName`;

	app.get(path, (request) => detailView(state, serieOf(request), currentUser(request)));

	app.get(`${path}/volumes`, (request) => {
		const serie = serieOf(request);
		return { volumes: volumesOf(state, serie), editions: serie.editions };
	});

	app.get(`${path}/popup/v3`, (request) => {
		const serie = serieOf(request);
		const user = currentUser(request);
		const { _id, endDate, officialGroup } = serie;
		return {
			_id,
			endDate,
			officialGroup,
			userData: libraryData(state, user, serie),
			...wishesOf(state, serie, user)
		};
	});

	app.get(`${path}/popup/v2`, (request) =>
		detailView(state, serieOf(request), currentUser(request))
	);

	app.get(`${path}/counts`, (request) => {
		const { pathName, officialGroup } = serieOf(request);
		const board = officialGroup.seriesDiscussion._id;
		// Reviews without a text are left out, and so are threads that have a `thread` of their
		// own, whereas `volumesOf` counts those too.
		return {
			reviews: state.reviews.filter((one) => one.pathName === pathName && one.text).length,
			comments: state.threads.filter((one) => one.entityId === board && !one.thread).length
		};
	});

	app.get(`${path}/related`, (request) => {
		const user = currentUser(request);
		// The `!` relies on `related` naming only series that exist in the state; `cardView` would
		// throw on a missing one.
		return serieOf(request)
			.related.map((pathName) => findSerie(state, pathName)!)
			.map((serie) => cardView(state, serie, user));
	});

	app.post(`${path}/wish`, (request) => {
		const user = requireUser(request);
		const { pathName } = serieOf(request);
		const body = bodyOf<Record<'wishDigital' | 'wishPaper', string>>(request);
		// Only the value 'add' counts, so this route can't take a wish back. {wishPaper: 'add'}
		// gives ['wishPaper'], and a body that adds neither format ends with 400.
		const formats = (['wishDigital', 'wishPaper'] as const).filter((key) => body[key] === 'add');
		if (!formats.length) fail(400, 'BAD_REQUEST.WISH');
		for (const format of formats) {
			const known = state.formatWishes.some(
				(wish) => wish.userId === user._id && wish.pathName === pathName && wish.format === format
			);
			// Wishing again changes nothing, so this route adds no second entry for the same user,
			// series and format.
			if (!known) state.formatWishes.push({ userId: user._id, pathName, format });
		}
	});

	/** Changes the same records as following a series in the calendar. */
	app.post(`${main}/series/follow`, (request) => {
		const user = requireUser(request);
		const { action, seriesId } = bodyOf<{ action: string; seriesId: string }>(request);
		const serie = serieNamed(state, seriesId);
		if (action !== 'follow' && action !== 'unfollow') fail(400, 'BAD_REQUEST.ACTION');
		// The old interest goes for both actions, so following twice still leaves one entry.
		state.interests = state.interests.filter(
			({ userId, topic }) => userId !== user._id || topic !== serie._id
		);
		if (action === 'follow') state.interests.push({ userId: user._id, topic: serie._id });
	});

	app.post(`${main}/series/recommend/:userId`, (request) => {
		const user = requireUser(request);
		const body = bodyOf<{ seriesPath: string; message: string }>(request);
		const friend = userNamed(state, paramsOf(request).userId);
		const serie = serieNamed(state, body.seriesPath);
		// Looks in the library of the friend, not of the sender. A dropped series has an error
		// code of its own.
		const record = findRecord(state, friend, serie.pathName);
		if (record) {
			const dropped = record.status === 'drop';
			fail(409, `SERIES_ERROR.SERIES_${dropped ? 'IN_AVOID_SERIES' : 'ALREADY_IN_LIBRARY'}`);
		}
		// Earlier recommendations are recognised by the stored notifications alone. This needs
		// `_id` and `pathName` in the summaries passed to `notify` below; without them the same
		// series could be recommended again.
		const known = state.notifications.some(
			({ userId, kind, data }) =>
				userId === friend._id &&
				kind === 'friend_recommendation' &&
				(data.user as { _id?: string })?._id === user._id &&
				(data.series as { pathName?: string })?.pathName === serie.pathName
		);
		if (known) fail(409, 'SERIES_ERROR.CANNOT_RECOMMEND_TWICE');
		const title = `${user.username} ti consiglia "${serie.title.it}"`;
		notify(state, friend._id, 'friend_recommendation', title, body.message ?? '', {
			user: userSummary(user),
			series: serieSummary(serie)
		});
	});

	app.post(`${main}/series/banner-report`, (request) => {
		requireText(bodyOf<{ seriesPath: string }>(request).seriesPath, 'seriesPath');
	});
};
