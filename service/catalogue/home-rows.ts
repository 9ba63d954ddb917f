/*
 * Builds the rows of the home page and supplies the row builders that collections share. In most
 * rows a `Selection` passes through `fits` into `bestOf`, which orders the matching series by a
 * chart, and the builder then reduces them to ids and path names. Automatic rows also carry the
 * same selection as `filters`, so the row and its full list must be built from one query. Lists
 * from the shared `state` are filtered into new arrays before they are sorted, which leaves the
 * order in `state` untouched.
 */
import type { User } from '../accounts/model.ts';
import { allows } from '../request.ts';
import { reviewViews } from '../social/views.ts';
import { findSerie, serieSummary, type State } from '../state.ts';
import type { Serie } from './model.ts';

/** Row of the home page or of a collection; its other fields depend on `kind`. */
export interface Carousel {
	kind: string;
	layout?: string;
	/**
	 * Entries differ by row: most have just `_id` and `pathName`, others add image paths or are
	 * summaries.
	 */
	series?: unknown[];
	[field: string]: unknown;
}

const named = (names: string[]) => names.map((name) => ({ name }));

/** Criteria that the series of a row or collection must meet. */
export interface Selection {
	categories?: string[];
	genres?: string[];
	subgenres?: string[];
	editors?: string[];
	/**
	 * Compared with the `hiddengenres` of a series, not with the records in `state.tags`.
	 */
	tags?: string[];
	/**
	 * Each value is also the name of a boolean field of `Serie`, which `fits` reads directly. When
	 * it is absent, `digital` applies.
	 */
	availability?: 'digital' | 'paper' | 'subscription';
}

/**
 * Fields of `Serie` that hold a position, where 1 comes before 2 and 0 counts as unranked.
 */
type Chart = 'popularity' | 'ranking' | 'readingsPosition';

/**
 * All criteria must hold together, and a series with `show` set to false never fits. Availability
 * tests a single field, so a `subscription` selection doesn't also require `digital`.
 */
function fits(serie: Serie, query: Selection): boolean {
	return (
		serie.show &&
		serie[query.availability ?? 'digital'] &&
		allows(query.categories, [serie.category.name]) &&
		allows(
			query.genres,
			serie.genres.map(({ name }) => name)
		) &&
		allows(
			query.subgenres,
			serie.subgenres.map(({ name }) => name)
		) &&
		allows(
			query.editors,
			serie.editors.map(({ editor }) => editor.name)
		) &&
		allows(query.tags, serie.hiddengenres)
	);
}

/**
 * Translates a selection into the filter format of the response: `{ categories: ['Manga'] }`
 * becomes `categories: { included: [{ name: 'Manga' }], excluded: [] }` plus `availability:
 * ['digital']`. The default has to match the one in `fits`. A list must be left out rather than
 * set to undefined, because every key present is mapped.
 */
function filtersOf({ availability = 'digital', ...lists }: Selection) {
	const filters = Object.entries(lists).map(([key, names]) => {
		return [key, { included: named(names), excluded: [] }];
	});
	return { ...Object.fromEntries(filters), availability: [availability] };
}

/** Returns the first series of a chart; unranked series are last. */
export function bestOf(state: State, chart: Chart, query: Selection, count = 15): Serie[] {
	// A position of 0 turns into Infinity, so positions 3, 0, 1 are ordered 1, 3, 0. Two unranked
	// series give NaN, which `sort` treats as equal, so they keep their order from `state`.
	return state.series
		.filter((serie) => fits(serie, query))
		.sort((a, b) => (a[chart] || Infinity) - (b[chart] || Infinity))
		.slice(0, count);
}

const paths = (series: Serie[]) => series.map(({ _id, pathName }) => ({ _id, pathName }));

/**
 * `chart` is both the sort key of the series shown and the `sortField` sent along, which keeps the
 * two in agreement.
 */
export function ranking(state: State, title: string, chart: Chart, query: Selection): Carousel {
	return {
		kind: 'carouselRanking',
		title,
		sortField: chart,
		sortOrder: 'asc',
		filters: filtersOf(query),
		series: paths(bestOf(state, chart, query))
	};
}

/** Row with the results of a saved search, which the row's header opens in full. */
export function search(state: State, title: string, query: Selection): Carousel {
	// `sortField` repeats the chart given to `bestOf`, so both have to change together.
	return {
		kind: 'carouselSeries',
		layout: 'basic',
		title,
		type: 'automatic',
		sortField: 'popularity',
		sortOrder: 'asc',
		filters: filtersOf(query),
		series: paths(bestOf(state, 'popularity', query, 18))
	};
}

/**
 * Keeps the order of the given path names and skips those without a series. `fits` isn't applied,
 * and there are no `filters` because no query stands behind the row.
 */
function chosen(state: State, title: string, pathNames: string[]): Carousel {
	const series = pathNames.flatMap((path) => findSerie(state, path) ?? []);
	return { kind: 'carouselSeries', layout: 'basic', title, type: 'manual', series: paths(series) };
}

