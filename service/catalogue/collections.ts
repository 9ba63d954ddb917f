import type { User } from '../accounts/model.ts';
import { currentUser, listOf, paramsOf, queryOf, type Query } from '../calls.ts';
import { fail, main, type Routes } from '../http.ts';
import type { State } from '../state.ts';
import { bestOf, homeRows, ranking, search, type Carousel } from './home-rows.ts';
import { cardView } from './views.ts';

type Constraint = Parameters<typeof search>[2];

/** What each collection page is limited to. */
const collections: Record<string, Constraint> = {
	comics: { categories: ['Comics'] },
	manga: { categories: ['Manga'] },
	italiano: { categories: ['Italiano'] },
	mirovale: { editors: ['Mirovale'] },
	subscription: { availability: 'subscription' },
	tuonoblu: { editors: ['Tuonoblu'] },
	lanterna: { editors: ['Casa Lanterna'] },
	trombolino: { categories: ['Trombolino'] },
	kessandra: { tags: ['Kessandra'] }
};

const moods: [title: string, genres: string[]][] = [
	['Per ridere', ['Commedia', 'Umoristico']],
	['Con il fiato sospeso', ['Thriller', 'Mistero', 'Horror', 'Poliziesco']],
	['Mondi lontani', ['Fantasy', 'Fantascienza']],
	['Cuore in gola', ['Romantico', 'Drammatico']],
	['Adrenalina', ['Azione', 'Avventura', 'Sportivo']]
];

function collectionRows(state: State, constraint: Constraint): Carousel[] {
	const rows = [
		ranking(state, 'I più amati', 'popularity', constraint),
		...moods.map(([title, genres]) => search(state, title, { ...constraint, genres })),
		ranking(state, 'I più votati', 'ranking', constraint)
	];
	return rows.filter(({ series }) => (series as unknown[]).length > 0);
}

function rowsOf(state: State, name: string, viewer?: User): Carousel[] {
	if (name === 'home') return homeRows(state, viewer);
	if (!Object.hasOwn(collections, name)) fail(404, 'COLLECTION_ERROR.COLLECTION_NOT_FOUND');
	return collectionRows(state, collections[name]!);
}

/** Kinds whose row loads its own series, and so must be whole from the start. */
function isSelfLoading({ kind, layout }: Carousel): boolean {
	return (
		['carouselSeries', 'carouselRanking', 'carouselCollection'].includes(kind) ||
		(kind === 'carouselPlaylist' && layout === 'single')
	);
}

const countOf = (query: Query, key: string) => Math.max(0, Number(listOf(query[key])[0]) || 0);

export const collectionRoutes: Routes = (app, state) => {
	app.get(`${main}/collections/:name/rows`, (request) => {
		const rows = rowsOf(state, paramsOf(request).name!, currentUser(request));
		const query = queryOf(request);
		const first = countOf(query, 'row');
		const limit = countOf(query, 'limit') || 3;
		const entries = rows.map((carousel, row) => ({ row, carousel }));
		if (first > 0) return { carousels: entries.slice(first, first + limit) };
		// The first answer names every row of the page; the further ones are completed when seen.
		return {
			carousels: entries.map(({ row, carousel }) => {
				const { kind, layout } = carousel;
				const whole = row < limit || isSelfLoading(carousel);
				return { row, carousel: whole ? carousel : { kind, layout } };
			})
		};
	});

	/** The partner's own page. */
	app.get(`${main}/mirovale`, (request) => {
		const user = currentUser(request);
		const section = (title: string, constraint: Constraint) => ({
			section: {
				title,
				series: bestOf(state, 'popularity', { editors: ['Mirovale'], ...constraint }, 12).map(
					(serie) => cardView(state, serie, user)
				)
			}
		});
		const query = queryOf(request);
		const first = countOf(query, 'row');
		const sections = [
			section('In vetrina', {}),
			...moods.map(([title, genres]) => section(title, { genres }))
		];
		return { layout: sections.slice(first, first + (countOf(query, 'limit') || 10)) };
	});
};
