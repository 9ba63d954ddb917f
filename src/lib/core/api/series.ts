import type {
	AdvisedSerie,
	Cursor,
	Edition,
	LibraryUserData,
	Page,
	Position,
	ReadableChapter,
	ReadingStatus,
	SavedReaderSettings,
	Serie,
	Volume
} from '../records.ts';
import {
	asList,
	asPage,
	asRecord,
	byNumber,
	convert,
	convertList,
	convertPage,
	uniqueEntries,
	emptyAs,
	PUBLIC,
	QUIET
} from './responses.ts';
import { apiGet, apiPost, apiUpdate, path } from './request.ts';
import { toSerie, toSeries, toSummary, type RawSerie, type RawSummary } from './shapes.ts';

interface OfSerie {
	pathName: string;
}

export const searchSeries = (query: Cursor & { title?: string } = { title: '', limit: 24 }) =>
	convertPage(
		asPage(apiGet<Page<RawSerie>>('/series/search', { params: { ...PUBLIC, ...query } })),
		toSerie<Serie>
	);

interface Contents {
	volumes?: Volume[];
	editions?: Edition[];
}

/** Merges editions with the same name, because editions are identified by their names. */
const editionsOf = (list: readonly Edition[] = []) =>
	uniqueEntries(list, ({ name }) => name).map((edition) => {
		const same = list.filter(({ name }) => name === edition.name);
		const volumes = same.flatMap(({ volumes = [] }) => volumes);
		return { ...edition, volumes: uniqueEntries(volumes, byNumber) };
	});

/** Fills in missing lists, so that screens don't treat them as still loading. */
const withContents = <T extends Contents>(record: T): T & Required<Contents> => ({
	...record,
	volumes: uniqueEntries(record.volumes, byNumber).map(({ chapters, ...volume }) => ({
		...volume,
		chapters: uniqueEntries(chapters, byNumber)
	})),
	editions: editionsOf(record.editions)
});

export const getSerie = (pathName: string) =>
	convert(apiGet<RawSerie>(path`/series/${pathName}`), (raw) =>
		withContents({
			...toSerie<Serie & Pick<SeriePopup, 'wishDigital' | 'wishPaper'>>({ ...raw, pathName }),
			otherMedia: uniqueEntries(
				raw.otherMedia,
				({ type, title }) => type && `${type} ${title}`
			).map(({ type, title = '', ...adaptation }) => ({
				...adaptation,
				type: type === 'serie_tv' ? 'serieTv' : type,
				title
			}))
		})
	);

export const getSerieVolumes = (pathName: string) =>
	convert(asRecord(emptyAs(apiGet<Contents>(path`/series/${pathName}/volumes`), {})), (data) =>
		withContents({ volumes: data.volumes, editions: data.editions })
	);

/** Details of a series that aren't in the local search index. */
export interface SeriePopup extends Pick<Serie, '_id' | 'endDate' | 'officialGroup' | 'userData'> {
	/** Whether the user has asked for a digital edition, which doesn't exist yet. */
	wishDigital?: boolean;
	wishPaper?: boolean;
}

const loadPopupRecord = (path: string) =>
	convert(
		apiGet<SeriePopup>(path),
		({ _id, endDate, officialGroup, userData, wishDigital, wishPaper }): SeriePopup => ({
			_id,
			endDate,
			officialGroup,
			userData,
			wishDigital,
			wishPaper
		})
	);

export const getSeriePopup = (pathName: string) =>
	loadPopupRecord(path`/series/${pathName}/popup/v3`);
/** Fallback for services that don't have the newer endpoint of `getSeriePopup` yet. */
export const getSeriePopupV2 = (pathName: string) =>
	loadPopupRecord(path`/series/${pathName}/popup/v2`);

export const getSerieCounts = ({ pathName }: OfSerie) =>
	asRecord(apiGet<{ reviews: number; comments: number }>(path`/series/${pathName}/counts`));

export const getRelatedSeries = ({ pathName }: OfSerie) =>
	convert(asList(apiGet<RawSerie[]>(path`/series/${pathName}/related`)), toSeries);

const NO_ADVICES = 'SERIES_ERROR.SERIES_HAS_NO_ADVICES';

/** Series that other users recommend to readers of this one. */
export const getAdvices = ({ pathName, ...cursor }: OfSerie & Cursor) =>
	convertPage(
		asPage(
			apiGet<Page<RawSerie>>(path`/series/${pathName}/advices`, { params: { ...cursor } }),
			undefined,
			NO_ADVICES
		),
		toSerie<AdvisedSerie>
	);

/** The signed-in user's own recommendations. */
export const getMyAdvices = ({ pathName }: OfSerie) =>
	convertList(
		asList(apiGet<RawSummary[]>(path`/series/${pathName}/advices/my`), undefined, NO_ADVICES),
		toSummary
	);

/** Replaces the user's recommendations for this series. */
export const saveAdvices = ({ pathName, seriesAdviced }: OfSerie & { seriesAdviced: string[] }) =>
	apiUpdate(path`/series/${pathName}/advices`, { body: { seriesAdvised: seriesAdviced } });

export const addWish = ({
	seriesPath,
	wishFormat
}: {
	seriesPath: string;
	wishFormat: 'wishDigital' | 'wishPaper';
}) => apiPost(path`/series/${seriesPath}/wish`, { body: { [wishFormat]: 'add' } });

export const recommendSerie = ({
	userId,
	...body
}: {
	userId: string;
	seriesPath: string;
	volume?: number;
	chapter?: number;
	message?: string;
}) => apiPost(path`/series/recommend/${userId}`, { body });

export const followSerie = (body: { action: 'follow' | 'unfollow'; seriesId: string }) =>
	apiPost('/series/follow', { body });

/** An error response can contain a new `readerToken`, the token that authorises loading pages. */
export const getChapter = ({
	seriePath,
	volumeId,
	chapNumb,
	sessionToken,
	download
}: {
	seriePath: string;
	/** Volume number. */
	volumeId: number;
	chapNumb: number;
	sessionToken: string;
	download?: boolean;
}) =>
	convert(
		apiGet<ReadableChapter>(path`/series/${seriePath}/volume/${volumeId}/chapter/${chapNumb}`, {
			params: { download: download || undefined },
			headers: { 'x-reader-token': sessionToken }
		}),
		(chapter) => ({ ...chapter, pages: chapter.pages ?? [] })
	);

export const resetReader = () =>
	asRecord(emptyAs(apiUpdate<{ newSession?: string }>('/reset/reader'), {}));

/** Returns an empty record for a series that isn't in the library. */
export const getUserLibrarySerie = ({ pathName, username }: OfSerie & { username: string }) =>
	convert(
		apiGet<LibraryUserData | undefined>(path`/users/${username}/library/series/${pathName}`),
		(data = {}) => data
	);

export const setLibraryStatus = ({
	seriePath,
	status
}: {
	seriePath: string;
	status: ReadingStatus;
}) => apiUpdate(path`/users/library/${seriePath}`, { params: QUIET, body: { status } });

export const saveReadingProgress = ({
	seriePath,
	lastRead,
	progress,
	date
}: {
	seriePath: string;
	lastRead: Position;
	progress: Position;
	/** Time of reading, as an ISO string. */
	date: string;
}) =>
	apiUpdate(path`/users/library/${seriePath}/progress`, {
		body: { lastRead, progress, date: { lastRead: date } }
	});

export const saveReaderSettings = ({
	seriePath,
	readerSettings
}: {
	seriePath: string;
	readerSettings: SavedReaderSettings;
}) => apiUpdate(path`/users/library/${seriePath}/reader`, { body: { readerSettings } });
