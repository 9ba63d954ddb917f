/*
 * Requests the records of the catalogue: tags, series, authors, publishers, playlists, characters
 * and the calendar. A typical function describes one request and hands its promise to helpers that
 * convert the raw answer to the app's types, and playlists that are read also pass through the
 * `playlists` cache. Tags work differently: getTags combines a cache file, a version number that
 * can outdate this file, and a map of pending requests that concurrent callers share.
 */
import { get } from 'svelte/store';
import { readDataJson, writeDataFile } from '../files.ts';
import { isFresh } from '../helpers.ts';
import { FORCE_CACHES_REFRESH_KEY, savePreference } from '../preferences.ts';
import { cacheResponse, playlists } from '../saving/cached-records.ts';
import type {
	Author,
	CalendarEvent,
	Character,
	Editor,
	EditorEntry,
	Interest,
	ListRequest,
	Playlist,
	Reaction,
	Serie,
	Tag,
	TagsCacheEntry,
	TagType,
	UserSummary
} from '../records.ts';
import {
	forceCachesRefreshKey,
	offlineNavigation,
	tagsCacheVersion,
	tagsLoading
} from '../stores.ts';
import {
	asList,
	byNumber,
	convert,
	convertList,
	convertPage,
	uniqueEntries,
	idOrItself,
	ignoreNotFound,
	postList,
	PUBLIC,
	SOCIAL
} from './responses.ts';
import {
	apiDelete,
	apiGet,
	apiPost,
	apiUpdate,
	apiUpdateAlt,
	path,
	type ApiResult
} from './request.ts';
import {
	toPlaylist,
	toSerie,
	toSeries,
	toSummary,
	type RawPlaylist,
	type RawSerie,
	type RawSummary
} from './shapes.ts';

/**
 * Only applies online. Offline, getTags returns a cached list of any age.
 */
const TAGS_LIFETIME_MS = 24 * 60 * 60 * 1000;

export interface TagsRequest {
	type: TagType;
	/**
	 * Limits the list to matching tags. Online, such a request bypasses the cache file, which
	 * would otherwise be overwritten with a partial list.
	 */
	title?: string;
	/** Returns the cached copy at `cachePath` if it is fresh, and updates it otherwise. */
	useCache?: boolean;
	cachePath?: string;
}

/**
 * `error` decides what `data` is: the tags, or a message. `writeError` is independent of it: the
 * tags were loaded and can be used, but saving them failed.
 */
export type TagsResult = { writeError: boolean } & (
	{ data: Tag[]; error: false } | { data: string; error: true }
);

/** Pending requests, shared by concurrent callers. */
const loadingTags = new Map<TagType, Promise<TagsResult>>();

/**
 * Offline, the cache file is the only source, and neither its age nor its version is checked.
 * Online, getCachedTags handles complete lists with `useCache`, and other requests go directly to
 * fetchTags.
 */
export async function getTags(request: TagsRequest): Promise<TagsResult> {
	const { type, title, useCache = false, cachePath = '' } = request;
	if (get(offlineNavigation)) {
		const cached = await readCachedTags(cachePath);
		if (!cached) return { data: 'no data', error: true, writeError: false };
		return { data: cached.data, error: false, writeError: false };
	}
	// Only complete lists are cached.
	if (!useCache || title) return { ...(await fetchTags(request)), writeError: false };

	// The key is the type alone. A second caller receives the result of the first one's request,
	// including its `cachePath`, so callers must use the same path for the same type.
	let loading = loadingTags.get(type);
	if (!loading) {
		// The callback runs after success and failure alike, and not before the code below has
		// stored the promise. Without the deletion, later calls would get this old result again.
		loading = getCachedTags(request, cachePath).finally(() => {
			loadingTags.delete(type);
			// If genres and categories load together, the first to finish leaves one entry, so the
			// flag stays true until the other is done.
			tagsLoading.set(loadingTags.size > 0);
		});
		loadingTags.set(type, loading);
		tagsLoading.set(true);
	}
	return loading;
}

/** Returns undefined if the file is missing or contains no tags. */
async function readCachedTags(path: string): Promise<TagsCacheEntry | undefined> {
	const cached = await readDataJson<TagsCacheEntry>(path);
	return cached?.data?.length ? cached : undefined;
}

