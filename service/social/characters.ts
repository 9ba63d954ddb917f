import { bodyOf, cursorPage, main, queryOf, sorted, type Routes, type Sort } from '../http.ts';
import { findSerie } from '../state.ts';

interface CharacterFilter {
	name?: string;
	/** Characters of one serie. */
	seriesId?: string;
}

export const characterRoutes: Routes = (app, state) => {
	app.post(`${main}/characters/all`, (request) => {
		const { sort, filter = {} } = bodyOf<{ sort: Sort; filter: CharacterFilter }>(request);
		const name = filter.name?.toLowerCase() ?? '';
		const serie = filter.seriesId ? findSerie(state, filter.seriesId) : undefined;
		const found = state.characters.filter(
			(one) =>
				one.name.toLowerCase().includes(name) &&
				(!filter.seriesId || one.series.some(({ _id }) => _id === serie?._id))
		);
		const list = sorted(found, sort, { name: 'name' }, { field: 'name', direction: 'asc' });
		return cursorPage(list, queryOf(request), 'name');
	});
};
