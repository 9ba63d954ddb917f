import { bodyOf, currentUser, requireUser, serieNamed } from '../request.ts';
import { fail, main, type Routes } from '../http.ts';
import { findSerie, serieSummary } from '../state.ts';

export const calendarRoutes: Routes = (app, state) => {
	app.post(`${main}/calendar/details`, (request) => {
		const { filter } = bodyOf<{ filter: { startDate: string; endDate: string } }>(request);
		const from = Date.parse(filter?.startDate ?? '');
		const to = Date.parse(filter?.endDate ?? '');
		if (Number.isNaN(from) || Number.isNaN(to)) fail(400, 'BAD_REQUEST.FILTER');
		const within = (date: string) => Date.parse(date) >= from && Date.parse(date) <= to;
		return state.calendar.flatMap((event) => {
			const dates = event.dates.filter(({ startDate }) => within(startDate));
			return dates.length ? [{ ...event, dates }] : [];
		});
	});

	app.get(`${main}/calendar/interests`, (request) => {
		const user = currentUser(request);
		return state.interests
			.filter((one) => one.userId === user?._id)
			.map(({ topic }) => {
				const serie = findSerie(state, topic);
				return { topic, series: serie && serieSummary(serie) };
			});
	});

	app.post(`${main}/calendar/interests`, (request) => {
		const user = requireUser(request);
		const { topicId } = bodyOf<{ topicId: string }>(request);
		const topic = serieNamed(state, topicId)._id;
		const known = state.interests.some((one) => one.userId === user._id && one.topic === topic);
		if (!known) state.interests.push({ userId: user._id, topic });
	});

	app.delete(`${main}/calendar/interests`, (request) => {
		const user = requireUser(request);
		const { topicId } = bodyOf<{ topicId: string }>(request);
		state.interests = state.interests.filter(
			(one) => one.userId !== user._id || one.topic !== topicId
		);
	});
};