async function getCachedTags(request: TagsRequest, cachePath: string): Promise<TagsResult> {
	// Read once, before the request. If the version rises while the request runs, the older number
	// is saved and the next call loads the list again.
	const version = get(tagsCacheVersion);
	// With a saved version of 1 and a current version of 2, the file isn't even read, however
	// recent it is.
	const outdated = get(forceCachesRefreshKey).tagsCache < version;
	const cached = outdated ? undefined : await readCachedTags(cachePath);
	if (cached && isFresh(cached.timestamp, TAGS_LIFETIME_MS)) {
		return { data: cached.data, error: false, writeError: false };
	}

	const { data, error } = await fetchTags(request);
	// A failure changes neither the file nor the saved version, so the next call tries again.
	if (error) return { data, error, writeError: false };
	const entry: TagsCacheEntry = { data, timestamp: Date.now() };
	const writeError = await writeDataFile(cachePath, entry);
	if (outdated) {
		// Copies the other entries, because the whole object is saved below and not just the
		// version of the tags.
		forceCachesRefreshKey.update((versions) => ({ ...versions, tagsCache: version }));
		await savePreference(FORCE_CACHES_REFRESH_KEY, get(forceCachesRefreshKey));
	}
	return { data, error, writeError };
}

/**
 * Without a title the parameter is undefined and is left out of the URL. `named` is declared
 * further down, which works because it is only read when this function is called.
 */
const fetchTags = ({ type, title }: TagsRequest): Promise<ApiResult<Tag[]>> =>
	convertList(
		asList(apiGet<Tag[]>('/search/tags', { params: { ...PUBLIC, type, title } }), named),
		(tag) => ({ ...tag, name: tag.name.trim() })
	);

/**
 * The default limit only applies if the whole argument is omitted. A request without a `limit` is
 * sent as it is.
 */
export const searchSeriesAdvanced = (request: ListRequest = { limit: 24 }) =>
	convertPage(postList<RawSerie>('/series/search/advanced', request), toSerie<Serie>);

/**
 * Returns the ID of an entry with a name. Entries without one are removed, because an empty name matches
 * every series when used as a filter.
 */
const named = ({ _id, name }: { _id: string; name: string }) => name && _id;

/**
 * The `undefined` stands for no additional flags, since `named` is the fourth parameter.
 */
export const searchAuthors = (request: ListRequest = { limit: 24 }) =>
	postList<Author>('/search/authors', request, undefined, named);

export const searchEditors = (request: ListRequest = { limit: 12 }) =>
	postList<EditorEntry>('/search/editors', request, undefined, named);

/**
 * Unlike searchEditors, this adds the PUBLIC flags and has no default request.
 */
export const searchPublicEditors = (request: ListRequest) =>
	postList<EditorEntry>('/search/editors', request, PUBLIC, named);

export const searchUsers = (request: ListRequest) =>
	postList<UserSummary & { lastActivity: string }>('/search/users', request, PUBLIC);

/**
 * The counts of series may be absent, entirely or in part. getEditor fills them in.
 */
type RawEditor = Omit<Editor, 'series'> & { series?: Partial<Editor['series']> };

export const getEditor = (editorId: string) =>
	convert(apiGet<RawEditor>(path`/editors/${editorId}`), (editor): Editor => {
		// An empty publisher name matches every series.
		if (!editor.name) throw new TypeError('A publisher without a name');
		// The zeros come first, so that existing counts replace them: `{ total: 5 }` becomes total
		// 5, digital 0 and paper 0.
		return { ...editor, series: { total: 0, digital: 0, paper: 0, ...editor.series } };
	});

/**
 * Converts before caching, so the cache receives playlists in the app's format. The parameter
 * `path` hides the imported tag function here, so callers must build the address with it
 * beforehand.
 */
const postPlaylists = (path: string, request: ListRequest, flags?: typeof PUBLIC) =>
	cacheResponse(playlists, convertPage(postList<RawPlaylist>(path, request, flags), toPlaylist));

export const searchPlaylists = (request: ListRequest = { limit: 24 }) =>
	postPlaylists('/search/playlists', request);

export const searchPublicPlaylists = (request: ListRequest) =>
	postPlaylists('/search/playlists', request, PUBLIC);

/**
 * `editor` comes last and replaces an editor in the caller's filter, while the other filters are
 * kept.
 */
export const getEditorPlaylists = ({
	editorId,
	filter,
	...request
}: ListRequest & { editorId: string }) =>
	postPlaylists('/search/playlists', { ...request, filter: { ...filter, editor: editorId } });

/**
 * The name only goes into the address, where the `path` tag encodes it. The rest of the request
 * becomes the body.
 */
export const getUserPlaylists = ({ username, ...request }: ListRequest & { username: string }) =>
	postPlaylists(path`/playlists/user/${username}`, request);

