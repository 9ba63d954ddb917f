/*
 * Answers requests for the carousel rows of the home page or a named collection, and for the
 * sections of one editor's page. For a collection, the table entry's selection is applied to each
 * row except the banner, rows that come out too short are dropped, and the route then numbers the
 * remaining rows and pages them by `row` and `limit`. Rows are built anew for each request, so a
 * row keeps its number between two requests only as long as `state` yields the same rows.
 */
import type { User } from '../accounts/model.ts';
import { currentUser, listOf, paramsOf, queryOf, type Query } from '../request.ts';
import { fail, main, type Routes } from '../http.ts';
import type { State } from '../state.ts';
import {
	bestOf,
	emphasis,
	homeRows,
	newVolumes,
	ranking,
	search,
	type Carousel,
	type Selection
} from './home-rows.ts';
import { cardView } from './views.ts';

interface Collection {
	/**
	 * Applies to every row except the banner, whose series is named by `star` alone.
	 */
	only: Selection;
	/** Path name of the series that is promoted with a banner. */
	star: string;
	rows: [title: string, selection: Selection][];
}

/**
 * The keys are the values of `:name` in the rows route; `home` can't be one, because `rowsOf`
 * handles it first. Each `star` must exist in the state, since `emphasis` reads that series
 * without a check.
 */
const collections: Record<string, Collection> = {
	comics: {
		only: { categories: ['Comics'] },
		star: 'sotto-la-neve-i-draghi',
		rows: [
			['Mantelli stirati male', { subgenres: ['Supereroi'] }],
			['Pioggia, neon e un caso aperto', { subgenres: ['Noir', 'Giallo'] }],
			['Tutti a bordo', { subgenres: ['Pirati'] }]
		]
	},
	manga: {
		only: { categories: ['Manga'] },
		star: 'la-spadaccina-miope',
		rows: [
			['Suona la campanella', { subgenres: ['Scolastico'] }],
			['Risvegliarsi altrove', { subgenres: ['Isekai'] }],
			['Per chi ha già un affitto da pagare', { subgenres: ['Seinen', 'Josei'] }]
		]
	},
	italiano: {
		only: { categories: ['Italiano'] },
		star: 'condominio-vesuvio',
		rows: [
			['Qui si conoscono tutti', { subgenres: ['Paese'] }],
			['Pranzi della domenica', { subgenres: ['Famiglia'] }],
			['Chi è stato?', { subgenres: ['Giallo'] }]
		]
	},
	mirovale: {
		only: { editors: ['Mirovale'] },
		star: 'cuore-a-bassa-batteria',
		rows: [
			['Un episodio e poi dormo', { subgenres: ['Slice of life'] }],
			['Amori in pausa caffè', { subgenres: ['Colleghi'] }],
			['Incantesimi sotto casa', { subgenres: ['Fantasy urbano'] }]
		]
	},
	subscription: {
		only: { availability: 'subscription' },
		star: 'il-robot-che-temeva-i-temporali',
		rows: [
			['Comincia da qui', { tags: ['Per iniziare'] }],
			['Finiti prima di cena', { tags: ['Letture brevi'] }],
			['Con un premio sullo scaffale', { tags: ['Premiati'] }]
		]
	},
	tuonoblu: {
		only: { editors: ['Tuonoblu'] },
		star: 'capitan-ritardo',
		rows: [
			['Eroi con orari difficili', { subgenres: ['Supereroi'] }],
			['Fuori orbita', { subgenres: ['Spazio'] }]
		]
	},
	lanterna: {
		only: { editors: ['Casa Lanterna'] },
		star: 'ferro-e-cannella',
		rows: [
			['Tutte le rotte di Kessandra', { tags: ['Kessandra'] }],
			['Vapore e bulloni', { subgenres: ['Steampunk'] }]
		]
	},
	girandola: {
		only: { categories: ['Girandola'] },
		star: 'corso-di-volo-per-pinguini',
		rows: [
			['Zampe, code e baffi', { subgenres: ['Animali'] }],
			['Amici per la merenda', { subgenres: ['Amicizia'] }],
			['Fuori, all’aria aperta', { subgenres: ['Natura'] }]
		]
	},
	kessandra: {
		only: { tags: ['Kessandra'] },
		star: 'kessandra-le-rotte-perdute',
		rows: [['Con la bussola rotta', { genres: ['Avventura', 'Azione'] }]]
	}
};

/**
 * Used by every collection and by the editor's page, so these rows select by `genres` alone, a key
 * that no `only` above contains.
 */