function banners(state: State): Carousel {
	// The series must exist, since its title is read without a check. The path name also
	// determines the link and the slide image.
	const banner = (pathName: string, tag: string, text: string, alignment: string) => ({
		tag,
		tagStroke: alignment === 'center',
		title: findSerie(state, pathName)!.title.it,
		text,
		buttons: [{ type: 'primary', text: 'Scopri la serie', link: `/serie/${pathName}/description` }],
		alignment,
		backgroundMedia: `/images/slides/${pathName}.webp`
	});
	return {
		kind: 'carouselBanner',
		banners: [
			banner(
				'la-panetteria-in-fondo-al-mare',
				'Novità',
				'Si paga in ricordi. Il resto, in <b>focaccia</b>.',
				'bottom'
			),
			banner(
				'cuore-a-bassa-batteria',
				'Webcomic',
				'Otto per cento di carica. E poi lei.',
				'center'
			),
			{ backgroundMedia: '/images/banners/letture-d-inverno.webp', alignment: 'none' },
			banner('nonna-dinamite', 'In offerta', 'Tutti i volumi a prezzo esplosivo.', 'bottom')
		]
	};
}

export function newVolumes(state: State, query: Selection): Carousel {
	// Takes only the first number in `newVolumes` and looks up the volume with that number; the
	// position in `volumes` doesn't matter.
	const latest = ({ volumes, newVolumes: [number] }: Serie) =>
		volumes.find((volume) => volume.number === number);
	// The length test guarantees that `latest` has a number to look up. Ordering follows the same
	// rule as `bestOf`, with unranked series last.
	const series = state.series
		.filter((serie) => serie.newVolumes.length && fits(serie, query))
		.sort((a, b) => (a.popularity || Infinity) - (b.popularity || Infinity))
		.slice(0, 15);
	return {
		kind: 'carouselNewSeries',
		series: series.map((serie) => ({
			pathName: serie.pathName,
			latestVolumeCoverImage: latest(serie)?.coverImage,
			latestVolumeDescription: `${latest(serie)?.titleIT} è appena uscito.`
		}))
	};
}

/** Row of covers in two layers: the scene, and the title in front. */
function layered(state: State): Carousel {
	// The explicit `digital` equals the default that `filtersOf({})` fills in below, so the series
	// and the filters describe the same query.
	const series = bestOf(state, 'ranking', { availability: 'digital' }, 10);
	// The picture route draws both images: under `layers` it accepts just the file names `scene`
	// and `title`.
	return {
		kind: 'carouselSeries',
		layout: '3d',
		title: 'In primo piano',
		type: 'automatic',
		sortField: 'ranking',
		sortOrder: 'asc',
		filters: filtersOf({}),
		series: series.map(({ _id, pathName }) => ({
			_id,
			pathName,
			background3DImage: `/images/layers/${pathName}/scene.webp`,
			foreground3DImage: `/images/layers/${pathName}/title.webp`
		}))
	};
}

function singleSerie(state: State, pathName: string): Carousel {
	const serie = findSerie(state, pathName)!;
	// Volumes are copied with their chapters reduced to numbers. `chapters` must follow the
	// spread, or the full chapter records would overwrite the numbers.
	return {
		kind: 'carouselSeries',
		layout: 'single',
		title: serie.title.it,
		series: paths([serie]),
		digitalVolumes: serie.volumes.map((volume) => ({
			...volume,
			chapters: volume.chapters.map(({ number }) => number)
		}))
	};
}

/** Banner that promotes a single series. */
export function emphasis(state: State, pathName: string, fields: object): Carousel {
	// `fields` is spread last and can replace any default, as one home page banner does with its
	// images and icon alignment. It shouldn't replace `layout`: `collectionRows` recognises the
	// banner by it and would otherwise drop the row for having one series.
	const serie = findSerie(state, pathName)!;
	return {
		kind: 'carouselSeries',
		layout: 'banner',
		series: paths([serie]),
		showTitle: true,
		textMobile: serie.description,
		textTablet: serie.description,
		textColor: '#FFFFFF',
		buttonText: 'Inizia a leggere',
		buttonIcon: 'auto_stories',
		buttonIconAlignment: 'left',
		emphasisContentMobile: `/images/layers/${pathName}/scene.webp`,
		backgroundImageMobile: `/images/banners/${pathName}.webp`,
		backgroundImageTablet: `/images/banners/${pathName}.webp`,
		...fields
	};
}

function playlists(state: State, layout: 'basic' | 'single'): Carousel {
	const official = state.playlists.filter(
		({ createdBy, series }) => createdBy.entityKind === 'Vorlan' && series.length
	);
	// The single layout shows the sixth official playlist, and none if there are fewer than six.
	// The basic layout shows the first twelve, so that playlist appears in both rows.
	const shown = layout === 'single' ? official.slice(5, 6) : official.slice(0, 12);
	// `countSeries` counts all stored path names, whereas `series` omits those that aren't found.
	// `series` is filled in for the single layout only.
	return {
		kind: 'carouselPlaylist',
		layout,
		title: 'Playlist per ogni umore',
		playlists: shown.map(({ _id, title, description, image, series }) => ({
			_id,
			title,
			description,
			image,
			countSeries: series.length,
			createdByVorlan: true
		})),
		series:
			layout === 'single'
				? paths(
						shown.flatMap(({ series }) => series.flatMap((path) => findSerie(state, path) ?? []))
					)
				: undefined
	};
}