/** Playlists that contain the series. */
export const getSeriePlaylists = ({ pathName, ...request }: ListRequest & { pathName: string }) =>
	postPlaylists(path`/playlists/series/${pathName}`, request);

/**
 * Shares its cache with the lists above, so both must convert with toPlaylist.
 */
export const getPlaylist = (playlistId: string) =>
	cacheResponse(
		playlists,
		convert(apiGet<RawPlaylist>(path`/playlists/${playlistId}`), toPlaylist)
	);

type PlaylistFields = Partial<Pick<Playlist, 'title' | 'description' | 'image' | 'isPublic'>>;

/**
 * The new playlist is converted, but unlike those that are read it isn't passed to the cache.
 */
export const createPlaylist = (body: PlaylistFields) =>
	convert(apiPost<RawPlaylist>('/playlists', { body }), toPlaylist);

export const updatePlaylist = ({ playlistId, ...body }: PlaylistFields & { playlistId: string }) =>
	apiUpdate(path`/playlists/${playlistId}`, { body });

/** `add` and `remove` contain path names of series. */
export const updatePlaylistSeries = ({
	playlistId,
	...body
}: {
	playlistId: string;
	add?: string[];
	remove?: string[];
}) => apiPost(path`/playlists/addSeries/${playlistId}`, { body });

export const deletePlaylist = (playlistId: string) =>
	ignoreNotFound(apiDelete(path`/playlists/${playlistId}`));

export const followPlaylist = ({
	playlistId,
	action
}: {
	playlistId: string;
	/**
	 * Becomes the last part of the address, so these words must match the service's.
	 */
	action: 'follow' | 'unfollow';
}) => apiUpdate(path`/playlists/${playlistId}/${action}`);

export const getCharacters = (request: ListRequest = { limit: 24 }) =>
	postList<Character>('/characters/all', request, PUBLIC);

/** The signed-in user's reactions. Characters without one are omitted. */
export const getCharacterReactions = (charactersIds: string[]) =>
	asList(
		apiGet<{ entityId: string; value: Reaction }[]>('/reactions/characters/all', {
			params: { ...SOCIAL, charactersIds }
		}),
		({ entityId }) => entityId
	);

/**
 * The ID is sent twice, in the address and as `entityId` in the body.
 */
export const setCharacterReaction = (value: Reaction, characterId: string) =>
	apiUpdateAlt(path`/reactions/characters/${characterId}`, {
		params: SOCIAL,
		body: { value, entityId: characterId }
	});

export const removeCharacterReaction = (characterId: string) =>
	apiDelete(path`/reactions/characters/${characterId}`, { params: SOCIAL });

/**
 * An event as the service sends it: its series are unconverted, and series or media may be absent.
 */
type RawEvent = Omit<CalendarEvent, 'series' | 'media'> & {
	series?: RawSerie[];
	media?: CalendarEvent['media'];
};

/**
 * The named fields are rebuilt and the others are copied through `event`. Dates are compared by
 * the parsed time of their start, and a date without an end gets its start as the end, so it
 * covers a single moment.
 */
export const getCalendarDetails = (body: { filter: { startDate: string; endDate: string } }) =>
	convertList(
		asList(apiPost<RawEvent[]>('/calendar/details', { body }), idOrItself),
		({ dates, series, media = [], volume, paperVolume, chapter, ...event }): CalendarEvent => ({
			...event,
			volume: uniqueEntries(volume, byNumber),
			paperVolume: uniqueEntries(paperVolume, byNumber),
			chapter: uniqueEntries(chapter, byNumber),
			// Removes dates without a valid start, which the calendar can't display.
			dates: uniqueEntries(dates, ({ startDate }) => Date.parse(startDate)).map(
				({ startDate, endDate = startDate }) => ({ startDate, endDate })
			),
			media,
			series: toSeries(series)
		})
	);

/** Series that the user follows. */
export const getCalendarInterests = () =>
	convertList(
		asList(
			apiGet<{ topic: string; series?: RawSummary }[]>('/calendar/interests'),
			({ topic, series }) => topic && (series?.pathName ?? topic)
		),
		({ topic, series }): Interest => ({ topic, series: series && toSummary(series) })
	);

/**
 * Adding and removing use the same address, so the topic is sent in the body, even with DELETE.
 */
export const addCalendarInterest = (body: { topicId: string }) =>
	apiPost('/calendar/interests', { body });
export const removeCalendarInterest = (body: { topicId: string }) =>
	apiDelete('/calendar/interests', { body });
