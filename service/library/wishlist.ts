import type { FastifyRequest } from 'fastify';
import type { User } from '../accounts/model.ts';
import { allows, bodyOf, filterOf, listOf, requireUser } from '../request.ts';
import { simulpubVolume, type Serie } from '../catalogue/model.ts';
import { matches } from '../catalogue/search.ts';
import { serieOf } from '../catalogue/series.ts';
import { volumesOf } from '../catalogue/views.ts';
import { now } from '../clock.ts';
import { fail, main, type Routes } from '../http.ts';
import { sortedPage } from '../pagination.ts';
import { findSerie, newId, type State } from '../state.ts';
import { ownerOf } from './library.ts';
import type { WishRecord } from './model.ts';
import { addToLibrary, findWishes } from './records.ts';

type PaperWish = WishRecord['paper'][number];

const numbersOf = (value: unknown) => [
	...new Set(
		listOf(value)
			.map(Number)
			.filter((one) => Number.isInteger(one) && one > 0)
	)
];

function digitalOf(value: unknown): number[] {
	const numbers = numbersOf(value);
	if (numbers.includes(simulpubVolume)) fail(400, 'WISHLIST_ERROR.VOLUMES_NOT_PURCHASABLE');
	return numbers;
}

function paperOf(value: unknown): PaperWish[] {
	if (value === undefined) return [];
	if (!Array.isArray(value)) fail(400, 'BAD_REQUEST.PAPER');
	return value.map((wish: Partial<PaperWish> | null) => {
		if (typeof wish?.edition !== 'string') fail(400, 'BAD_REQUEST.PAPER');
		return { edition: wish.edition, number: numbersOf(wish.number) };
	});
}

/** Returns the wishlist record of a user for a series, and creates it if necessary. */
function wishesFor(state: State, user: User, serie: Serie): WishRecord {
	const known = findWishes(state, user, serie.pathName);
	if (known) return known;
	const { pathName } = serie;
	const fresh = { _id: newId(state), userId: user._id, pathName, digital: [], paper: [] };
	const added: WishRecord = { ...fresh, createdAt: now().toISOString() };
	state.wishlists.push(added);
	return added;
}

/** Adds series to the library when they are added to the wishlist, in the same formats. */
function addWishedToLibrary(state: State, user: User, serie: Serie, wishes: WishRecord): void {
	wishes.paper = wishes.paper.filter(({ number }) => number.length);
	if (wishes.digital.length) addToLibrary(state, user, serie, 'digital');
	if (wishes.paper.length) addToLibrary(state, user, serie, 'paper');
}

export const wishlistRoutes: Routes = (app, state) => {
	const entriesOf = (user: User) =>
		state.wishlists
			.filter((one) => one.userId === user._id && one.digital.length + one.paper.length > 0)
			.flatMap(({ pathName, digital, paper }) => {
				const serie = findSerie(state, pathName);
				if (!serie) return [];
				const { _id, title, coverImage, category } = serie;
				return [{ _id, pathName, title, coverImage, category, digital, paper, serie }];
			});

	app.post(`${main}/users/:username/wishlist`, (request) => {
		const owner = ownerOf(request);
		const filter = filterOf<Record<string, unknown>>(request);
		const publisher = filter.editorName ?? filter.editor;
		const entries = entriesOf(owner)
			.filter(
				({ serie, title, category }) =>
					matches(title.it, filter.title ?? filter.serieTitle) &&
					allows(filter.categories, [category.name, category._id]) &&
					(!publisher || serie.editors.some(({ editor }) => editor.name === publisher))
			)
			.map(({ serie: _serie, ...entry }) => entry);
		return sortedPage(request, entries, { title: 'title.it' }, { field: 'title' }, 36);
	});

	app.get(`${main}/users/wishlist/digital`, (request) => {
		const page = entriesOf(requireUser(request))
			.filter(({ digital }) => digital.length)
			.map(({ _id, pathName, title, coverImage, digital, serie }) => ({
				_id,
				pathName,
				title,
				titleIT: title.it,
				coverImage,
				editors: serie.editors,
				digitalVolumes: volumesOf(state, serie).filter(({ number }) => digital.includes(number))
			}));
		return { page, totalItems: page.length };
	});

	const change = (
		request: FastifyRequest,
		apply: (wishes: WishRecord, body: { digital?: unknown; paper?: unknown }) => void
	) => {
		const user = requireUser(request);
		const serie = serieOf(request);
		const wishes = wishesFor(state, user, serie);
		apply(wishes, bodyOf(request));
		addWishedToLibrary(state, user, serie, wishes);
	};

	app.post(`${main}/users/wishlist/:pathName`, (request) =>
		change(request, (wishes, body) => {
			// Lists that are missing in the request stay unchanged.
			if (body.digital !== undefined) wishes.digital = digitalOf(body.digital);
			if (body.paper !== undefined) wishes.paper = paperOf(body.paper);
		})
	);

	app.put(`${main}/users/wishlist/add/:pathName`, (request) =>
		change(request, (wishes, body) => {
			wishes.digital = [...new Set([...wishes.digital, ...digitalOf(body.digital)])];
			for (const { edition, number } of paperOf(body.paper)) {
				const known = wishes.paper.find((one) => one.edition === edition);
				if (known) known.number = [...new Set([...known.number, ...number])];
				else wishes.paper.push({ edition, number });
			}
		})
	);

	app.put(`${main}/users/wishlist/remove/:pathName`, (request) =>
		change(request, (wishes, body) => {
			const digital = numbersOf(body.digital);
			wishes.digital = wishes.digital.filter((number) => !digital.includes(number));
			for (const { edition, number } of paperOf(body.paper)) {
				const known = wishes.paper.find((one) => one.edition === edition);
				if (known) known.number = known.number.filter((one) => !number.includes(one));
			}
		})
	);
};