function reviews(state: State, viewer?: User): Carousel {
	// Picks the ten newest public reviews that have a text; ratings play no part. Dates are
	// compared as strings, which needs a format that sorts by time, such as ISO 8601. `private` is
	// renamed because it is a reserved word in strict mode.
	const best = state.reviews
		.filter(({ text, private: hidden }) => text && !hidden)
		.sort((a, b) => b.createdAt.localeCompare(a.createdAt))
		.slice(0, 10);
	const views = reviewViews(state, best, viewer);
	// The viewer's reaction is sent under two names, `userReaction` from the view and
	// `myReaction`.
	return {
		kind: 'carouselReview',
		reviews: views.map((view) => ({ ...view, myReaction: view.userReaction }))
	};
}

/**
 * `key` decides two things: which type of tag is listed, and the name of the field that holds the
 * list.
 */
function tags(state: State, key: 'categories' | 'genres', title: string): Carousel {
	const type = key === 'categories' ? 'category' : 'genre';
	const list = state.tags.filter((tag) => tag.type === type);
	return { kind: 'carouselEntity', title, [key]: list.map(({ name, image }) => ({ name, image })) };
}

/**
 * The link leads to the `subscription` entry in the table of collections, so that key and this
 * path must stay the same.
 */
function collectionBlock(state: State): Carousel {
	return {
		kind: 'carouselCollection',
		series: paths(bestOf(state, 'popularity', { availability: 'subscription' }, 14)),
		logoImage: '/images/tiles/abbonamento.webp',
		buttonText: "Esplora l'abbonamento",
		buttonTextColor: '#FFFFFF',
		buttonColor: '#4C1B6B',
		gradientColor: '#4C1B6B',
		backgroundMedia: '/images/banners/abbonamento.webp',
		buttonLinkMobile: '/collections/subscription'
	};
}

/** Rows of the home page, with at least one of every kind and layout. */
export function homeRows(state: State, viewer?: User): Carousel[] {
	const cast = state.characters.slice(0, 12);
	const adapted = state.series.filter(({ otherMedia }) => otherMedia.length).slice(0, 8);
	// The order here is the order on the page and gives each row its number in the rows route.
	// With the default limit, the banners, the first placeholder and the popularity ranking are
	// always sent whole. Unlike in collections, short or empty rows stay in.
	return [
		banners(state),
		{ kind: 'carouselPlaceholder', keyword: 'keep_reading', title: 'Continua a leggere' },
		ranking(state, 'I più amati', 'popularity', { availability: 'digital' }),
		newVolumes(state, {}),
		search(state, 'Manga da cui non si torna indietro', { categories: ['Manga'] }),
		emphasis(state, 'club-di-nuoto-per-fantasmi', {
			bannerFormat: 'base',
			buttonType: 'primary',
			emphasisContentFill: 'fixed'
		}),
		{ kind: 'carouselPlaceholder', keyword: 'suggested_by_vorlan', title: 'Scelti per te' },
		collectionBlock(state),
		tags(state, 'genres', 'Di che umore sei?'),
		layered(state),
		playlists(state, 'basic'),
		singleSerie(state, 'capitan-ritardo'),
		ranking(state, 'I più letti', 'readingsPosition', { availability: 'subscription' }),
		reviews(state, viewer),
		emphasis(state, 'nonna-dinamite', {
			bannerFormat: 'accent',
			emphasisContentMobile: '/images/covers/nonna-dinamite/2.webp',
			backgroundImageMobile: '/images/layers/nonna-dinamite/scene.webp',
			accentImage: '/images/banners/nonna-dinamite.webp',
			borderColor: '#8B181F',
			buttonType: 'custom',
			buttonBackgroundColor: '#FEBB4F',
			buttonTextColor: '#19173A',
			buttonIconAlignment: 'right'
		}),
		chosen(state, 'Finiti in una sera', [
			'un-estate-a-roccasalmastra',
			'sette-vedove-e-un-tango',
			'il-museo-dei-rumori',
			'l-astronauta-dell-ultimo-piano',
			'il-cartografo-dei-sogni-altrui'
		]),
		{ kind: 'carouselLink' },
		playlists(state, 'single'),
		tags(state, 'categories', 'Tutte le categorie'),
		{ kind: 'carouselSeriesSpecial', series: [] },
		{ kind: 'carouselCharacter', characters: cast },
		{ kind: 'carouselAuthor', authors: state.authors.slice(0, 12) },
		{ kind: 'carouselOtherMedia', series: adapted.map(serieSummary) }
	];
}
