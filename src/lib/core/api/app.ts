import type {
	Carousel,
	Challenge,
	CollectionRows,
	Cursor,
	Page,
	Review,
	Reward,
	SeasonPass,
	Serie
} from '../records.ts';
import {
	AS_GUEST,
	asPage,
	asRecord,
	byNumber,
	mapValid,
	convert,
	convertPage,
	uniqueEntries,
	postList,
	PUBLIC,
	QUIET
} from './responses.ts';
import { apiGet, apiPost, path, type ApiResult } from './request.ts';
import {
	toLibraryEntry,
	toPlaylist,
	toOpinion,
	toSerie,
	toSeries,
	type RawContribution,
	type RawLibraryEntry,
	type RawPlaylist,
	type RawSerie
} from './shapes.ts';

/** Whether the service still supports this version of the app. */
export const getAppVersionStatus = (params: { version: string; platform: string }) =>
	asRecord(
		apiGet<{ status: 'CURRENT_VERSION' | 'OLD_VERSION' | 'DEPRECATED_VERSION' }>('/app/status', {
			params: { ...AS_GUEST, ...QUIET, ...params }
		})
	);

type RawCarousel = Omit<Carousel, 'series' | 'playlists' | 'reviews'> & {
	series?: RawSerie[];
	playlists?: RawPlaylist[];
	reviews?: RawContribution[];
};

const byName = ({ name }: { name: string }) => name;

const toCarousel = ({ series, playlists, reviews, ...carousel }: RawCarousel): Carousel => ({
	...carousel,
	categories: uniqueEntries(carousel.categories, byName),
	genres: uniqueEntries(carousel.genres, byName),
	digitalVolumes: uniqueEntries(carousel.digitalVolumes, byNumber),
	series: toSeries(series),
	playlists: mapValid(uniqueEntries(playlists), toPlaylist),
	reviews: mapValid(uniqueEntries(reviews), toOpinion<Review>)
});

export interface RawCollectionRows {
	carousels: { row: number; carousel: RawCarousel }[];
}

export const toCollectionRows = ({ carousels }: RawCollectionRows): CollectionRows => ({
	carousels: mapValid(
		uniqueEntries(carousels, ({ row }) => row),
		(entry) => ({ ...entry, carousel: toCarousel(entry.carousel) })
	)
});

/**
 * The first response contains all rows of the page; some of them only have content in later responses.
 */
export const getCollectionRows = ({
	name,
	limit,
	row
}: {
	name: string;
	limit: number;
	row: number;
}) =>
	convert(
		apiGet<RawCollectionRows>(path`/collections/${name}/rows`, {
			params: { ...PUBLIC, ...QUIET, limit, row }
		}),
		toCollectionRows
	);

export const getMirovaleSections = () =>
	convert(
		apiGet<{ layout?: { section: { title: string; series: RawSerie[] } }[] }>('/mirovale', {
			params: { row: 0, limit: 10 }
		}),
		({ layout = [] }) =>
			mapValid(layout, ({ section }) => ({
				title: section.title,
				series: toSeries(section.series)
			}))
	);

/** Reports how long a promoted series' banner video was watched. */
export const sendBannerVideoReport = (body: {
	/** Percentage with two decimals as a string ("12.50"), or 0. */
	percentageViewed: string | 0;
	played: boolean;
	seriesButtonClicked: boolean;
	seriesPath: string;
}) => apiPost('/series/banner-report', { params: QUIET, body });

/** Series that the user is currently reading. The cursor consists of `libraryId` and `updatedAt`. */
export const getOngoingLibrary = (cursor: Cursor) =>
	convertPage(
		postList<RawLibraryEntry>('/home/user/library/ongoing', cursor, QUIET),
		toLibraryEntry
	);

export const getVorlanRecommendations = (cursor: Cursor) =>
	convertPage(
		asPage(
			apiGet<Page<RawSerie>>('/home/user/recommendation/vorlan', {
				params: { ...QUIET, ...cursor }
			})
		),
		toSerie<Serie>
	);

export const NO_SEASON_PASS = 'NO_ACTIVE_SEASON_PASS';

const challengesOf = (list?: Challenge[]) =>
	uniqueEntries(list, ({ _id, code, name, target }) => code && name && target && _id);

const rewardsOf = (list?: Reward[]) => uniqueEntries(list, ({ _id, prize }) => prize && _id);

/** Adds the lists of a season or event that the service omits when they are empty. */
const asSeasonPass = (call: Promise<ApiResult<SeasonPass>>) =>
	convert(asRecord(call), ({ challenges, events, rewards, specialRewards, ...pass }) => ({
		...pass,
		challenges: challengesOf(challenges),
		events: uniqueEntries(events, ({ title, startDate }) => startDate + title).map((event) => ({
			...event,
			challenges: challengesOf(event.challenges)
		})),
		rewards: rewardsOf(rewards),
		specialRewards: rewardsOf(specialRewards)
	}));

export const getSeasonPassStatus = () =>
	asSeasonPass(apiGet('/season-pass/status', { params: { ...PUBLIC, ...QUIET } }));
export const refreshSeasonPass = () =>
	asSeasonPass(apiGet('/season-pass/refresh', { params: PUBLIC }));
export const participateSeasonPass = () => asSeasonPass(apiPost('/season-pass/participate'));

/** Returns the number of coins granted instead of a volume that the user already owned. */
export const claimSeasonPassReward = (rewardId: string) =>
	convert(
		apiPost<{ refundedCoins?: number } | undefined>(path`/season-pass/rewards/${rewardId}/claim`),
		(data = {}) => data
	);

export const updateChallengeProgress = (body: {
	challengeCodes: string | string[];
	progress: number;
	/** "set" replaces the current progress, "add" increases it. */
	mode: 'set' | 'add';
}) => apiPost('/season-pass/progress', { params: QUIET, body });
