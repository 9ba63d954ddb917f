import { filterOf } from '../request.ts';
import { matches } from '../catalogue/search.ts';
import { main, type Routes } from '../http.ts';
import { sortedPage } from '../pagination.ts';
import { findSerie } from '../state.ts';

interface CharacterFilter {
	name?: string;
	/** Limits the list to the characters of one series. */
	seriesId?: string;
}

export const characterRoutes: Routes = (app, state) => {
	app.post(`${main}/characters/all`, (request) => {
		const filter = filterOf<CharacterFilter>(request);
		const serie = filter.seriesId ? findSerie(state, filter.seriesId) : undefined;
		const found = state.characters.filter(
			(one) =>
				matches(one.name, filter.name) &&
				(!filter.seriesId || one.series.some(({ _id }) => _id === serie?._id))
		);
		return sortedPage(request, found, { name: 'name' }, { field: 'name' });
	});
};
