/*
 * Answers the searches for series, tags, editors, authors and users, and the request for a single
 * editor. Each search filters a list from `state` by the typed text, and all but the tag search
 * then hand the result to `sortedPage`. Series become cards after paging, whereas editors and
 * authors get their series counts before it, because the counts can be sort keys. Series lists and
 * counts start from `shown`, which leaves out hidden series.
 */
import { allows, currentUser, filterOf, listOf, paramsOf, queryOf } from '../request.ts';
import { fail, main, type Routes } from '../http.ts';
import { mapPage, sortedPage } from '../pagination.ts';
import { areFriends } from '../social/people.ts';
import type { Serie } from './model.ts';
import { cardView } from './views.ts';

/**
 * Values come from the request and can have any type, so the functions that read them have to cope
 * with that.
 */
type Filter = Record<string, unknown>;

/**
 * NFD splits an accented letter into the letter and its mark, and the marks are then removed:
 * "Però" becomes "pero".
 */
const plain = (text: string) => text.normalize('NFD').replace(/\p{M}/gu, '').toLowerCase();

/** Whether each typed word begins a word of the text; order, case and accents don't matter. */
export function matches(text: string, typed: unknown): boolean {
	// A missing search text places no restriction.
	if (typeof typed !== 'string') return true;
	const words = plain(text).split(/[^\p{L}\p{N}]+/u);
	const wanted = plain(typed).split(/[^\p{L}\p{N}]+/u);
	// "rit cap" matches "Capitan Ritardo", but "tardo" doesn't, since it begins no word. Blank
	// text or a trailing space yields empty parts, which every word starts with, so they exclude
	// nothing.
	return wanted.every((part) => words.some((word) => word.startsWith(part)));
}

/** For usernames, whose words aren't separated: "novel" finds "zia_graphicnovel". */
export const contains = (text: string, typed: unknown): boolean =>
	typeof typed !== 'string' || plain(text).includes(plain(typed));

/**
 * Maps the sort keys of requests to field paths in `Serie`. The two can differ: `startDate` sorts
 * by `lastUpdate`.
 */
const serieSorts = {
	title: 'title.it',
	popularity: 'popularity',
	ranking: 'ranking',
	readingsPosition: 'readingsPosition',
	startDate: 'lastUpdate',
	createdAt: 'createdAt'
};

function passes(serie: Serie, filter: Filter): boolean {
	// Lists ids and names together, so a filter can use either.
	const tags = (list: { _id: string; name: string }[]) =>
		list.flatMap(({ _id, name }) => [_id, name]);
	// All conditions must hold. The flags only narrow the result when they are set: `digital:
	// false` doesn't exclude digital series.
	return (
		matches(`${serie.title.it} ${serie.shortName}`, filter.title) &&
		allows(filter.categories, tags([serie.category])) &&
		allows(filter.genres, tags(serie.genres)) &&
		allows(filter.subgenres, tags(serie.subgenres)) &&
		allows(filter.editors, tags(serie.editors.map(({ editor }) => editor))) &&
		allows(filter.authors, tags(serie.authors.map(({ author }) => author))) &&
		allows(filter.status, [serie.status]) &&
		(!filter.promo || serie.volumes.some(({ price }) => price.salePrice)) &&
		(!filter.digital || serie.digital) &&
		(!filter.paper || serie.paper) &&
		(!filter.subscription || serie.subscription)
	);
}

