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

/** Whether the app is still up to date. */
export const getAppVersionStatus = (params: { version: string; platform: string }) =>
	asRecord(
		apiGet<{ status: 'CURRENT_VERSION' | 'OLD_VERSION' | 'DEPRECATED_VERSION' }>('/app/status', {
			params: { ...PUBLIC, ...QUIET, ...params }
		})
	);

// Rows of the home page and of the collections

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

/** The first call answers every row of the page, the later ones perhaps without their content. */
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
		apiGet<{ carousels: { row: number; carousel: RawCarousel }[] }>(
			path`/collections/${name}/rows`,
			{ params: { ...PUBLIC, ...QUIET, limit, row } }
		),
		({ carousels }): CollectionRows => ({
			carousels: mapValid(
				uniqueEntries(carousels, ({ row }) => row),
				(entry) => ({ ...entry, carousel: toCarousel(entry.carousel) })
			)
		})
	);

/** The sections of the partner brand's own page. */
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

/** Tells how a promoted series' banner was used. */
export const sendBannerVideoReport = (body: {
	/** A text with two decimals, or 0. */
	percentageViewed: string | 0;
	played: boolean;
	seriesButtonClicked: boolean;
	seriesPath: string;
}) => apiPost('/series/banner-report', { params: QUIET, body });

/** The series that the user is reading; the cursor is `libraryId` and `updatedAt`. */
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

// Seasonal pass

export const NO_SEASON_PASS = 'NO_ACTIVE_SEASON_PASS';

const challengesOf = (list?: Challenge[]) =>
	uniqueEntries(list, ({ _id, code, name, target }) => code && name && target && _id);

const rewardsOf = (list?: Reward[]) => uniqueEntries(list, ({ _id, prize }) => prize && _id);

/** Lists that a season, or one of its events, doesn't have may be missing. */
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

/** Answers the coins given in place of a volume that the user already owned. */
export const claimSeasonPassReward = (rewardId: string) =>
	convert(
		apiPost<{ refundedCoins?: number } | undefined>(path`/season-pass/rewards/${rewardId}/claim`),
		(data = {}) => data
	);

export const updateChallengeProgress = (body: {
	/** One code, or several that advance together. */
	challengeCodes: string | string[];
	progress: number;
	/** Whether `progress` is the new total or comes on top of it. */
	mode: 'set' | 'add';
}) => apiPost('/season-pass/progress', { params: QUIET, body });
