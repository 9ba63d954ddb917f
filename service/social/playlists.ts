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
	userNamed
} from '../request.ts';
import type { Serie } from '../catalogue/model.ts';
import { matches } from '../catalogue/search.ts';
import { cardView } from '../catalogue/views.ts';
import { now } from '../clock.ts';
import { fail, main, type Routes } from '../http.ts';
import { mapPage, sortedPage } from '../pagination.ts';
import { findSerie, findUser, newId, userSummary, type State } from '../state.ts';
import type { Playlist } from './model.ts';

const newest = { field: 'createdAt', direction: 'desc' };
const sorts = { title: 'title', createdAt: 'createdAt' };

interface PlaylistFilter {
	title?: string;
	/** True for playlists by Vorlan and publishers, false for playlists by users. */
	official?: boolean;
	/** ID of a publisher. */
	editor?: string;
	/** Kinds of creators, such as "User" or "Editor". */
	type?: string[];
	kind?: 'created' | 'followed';
}

interface PlaylistBody {
	title: string;
	description: string;
	image: string;
	isPublic: boolean;
}

function isOwner({ createdBy }: Playlist, user?: User): boolean {
	return createdBy.entityKind === 'User' && createdBy.entityId === user?._id;
}

function creator(state: State, { createdBy: { entityKind, entityId } }: Playlist) {
	if (entityKind === 'User') {
		const user = findUser(state, entityId);
		return { entityKind, ...(user && { ...userSummary(user), entityId: userSummary(user) }) };
	}
	const editor = state.editors.find((one) => one._id === entityId);
	const entity = {
		_id: entityId,
		name: editor?.name ?? 'Vorlan',
		profileImage: editor?.profileImage
	};
	return { entityKind, ...entity, entityId: entity };
}

const named = ({ _id, name }: { _id: string; name: string }) => ({ _id, name });

function readBody(body: Partial<PlaylistBody>): Partial<Playlist> {
	const { title, description, image, isPublic } = body;
	const texts = [title, description, image].filter((text) => text !== undefined);
	if (texts.some((text) => typeof text !== 'string')) fail(400, 'BAD_REQUEST.BODY');
	// Copied playlists may have longer titles than the app's form allows.
	if ((title?.length ?? 0) > 100 || (description?.length ?? 0) > 300) {
		fail(400, 'PLAYLIST_ERROR.TOO_LONG');
	}
	return {
		...(title !== undefined && { title: requireText(title, 'title') }),
		...(description !== undefined && { description }),
		...(image !== undefined && { image }),
		...(isPublic !== undefined && { isPublic: isPublic === true })
	};
}

