/*
 * Serves a user's library: lists, genres and figures for reading, and the calls that add, remove
 * and update its records. A record holds what belongs to the user and refers to its series by path
 * name, so the reading routes join the two through `entriesOf` before they filter or count.
 * Viewing somebody's library goes through `ownerOf`, which respects private profiles, while
 * changes apply to the library of the signed-in user. The updating routes change the record found
 * in `state` in place, so there is no separate step that saves it.
 */
import type { FastifyRequest } from 'fastify';
import type { User } from '../accounts/model.ts';
import {
	allows,
	bodyOf,
	currentUser,
	filterOf,
	listOf,
	paramsOf,
	requireText,
	requireUser,
	serieNamed,
	userNamed
} from '../request.ts';
import type { Serie } from '../catalogue/model.ts';
import { matches } from '../catalogue/search.ts';
import { figures } from '../catalogue/views.ts';
import { now } from '../clock.ts';
import { fail, main, type Routes } from '../http.ts';
import { sortedPage } from '../pagination.ts';
import { canSee, record as recordActivity } from '../social/people.ts';
import { findSerie, type State } from '../state.ts';
import type { LibraryRecord, Position, ReadingStatus } from './model.ts';
import { addToLibrary, findRecord, findWishes, isFormat, libraryData } from './records.ts';

/**
 * Comes straight from the request, so nothing is known about the values until `passes` compares
 * them.
 */
type Filter = Record<string, unknown>;

const statuses: ReadingStatus[] = ['reading', 'pause', 'drop', 'planToRead', 'completed'];

/** Returns the user named in the path, or responds with 403 if their profile is private. */
export function ownerOf(request: FastifyRequest): User {
	const { state } = request.server;
	const owner = userNamed(state, paramsOf(request).username);
	if (!canSee(state, owner, currentUser(request))) fail(403, 'USER_ERROR.PRIVATE_PROFILE');
	return owner;
}

/**
 * Joins series and record into one list entry. `_id` and `status` are those of the series; the
 * record's id is `libraryId`, and the user's own data is in `userData`. The paths in `sorts` below
 * point into this object, so renaming a field here can break the sorting.
 */
function libraryEntry(state: State, owner: User, record: LibraryRecord, serie: Serie) {
	const counts = figures(serie);
	const { _id, pathName, title, coverImage, category, digital, paper, subscription } = serie;
	return {
		_id,
		libraryId: record._id,
		pathName,
		title,
		coverImage,
		category,
		genres: serie.genres,
		digital,
		paper,
		subscription,
		loadMode: serie.loadMode,
		status: serie.status,
		chapters: counts.digitalChapters,
		volumes: counts.volumesNumber,
		paperVolumes: counts.paperVolumes,
		updatedAt: record.updatedAt,
		userData: libraryData(state, owner, serie)
	};
}

/**
 * Pairs the owner's records with their series. A record whose series isn't found is dropped, and
 * so is missing from lists, genres and statistics alike.
 */
function entriesOf(state: State, owner: User) {
	return state.library
		.filter(({ userId }) => userId === owner._id)
		.flatMap((record) => {
			const serie = findSerie(state, record.pathName);
			return serie ? [{ record, serie }] : [];
		});
}

/**
 * Tells whether an entry meets the whole filter. The separate conditions are combined with AND;
 * only the marks are alternatives to each other.
 */
function passes({ record, serie }: { record: LibraryRecord; serie: Serie }, filter: Filter) {
	const marks = {
		purchased: record.purchased.length > 0,
		digital: record.format.includes('digital'),
		paper: record.format.includes('paper'),
		subscription: serie.subscription
	};
	// The format filters are combined with OR.
	const asked = Object.entries(marks).filter(([key]) => filter[key] === true);
	return (
		(!asked.length || asked.some(([, has]) => has)) &&
		matches(serie.title.it, filter.seriesTitle ?? filter.serieTitle ?? filter.title) &&
		allows(filter.categories, [serie.category.name, serie.category._id]) &&
		allows(
			filter.genres,
			serie.genres.flatMap(({ _id, name }) => [_id, name])
		) &&
		allows(filter.status, [record.status]) &&
		(!filter.editorName || serie.editors.some(({ editor }) => editor.name === filter.editorName))
	);
}