const moods: Collection['rows'] = [
	['Per ridere', { genres: ['Commedia', 'Umoristico'] }],
	['Con il fiato sospeso', { genres: ['Thriller', 'Mistero', 'Horror', 'Poliziesco'] }],
	['Mondi lontani', { genres: ['Fantasy', 'Fantascienza'] }],
	['Cuore in gola', { genres: ['Romantico', 'Drammatico'] }],
	['Adrenalina', { genres: ['Azione', 'Avventura', 'Sportivo'] }]
];

/** Rows with fewer series are left out, since they look broken. */
const fewest = 3;

function collectionRows(state: State, { only, star, rows }: Collection): Carousel[] {
	// The row's selection is spread last and replaces a criterion of the same name in `only`. With
	// `categories: ['Comics']`, a row with `subgenres: ['Pirati']` keeps both, but a row with its
	// own `categories` would reach outside the collection.
	const searches = (list: Collection['rows']) =>
		list.map(([title, selection]) => search(state, title, { ...only, ...selection }));
	const all = [
		ranking(state, 'I più amati', 'popularity', only),
		newVolumes(state, only),
		...searches(rows),
		emphasis(state, star, { bannerFormat: 'base', buttonType: 'primary' }),
		...searches(moods),
		ranking(state, 'I più votati', 'ranking', only)
	];
	// The banner holds a single series and would never reach the minimum, so it is exempt. All the
	// other builders used here set `series`, which `series!` relies on.
	return all.filter(({ layout, series }) => layout === 'banner' || series!.length >= fewest);
}

function rowsOf(state: State, name: string, viewer?: User): Carousel[] {
	if (name === 'home') return homeRows(state, viewer);
	// Checking own keys keeps inherited names such as `toString` from being taken for a
	// collection.
	if (!Object.hasOwn(collections, name)) fail(404, 'COLLECTION_ERROR.COLLECTION_NOT_FOUND');
	return collectionRows(state, collections[name]!);
}

/** Whether the app requests the series of the row itself, for which it needs all fields of the row. */
function isSelfLoading({ kind, layout }: Carousel): boolean {
	return (
		['carouselSeries', 'carouselRanking', 'carouselCollection'].includes(kind) ||
		(kind === 'carouselPlaylist' && layout === 'single')
	);
}

/**
 * Missing or unreadable numbers become 0, and so do negative ones: "abc" gives NaN, then 0, and
 * "-4" is raised to 0. Callers use `||` to turn that 0 into their default.
 */
const countOf = (query: Query, key: string) => Math.max(0, Number(listOf(query[key])[0]) || 0);

export const collectionRoutes: Routes = (app, state) => {
	app.get(`${main}/collections/:name/rows`, (request) => {
		const rows = rowsOf(state, paramsOf(request).name!, currentUser(request));
		const query = queryOf(request);
		const first = countOf(query, 'row');
		const limit = countOf(query, 'limit') || 3;
		// The number is attached before any slicing, so a later page still reports the position in
		// the full list.
		const entries = rows.map((carousel, row) => ({ row, carousel }));
		// Later pages hold whole rows: `row=3&limit=2` returns rows 3 and 4, and a start past the
		// end returns an empty list.
		if (first > 0) return { carousels: entries.slice(first, first + limit) };
		// The first response lists all rows, but rows after `limit` only with their kind: the app loads them
		// when they become visible.
		return {
			carousels: entries.map(({ row, carousel }) => {
				const { kind, layout } = carousel;
				// With the default limit of 3, rows 0 to 2 are whole. A review row at position 13
				// shrinks to its kind, while a ranking at 12 stays whole.
				const whole = row < limit || isSelfLoading(carousel);
				return { row, carousel: whole ? carousel : { kind, layout } };
			})
		};
	});

	app.get(`${main}/mirovale`, (request) => {
		const user = currentUser(request);
		const section = (title: string, selection: Selection) => ({
			section: {
				title,
				series: bestOf(state, 'popularity', { editors: ['Mirovale'], ...selection }, 12).map(
					(serie) => cardView(state, serie, user)
				)
			}
		});
		const query = queryOf(request);
		const first = countOf(query, 'row');
		const sections = [
			section('In vetrina', {}),
			...moods.map(([title, selection]) => section(title, selection))
		];
		// There are six sections, so the default of 10 returns them all and `row=4` leaves the
		// last two. Sections without series are kept.
		return { layout: sections.slice(first, first + (countOf(query, 'limit') || 10)) };
	});
};
