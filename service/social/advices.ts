import { bodyOf, currentUser, listOf, paramsOf, requireUser, serieNamed } from '../request.ts';
import type { Serie } from '../catalogue/model.ts';
import { fail, main, type Routes } from '../http.ts';
import { cursorPage } from '../pagination.ts';
import { findSerie, type State } from '../state.ts';

const most = 50;

/** Series in a list of recommendations. */
function advised({ _id, pathName, title, coverImage, category }: Serie) {
	return { _id, pathName, name: title.it, title, coverImage, category };
}

function ownAdvices(state: State, userId: string | undefined, pathName: string) {
	const own = state.advices.find((one) => one.userId === userId && one.pathName === pathName);
	return (own?.seriesAdvised ?? []).flatMap((path) => {
		const serie = findSerie(state, path);
		return serie ? [advised(serie)] : [];
	});
}

export const adviceRoutes: Routes = (app, state) => {
	app.get(`${main}/series/:pathName/advices`, (request) => {
		const { pathName } = paramsOf(request);
		const votes = new Map<string, number>();
		for (const advice of state.advices) {
			if (advice.pathName !== pathName) continue;
			for (const path of advice.seriesAdvised) votes.set(path, (votes.get(path) ?? 0) + 1);
		}
		const list = [...votes]
			.sort(([, one], [, other]) => other - one)
			.flatMap(([path, totalUsers]) => {
				const serie = findSerie(state, path);
				return serie ? [{ ...advised(serie), totalUsers }] : [];
			});
		return (
			cursorPage(request, list, 'name', 50) ??
			(list.length ? undefined : fail(404, 'SERIES_ERROR.SERIES_HAS_NO_ADVICES'))
		);
	});

	app.get(`${main}/series/:pathName/advices/my`, (request) =>
		ownAdvices(state, currentUser(request)?._id, paramsOf(request).pathName ?? '')
	);

	app.put(`${main}/series/:pathName/advices`, (request) => {
		const user = requireUser(request);
		const serie = serieNamed(state, paramsOf(request).pathName);
		const asked = listOf(bodyOf<{ seriesAdvised: string[] }>(request).seriesAdvised);
		const seriesAdvised = [...new Set(asked)]
			.filter((path) => path !== serie.pathName && findSerie(state, path))
			.slice(0, most);
		const { pathName } = serie;
		state.advices = state.advices.filter(
			(one) => one.userId !== user._id || one.pathName !== pathName
		);
		if (seriesAdvised.length) state.advices.push({ userId: user._id, pathName, seriesAdvised });
	});
};