export const libraryRoutes: Routes = (app, state) => {
	// Maps the sort names a client may use to places in the result of `libraryEntry`.
	const sorts = { title: 'title.it', dateAdded: 'userData.dateAdded', lastRead: 'updatedAt' };

	app.post(`${main}/users/:username/library/:format`, (request) => {
		const owner = ownerOf(request);
		const { format } = paramsOf(request);
		if (format !== 'all' && !isFormat(format)) fail(400, 'BAD_REQUEST.FORMAT');
		const filter = filterOf<Filter>(request);
		// Filters the plain pairs first, so that the larger entries are built only for what
		// remains.
		const entries = entriesOf(state, owner)
			.filter((entry) => format === 'all' || entry.record.format.includes(format))
			.filter((entry) => passes(entry, filter))
			.map(({ record, serie }) => libraryEntry(state, owner, record, serie));
		return sortedPage(request, entries, sorts, { field: 'title' });
	});

	app.get(`${main}/users/:username/library/series/:pathName`, (request) => {
		const owner = ownerOf(request);
		return libraryData(state, owner, serieNamed(state, paramsOf(request).pathName));
	});

	app.get(`${main}/users/:username/library/genres`, (request) => {
		const entries = entriesOf(state, ownerOf(request));
		// Collects path names by genre name: two series with the genre "Horror" give one entry
		// with two path names. Genres come in the order in which the library first shows them.
		const genres = new Map<string, string[]>();
		for (const { serie } of entries) {
			for (const { name } of serie.genres) {
				genres.set(name, [...(genres.get(name) ?? []), serie.pathName]);
			}
		}
		return { genres: [...genres].map(([name, series]) => ({ name, series })) };
	});

	app.get(`${main}/users/library/stats`, (request) => {
		const entries = entriesOf(state, requireUser(request));
		// Adds up a number per record. A record with both formats counts once in `series`, but in
		// `digital` as well as in `paper`.
		const sum = (count: (record: LibraryRecord) => number) =>
			entries.reduce((total, { record }) => total + count(record), 0);
		return {
			series: entries.length,
			digital: sum(({ format }) => Number(format.includes('digital'))),
			paper: sum(({ format }) => Number(format.includes('paper'))),
			purchasedVolumes: sum(({ purchased }) => purchased.length),
			paperVolumes: sum(({ paperEditions }) => paperEditions.flatMap((one) => one.volumes).length),
			...Object.fromEntries(
				statuses.map((status) => [status, sum((record) => Number(record.status === status))])
			)
		};
	});

	app.post(`${main}/users/library/add/v2`, (request) => {
		const user = requireUser(request);
		const { seriesPath, format } = bodyOf<{ seriesPath: string; format: string }>(request);
		const serie = serieNamed(state, seriesPath);
		if (!isFormat(format)) fail(400, 'BAD_REQUEST.FORMAT');
		// Has to be read before the series is added. It keeps a repeated call for the same format
		// from recording a second activity.
		const known = findRecord(state, user, serie.pathName)?.format.includes(format);
		addToLibrary(state, user, serie, format);
		if (!known) recordActivity(state, user._id, 'add', { series: [serie.pathName], format });
		return libraryData(state, user, serie);
	});

	app.post(`${main}/users/library/remove`, (request) => {
		const user = requireUser(request);
		const { seriesPath, format } = bodyOf<{ seriesPath: string; format: string }>(request);
		const serie = serieNamed(state, seriesPath);
		const record = findRecord(state, user, serie.pathName);
		if (!isFormat(format)) fail(400, 'BAD_REQUEST.FORMAT');
		// Covers a missing record as well as one without this format.
		if (!record?.format.includes(format)) fail(404, 'LIBRARY_ERROR.SERIES_NOT_IN_LIBRARY');
		// Purchases are kept in the record, which is deleted below once no format is left, so the
		// digital format has to stay as long as there are any.
		if (format === 'digital' && record.purchased.length) {
			fail(409, 'LIBRARY_ERROR.SERIES_HAS_PURCHASED_VOLUMES');
		}
		record.format = record.format.filter((one) => one !== format);
		// The owned paper volumes go with the format; otherwise the statistics would still count
		// them.
		if (format === 'paper') record.paperEditions = [];
		const wishes = findWishes(state, user, serie.pathName);
		// Happens before the possible return below, so the wishes for this format go even if the
		// record stays.
		if (wishes) wishes[format] = [];
		// With both formats, removing paper leaves ['digital'] and the record stays. Removing
		// digital as well leaves an empty list, and only then is the record deleted and the
		// activity recorded.
		if (record.format.length) return libraryData(state, user, serie);
		// Needs the very object that is stored in the state: for a copy `indexOf` would give -1,
		// and `splice` would remove the last record instead.
		state.library.splice(state.library.indexOf(record), 1);
		recordActivity(state, user._id, 'drop', { series: [serie.pathName], format });
	});

	/** Library record of the signed-in user for a series; responds with 404 if there is none. */
	const own = (request: FastifyRequest, path = paramsOf(request).pathName!) =>
		findRecord(state, requireUser(request), path) ??
		fail(404, 'LIBRARY_ERROR.SERIES_NOT_IN_LIBRARY');

	app.post(`${main}/users/library/add/volumes`, (request) => {
		const { seriesPath, purchased } = bodyOf<{
			seriesPath: string;
			purchased: { name: string; volumes: number[] }[];
		}>(request);
		// The address of this route has no path name, so the one from the body is passed on.
		const record = own(request, requireText(seriesPath, 'seriesPath'));
		if (!Array.isArray(purchased)) fail(400, 'BAD_REQUEST.PURCHASED');
		for (const { name, volumes } of purchased) {
			if (typeof name !== 'string' || !Array.isArray(volumes)) fail(400, 'BAD_REQUEST.PURCHASED');
			// Replaces the volumes of the edition, including their read marks.
			record.paperEditions = record.paperEditions.filter((edition) => edition.name !== name);
			// Turns the numbers into records that start as unread: ["1", 2] gives the volumes 1
			// and 2.
			const owned = volumes.map((number) => ({
				number: Number(number),
				status: 'not_read' as const
			}));
			// An empty list removes the edition, as the old one is already gone and none takes its
			// place.
			if (owned.length) record.paperEditions.push({ name, volumes: owned });
		}
		record.updatedAt = now().toISOString();
	});

	app.put(`${main}/users/library/:pathName`, (request) => {
		const record = own(request);
		const { status } = bodyOf<{ status: ReadingStatus }>(request);
		if (!status || !statuses.includes(status)) fail(400, 'BAD_REQUEST.STATUS');
		// Compares with the old status, so it has to come before the assignment. Sending
		// 'completed' twice records one activity.
		if (status === 'completed' && record.status !== status) {
			recordActivity(state, record.userId, 'completed', { series: [record.pathName] });
		}
		record.status = status;
		record.updatedAt = now().toISOString();
	});

	app.put(`${main}/users/library/:pathName/progress`, (request) => {
		const record = own(request);
		const { progress, lastRead, date } = bodyOf<{
			progress: Position;
			lastRead: Position;
			date: { lastRead: string };
		}>(request);
		// Checks a position and reduces it to its three numbers, so other fields from the client
		// aren't stored. {volume: "2", chapter: 5, page: 0} becomes 2, 5 and 0; a missing field
		// becomes NaN and, like -1 or 1.5, ends with 400.
		const position = (value?: Position) => {
			const { volume, chapter, page } = value ?? ({} as Position);
			const numbers = { volume: Number(volume), chapter: Number(chapter), page: Number(page) };
			const whole = Object.values(numbers).every((one) => Number.isInteger(one) && one >= 0);
			return whole ? numbers : fail(400, 'BAD_REQUEST.PROGRESS');
		};
		// Both positions are optional, and one that is left out keeps its stored value.
		if (progress) record.progress = position(progress);
		if (lastRead) record.lastRead = position(lastRead);
		// The client may say when the reading took place. Without a date, or with an unreadable
		// one, the current time is used, since `toISOString` throws on an invalid date.
		// `updatedAt` is also what the 'lastRead' sorting and the row of ongoing series on the
		// home page go by.
		const read = new Date(date?.lastRead ?? now());
		record.updatedAt = (Number.isNaN(read.getTime()) ? now() : read).toISOString();
	});

	app.put(`${main}/users/library/:pathName/reader`, (request) => {
		const { readerSettings } = bodyOf<{ readerSettings: Record<string, unknown> }>(request);
		if (!readerSettings || typeof readerSettings !== 'object') fail(400, 'BAD_REQUEST.SETTINGS');
		// Replaces the settings as a whole, so the client has to send those it wants to keep too.
		own(request).readerSettings = readerSettings;
	});

	app.put(`${main}/users/library/:pathName/paper/status`, (request) => {
		const body = bodyOf<{ editionName: string; read: number[]; notRead: number[] }>(request);
		const edition = own(request).paperEditions.find(({ name }) => name === body.editionName);
		if (!edition) fail(404, 'LIBRARY_ERROR.EDITION_NOT_IN_LIBRARY');
		// Volume numbers are compared as text from here on, hence the `String` calls in the loop.
		const read = listOf(body.read);
		const notRead = listOf(body.notRead);
		for (const volume of edition.volumes) {
			if (read.includes(String(volume.number))) volume.status = 'read';
			// Checked last, so a volume named in both lists ends up unread. Volumes in neither
			// list keep their status, and numbers that the edition doesn't contain are ignored.
			if (notRead.includes(String(volume.number))) volume.status = 'not_read';
		}
	});
};
