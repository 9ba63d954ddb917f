/*
 * Fills the rows of the home page that depend on the signed-in user, and stores the tastes they
 * choose. Both rows follow the same path: select and sort from `state`, cut out a page by cursor,
 * then turn its entries into cards. The stored preferences feed the recommendations, together with
 * the genres of the user's library.
 */
import { bodyOf, listOf, requireUser } from '../request.ts';
import { cardView } from '../catalogue/views.ts';
import { main, type Routes } from '../http.ts';
import { cursorPage, mapPage } from '../pagination.ts';
import { findSerie } from '../state.ts';
import { findRecord } from './records.ts';

/** Personalised rows of the home page. */
export const homeRoutes: Routes = (app, state) => {
	app.post(`${main}/home/user/library/ongoing`, (request) => {
		const user = requireUser(request);
		// `filter` makes a new array, so the sorting leaves `state.library` in its own order.
		const records = state.library
			.filter(({ userId, status, format }) => {
				return userId === user._id && status === 'reading' && format.includes('digital');
			})
			.sort((a, b) => b.updatedAt.localeCompare(a.updatedAt));
		const list = cursorPage(request, records, 'updatedAt');
		// The app hides the row if the page is empty, but can't handle an empty response (204).
		if (!list) return { page: [], totalItems: records.length, totalPages: 0 };
		// Records whose series isn't found are left out, so a page can come out shorter than the
		// one cut by the cursor.
		const page = list.page.flatMap(({ _id, pathName, updatedAt }) => {
			const serie = findSerie(state, pathName);
			return serie ? [{ ...cardView(state, serie, user), libraryId: _id, updatedAt }] : [];
		});
		return { ...list, page };
	});

	app.get(`${main}/home/user/recommendation/vorlan`, (request) => {
		const user = requireUser(request);
		const liked = new Set<string>(state.preferences[user._id] ?? []);
		for (const { userId, pathName, status } of state.library) {
			// A dropped series says nothing about what the user likes, but it still isn't
			// recommended again below.
			if (userId !== user._id || status === 'drop') continue;
			findSerie(state, pathName)?.genres.forEach(({ _id }) => liked.add(_id));
		}
		// Counts matches: genres A and B with category C score 2 if A and C are liked.
		const taste = ({ genres, category }: (typeof state.series)[number]) =>
			[...genres, category].filter(({ _id }) => liked.has(_id)).length;
		// More matches come first; among equals the lower `popularity` number does, so 3 goes
		// before 9.
		const series = state.series
			.filter((serie) => serie.show && serie.digital && !findRecord(state, user, serie.pathName))
			.filter((serie) => serie.popularity > 0)
			.sort((a, b) => taste(b) - taste(a) || a.popularity - b.popularity);
		return mapPage(cursorPage(request, series, 'popularity', 15), (serie) =>
			cardView(state, serie, user)
		);
	});

	app.post(`${main}/home/user/preferences`, (request) => {
		const user = requireUser(request);
		const { genres, subgenres, categories } = bodyOf<Record<string, string[]>>(request);
		// One list holds all three kinds, as `taste` compares only ids. It replaces the earlier
		// choice.
		state.preferences[user._id] = [genres, subgenres, categories].flatMap(listOf);
		const account = state.accounts.find(({ userId }) => userId === user._id);
		if (account) account.welcomed = true;
	});
};