export const searchRoutes: Routes = (app, state) => {
	// A function, so each request sees the current `show` values. It also returns a new array,
	// which the advanced search can sort in place without reordering `state`.
	const shown = () => state.series.filter(({ show }) => show);

	app.get(`${main}/series/search`, (request) => {
		const user = currentUser(request);
		const [wanted] = listOf(queryOf(request).title);
		const found = shown().filter(({ title, shortName }) =>
			matches(`${title.it} ${shortName}`, wanted)
		);
		// Cards are made from the sorted page, since the sort keys are fields of the full record
		// and not of the card.
		return mapPage(sortedPage(request, found, serieSorts, { field: 'title' }), (serie) =>
			cardView(state, serie, user)
		);
	});

	app.post(`${main}/series/search/advanced`, (request) => {
		const filter = filterOf<Filter>(request);
		const user = currentUser(request);
		// Undefined means that any series may appear, whereas an empty list is still a restriction
		// and lets none through.
		const paths = filter.pathNames === undefined ? undefined : listOf(filter.pathNames);
		const found = shown().filter(
			(serie) => (!paths || paths.includes(serie.pathName)) && passes(serie, filter)
		);
		// Without a sort key, the series are returned in the order of the requested path names.
		if (paths) found.sort((a, b) => paths.indexOf(a.pathName) - paths.indexOf(b.pathName));
		// Passing no default field keeps the order set above; a default of `title` would undo it.
		const usual = paths ? {} : { field: 'title' };
		return mapPage(sortedPage(request, found, serieSorts, usual), (serie) =>
			cardView(state, serie, user)
		);
	});

	app.get(`${main}/search/tags`, (request) => {
		const { type, title } = queryOf(request);
		// An unknown type is rejected here, as it would otherwise look like a search without
		// results.
		if (!['category', 'genre', 'subgenre'].includes(String(type))) fail(400, 'BAD_REQUEST.TYPE');
		return state.tags.filter((tag) => tag.type === type && matches(tag.name, listOf(title)[0]));
	});

	app.post(`${main}/search/editors`, (request) => {
		const { name: wanted } = filterOf<Filter>(request);
		const editors = state.editors
			.filter(({ name }) => matches(name, wanted))
			.map(({ _id, name, profileImage }) => {
				const own = (serie: Serie) => serie.editors.some(({ editor }) => editor._id === _id);
				return { _id, name, profileImage, series: shown().filter(own).length };
			});
		return sortedPage(request, editors, { name: 'name', series: 'series' }, { field: 'name' });
	});

	app.get(`${main}/editors/:id`, (request) => {
		const editor = state.editors.find(({ _id }) => _id === paramsOf(request).id);
		if (!editor) fail(404, 'EDITOR_ERROR.EDITOR_NOT_FOUND');
		// Compares the objects themselves, so series must refer to the very records in
		// `state.editors`; a copy with the same `_id` wouldn't count.
		const own = shown().filter((serie) => serie.editors.some((one) => one.editor === editor));
		// A series that is both digital and on paper counts in both numbers, so their sum can
		// exceed `total`.
		return {
			...editor,
			series: {
				total: own.length,
				digital: own.filter(({ digital }) => digital).length,
				paper: own.filter(({ paper }) => paper).length
			}
		};
	});

	app.post(`${main}/search/authors`, (request) => {
		const { name: wanted } = filterOf<Filter>(request);
		const authors = state.authors
			.filter(({ name }) => matches(name, wanted))
			.map((author) => {
				const own = (serie: Serie) => serie.authors.some((one) => one.author._id === author._id);
				const totalSeries = shown().filter(own).length;
				// The count is sent under two names, but only `totalSeries` is a sort key.
				return { ...author, totalSeries, series: totalSeries };
			});
		const sorts = { name: 'name', totalSeries: 'totalSeries' };
		return sortedPage(request, authors, sorts, { field: 'name' });
	});

	app.post(`${main}/search/users`, (request) => {
		const { username: wanted } = filterOf<Filter>(request);
		const viewer = currentUser(request);
		// Uses `contains` because usernames have no word breaks to rely on. The mapping lists the
		// fields to send, so anything else in a user's record stays out of the response.
		// `isFriend` holds a word, not a boolean, and has no friendship status without a viewer.
		const users = state.users
			.filter(({ username }) => contains(username, wanted))
			.map(({ _id, username, profileImage, lastActivity }) => ({
				_id,
				userId: _id,
				username,
				profileImage,
				lastActivity,
				isFriend: viewer && (areFriends(state, viewer._id, _id) ? 'friend' : 'not_friend')
			}));
		const sorts = { username: 'username', lastActivity: 'lastActivity' };
		// Unless the request sorts otherwise, the most recently active users come first.
		return sortedPage(request, users, sorts, { field: 'lastActivity', direction: 'desc' });
	});
};