export const playlistRoutes: Routes = (app, state) => {
	const listForm = (playlist: Playlist) => {
		const { series, followers: _, ...fields } = playlist;
		return {
			...fields,
			series: series.length,
			seriesCovers: series.slice(0, 4).flatMap((path) => findSerie(state, path)?.coverImage ?? []),
			createdBy: creator(state, playlist),
			createdByVorlan: playlist.createdBy.entityKind === 'Vorlan'
		};
	};
	/** Leaves out fields that lists don't display, since a playlist may contain thousands of series. */
	const entryOf = (serie: Serie, viewer?: User) => {
		const card = cardView(state, serie, viewer);
		const { description: _text, authors: _authors, editors: _editors, ...entry } = card;
		const { officialGroup: _group, otherMedia: _media, subgenres: _subgenres, ...rest } = entry;
		return { ...rest, category: named(rest.category), genres: rest.genres.map(named) };
	};
	const findPlaylist = (id: string | undefined, viewer?: User): Playlist => {
		const playlist = state.playlists.find((one) => one._id === id);
		if (playlist && (playlist.isPublic || isOwner(playlist, viewer))) return playlist;
		return fail(404, 'PLAYLIST_ERROR.PLAYLIST_NOT_FOUND');
	};
	const ownPlaylist = (id: string | undefined, user: User): Playlist => {
		const playlist = findPlaylist(id, user);
		return isOwner(playlist, user) ? playlist : fail(403, 'PLAYLIST_ERROR.NOT_YOURS');
	};
	const readable = (viewer?: User) =>
		state.playlists.filter((one) => one.isPublic || isOwner(one, viewer));

	app.post(`${main}/search/playlists`, (request) => {
		const filter = filterOf<PlaylistFilter>(request);
		const found = readable().filter(
			({ title, createdBy }) =>
				matches(title, filter.title) &&
				allows(filter.type, [createdBy.entityKind]) &&
				(!filter.editor || createdBy.entityId === filter.editor) &&
				(filter.official === undefined || filter.official === (createdBy.entityKind !== 'User'))
		);
		return mapPage(sortedPage(request, found, sorts, { field: 'title' }), listForm);
	});

	app.post(`${main}/playlists/user/:username`, (request) => {
		const owner = userNamed(state, paramsOf(request).username);
		const filter = filterOf<PlaylistFilter>(request);
		const found = readable(currentUser(request)).filter((one) => {
			const created = filter.kind !== 'followed' && isOwner(one, owner);
			const followed = filter.kind !== 'created' && one.followers.includes(owner._id);
			return (created || followed) && matches(one.title, filter.title);
		});
		return mapPage(sortedPage(request, found, sorts, newest, 12), listForm);
	});

	app.post(`${main}/playlists/series/:pathName`, (request) => {
		const { pathName = '' } = paramsOf(request);
		const found = readable(currentUser(request)).filter((one) => one.series.includes(pathName));
		return mapPage(sortedPage(request, found, sorts, newest), listForm);
	});

	app.get(`${main}/playlists/:id`, (request) => {
		const viewer = currentUser(request);
		const playlist = findPlaylist(paramsOf(request).id, viewer);
		return {
			...playlist,
			createdBy: creator(state, playlist),
			series: playlist.series.flatMap((path) => {
				const serie = findSerie(state, path);
				return serie ? [entryOf(serie, viewer)] : [];
			}),
			followers: playlist.followers.flatMap((id) => {
				const user = findUser(state, id);
				return user ? [userSummary(user)] : [];
			}),
			isFollowed: playlist.followers.includes(viewer?._id ?? '')
		};
	});

	app.post(`${main}/playlists`, (request) => {
		const user = requireUser(request);
		const body = bodyOf<PlaylistBody>(request);
		requireText(body.title, 'title');
		const playlist: Playlist = {
			_id: newId(state),
			title: '',
			description: '',
			image: '',
			isPublic: false,
			createdAt: now().toISOString(),
			createdBy: { entityKind: 'User', entityId: user._id },
			series: [],
			followers: [],
			...readBody(body)
		};
		state.playlists.push(playlist);
		return listForm(playlist);
	});

	app.put(`${main}/playlists/:id`, (request) => {
		const playlist = ownPlaylist(paramsOf(request).id, requireUser(request));
		Object.assign(playlist, readBody(bodyOf<PlaylistBody>(request)));
		return listForm(playlist);
	});

	app.post(`${main}/playlists/addSeries/:id`, (request) => {
		const playlist = ownPlaylist(paramsOf(request).id, requireUser(request));
		const { add, remove } = bodyOf<{ add: string[]; remove: string[] }>(request);
		const gone = new Set(listOf(remove));
		const added = listOf(add).filter((path) => findSerie(state, path)?.pathName === path);
		const kept = playlist.series.filter((path) => !gone.has(path));
		playlist.series = [...new Set([...kept, ...added])];
	});

	app.delete(`${main}/playlists/:id`, (request) => {
		const playlist = ownPlaylist(paramsOf(request).id, requireUser(request));
		state.playlists = state.playlists.filter((one) => one !== playlist);
	});

	app.put(`${main}/playlists/:id/:action`, (request) => {
		const user = requireUser(request);
		const { id, action } = paramsOf(request);
		const playlist = findPlaylist(id, user);
		if (action !== 'follow' && action !== 'unfollow') fail(400, 'BAD_REQUEST.ACTION');
		if (isOwner(playlist, user)) fail(400, 'PLAYLIST_ERROR.CANNOT_FOLLOW_YOUR_OWN');
		playlist.followers = playlist.followers.filter((one) => one !== user._id);
		if (action === 'follow') playlist.followers.push(user._id);
	});
};
