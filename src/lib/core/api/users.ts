import { get } from 'svelte/store';
import type {
	Activity,
	CartEntry,
	Friend,
	LibraryFormat,
	LibraryStats,
	LibraryUserData,
	LinkedAccounts,
	ListRequest,
	OnboardingPreferences,
	OwnedGenre,
	Page,
	PublicProfile,
	ReadingStatus,
	Referral,
	Review,
	SerieComment,
	Ticket,
	TicketFiles,
	User,
	UserChanges,
	WishedEdition,
	Wishlist,
	WishlistEntry
} from '../records.ts';
import { withoutOutdated, type Attempts } from '../saving/profile-attempts.ts';
import { comments, cacheResponse, reviews } from '../saving/cached-records.ts';
import { enqueue } from '../saving/task-queue.ts';
import { savePreference, USER_KEY } from '../preferences.ts';
import { user } from '../stores.ts';
import {
	AS_GUEST,
	asList,
	asPage,
	asRecord,
	convert,
	convertPage,
	uniqueEntries,
	idOrItself,
	listOf,
	emptyAs,
	postList,
	PUBLIC
} from './responses.ts';
import { apiDelete, apiGet, apiPost, apiUpdate, path, type ApiResult } from './request.ts';
import {
	toCartVolumes,
	toLibraryEntry,
	toOpinion,
	toSerie,
	toSeries,
	toUser,
	type RawActivity,
	type RawCartVolume,
	type RawContribution,
	type RawLibraryEntry,
	type RawSerie,
	type RawUser
} from './shapes.ts';

interface OfUser {
	username: string;
}

export const getUser = () => convert(apiGet<RawUser>('/users'), toUser<User>);

/**
 * Sequence number of requests that return the signed-in user, so that an older response can't overwrite a
 * newer one.
 */
let calls = 0;
let latestAnswered = 0;

/** Reloads the signed-in user and saves the record on the device for the next start. */
export async function refreshUser(): Promise<ApiResult<User>> {
	const call = ++calls;
	const answer = await getUser();
	if (!answer.error) await cacheUser(answer.data, call);
	return answer;
}

async function cacheUser(data: User, call: number): Promise<void> {
	if (call < latestAnswered) return;
	latestAnswered = call;
	user.set(data);
	await savePreference(USER_KEY, data);
}

/** Applies changes that another endpoint has already saved. */
export const adoptUserChange = (changes: Partial<User>) =>
	cacheUser({ ...get(user), ...changes } as User, ++calls);

export const getPublicUser = (username: string) =>
	convert(
		apiGet<RawUser<PublicProfile>>(path`/users/${username}`, { params: PUBLIC }),
		toUser<PublicProfile>
	);

/** Merges changes into a profile, including its nested settings. */
export const withChanges = <Profile extends UserChanges>(
	profile: Profile,
	changes: UserChanges
): Profile => deepMerge(profile, changes) as Profile;

function deepMerge(below: object, above: object): object {
	const merged: Record<string, unknown> = { ...below };
	for (const [name, value] of Object.entries(above)) {
		merged[name] = isRecord(value) ? deepMerge(merged[name] ?? {}, value) : value;
	}
	return merged;
}

const isRecord = (value: unknown): value is object =>
	typeof value === 'object' && value !== null && !Array.isArray(value);

/**
 * Saves changed fields of the signed-in user's profile and settings. Saves run one after the other,
 * because each is based on the service's current record. `earlier` contains failed attempts to save some
 * of these changes.
 */
export const saveProfile = (
	changes: UserChanges,
	earlier: Attempts = {}
): Promise<ApiResult<User>> => enqueue('user record', () => updateUser(changes, earlier));

/**
 * The service replaces the whole record, so the current one is loaded and merged first. If that fails,
 * nothing is sent: other settings would be lost.
 */
async function updateUser(changes: UserChanges, earlier: Attempts): Promise<ApiResult<User>> {
	const current = await refreshUser();
	if (current.error) return current;
	const due = withoutOutdated(changes, earlier, current.data);
	const record = withChanges(current.data, due);
	const { favoriteSeries, favoriteCharacters } = record;
	// The list must not mix IDs and path names. Series from the local index, which users add, have no IDs.
	const key = !due.favoriteSeries && favoriteSeries?.every(({ _id }) => _id) ? '_id' : 'pathName';
	const answer = await updateUserWithToken({
		...record,
		birthday: record.birthday?.slice(0, 'YYYY-MM-DD'.length),
		favoriteSeries: favoriteSeries?.map((serie) => serie[key]),
		favoriteCharacters: favoriteCharacters?.map(({ _id }) => _id)
	});
	if (answer.error) return answer;
	// The response may lack the counters, and contain the favourites as they were sent, without titles and
	// pictures. A new sequence number, since requests sent during the save may return the old record.
	await cacheUser({ ...record, ...answer.data, favoriteSeries, favoriteCharacters }, ++calls);
	return answer;
}

/**
 * Updates only the given fields. `jwt` is the token of a new account that hasn't been stored as the
 * session yet.
 */
export const updateUserWithToken = (body: object, jwt = '') =>
	convert(apiUpdate<RawUser>('/users', { params: { jwt }, body }), toUser<User>);

export const saveOnboardingPreferences = (body: Partial<OnboardingPreferences>) =>
	apiPost('/home/user/preferences', { body });

export const requestRole = (body: {
	role: string;
	firstName: string;
	lastName: string;
	email: string;
	requestMessage: string;
}) => apiUpdate('/users/askRole', { body });

/** Makes the service send a confirmation code by e-mail. */
export const requestAccountDeletion = () => apiPost('/users/delete-request');
export const deleteAccount = (body: { code: string }) => apiPost('/users/delete', { body });

export const getSocials = () =>
	convert(apiGet<LinkedAccounts | undefined>('/users/socials'), (accounts = {}) => accounts);
export const linkMirovaleAccount = (body: { email: string; password: string }) =>
	apiPost('/users/mirovale/link', { body });
export const syncMirovaleAccount = () => apiGet('/users/mirovale/sync');

/** Keeps invited friends without a username, because their accounts were deleted. */
export const getReferral = () =>
	convert(apiGet<Referral>('/users/referral'), ({ users, referralsByMonth, ...referral }) => ({
		...referral,
		users: uniqueEntries(users, (friend) => friend.username ?? friend),
		referralsByMonth: uniqueEntries(
			referralsByMonth,
			({ year, month }) => month && `${year} ${month}`
		)
	}));
/** Returns the name of the code's owner. */
export const checkReferralCode = (body: { code: string }) =>
	asRecord(apiPost<{ name: string }>('/users/referral/check', { params: AS_GUEST, body }));

export const registerDevice = (body: { fingerprint: string }) => apiPost('/users/device', { body });

type RawWishlistEntry = Omit<RawSerie, 'digital' | 'paper'> & Wishlist;

export const getWishlist = ({ username, limit = 36, ...request }: OfUser & ListRequest) =>
	convertPage(
		postList<RawWishlistEntry>(path`/users/${username}/wishlist`, { limit, ...request }),
		({ digital = [], paper = [], ...raw }): WishlistEntry => ({ ...toSerie(raw), digital, paper })
	);

/** All series with digital volumes on the user's wishlist. */
export const getDigitalWishlist = () =>
	convertPage(
		asPage(
			apiGet<Page<Omit<RawSerie, 'digitalVolumes'> & { digitalVolumes?: RawCartVolume[] }>>(
				'/users/wishlist/digital'
			)
		),
		({ digitalVolumes = [], ...raw }): CartEntry => ({
			series: toSerie(raw),
			volumes: toCartVolumes(digitalVolumes)
		})
	);

/** Replaces the wished volumes of each given format. */
export const updateSerieWishlist = ({
	pathName,
	newDigitalWishlist,
	newPaperWishlist
}: {
	pathName: string;
	newDigitalWishlist?: number[];
	newPaperWishlist?: WishedEdition[];
}) =>
	apiPost(path`/users/wishlist/${pathName}`, {
		body: { digital: newDigitalWishlist, paper: newPaperWishlist }
	});

export const addToWishlist = ({
	pathName,
	digitalVolumesToAdd,
	paperVolumesToAdd
}: {
	pathName: string;
	digitalVolumesToAdd?: number[];
	paperVolumesToAdd?: WishedEdition[];
}) =>
	apiUpdate(path`/users/wishlist/add/${pathName}`, {
		body: { digital: digitalVolumesToAdd, paper: paperVolumesToAdd }
	});

export const removeFromWishlist = ({
	pathName,
	digitalVolumesToRemove,
	paperVolumesToRemove
}: {
	pathName: string;
	digitalVolumesToRemove?: number[];
	paperVolumesToRemove?: WishedEdition[];
}) =>
	apiUpdate(path`/users/wishlist/remove/${pathName}`, {
		body: { digital: digitalVolumesToRemove, paper: paperVolumesToRemove }
	});

export const getUserLibrary = ({
	username,
	format,
	limit = 24,
	...request
}: OfUser & ListRequest & { format: LibraryFormat | 'all' }) =>
	convertPage(
		postList<RawLibraryEntry>(path`/users/${username}/library/${format}`, { limit, ...request }),
		toLibraryEntry
	);

/** Contains either the path names of the user's series or their number. */
type RawOwnedGenre = Pick<OwnedGenre, 'name'> & { series?: string[] | number };

const toOwnedGenre = ({ name, series = [] }: RawOwnedGenre): OwnedGenre =>
	typeof series === 'number'
		? { name, number: series, series: [] }
		: { name, number: series.length, series };

export const getUserLibraryGenres = ({ username }: OfUser) =>
	convert(
		emptyAs(apiGet<{ genres: RawOwnedGenre[] }>(path`/users/${username}/library/genres`), {
			genres: []
		}),
		(data) => ({ genres: listOf(data?.genres, ({ name }) => name).map(toOwnedGenre) })
	);

export const getLibraryStats = () =>
	convert(apiGet<LibraryStats | undefined>('/users/library/stats'), (stats) => stats ?? {});

interface LibraryChange {
	seriesPath: string;
	format: LibraryFormat;
	hideLoading?: boolean;
}

export const addSerieToLibrary = ({ hideLoading, ...body }: LibraryChange) =>
	apiPost('/users/library/add/v2', { params: { hideLoading }, body });

/** Returns the remaining library record, for example if only the digital format was removed. */
export const removeSerieFromLibrary = ({ hideLoading, ...body }: LibraryChange) =>
	convert(
		apiPost<LibraryUserData | undefined>('/users/library/remove', {
			params: { hideLoading },
			body
		}),
		(data = {}) => data
	);

export const updateLibraryStatus = ({
	seriesPath,
	status
}: {
	seriesPath: string;
	status: ReadingStatus;
}) => apiUpdate(path`/users/library/${seriesPath}`, { body: { status } });

/** Replaces the owned volumes of each given paper edition. */
export const addPurchasedVolumes = ({
	seriesPath,
	newPurchasedList
}: {
	seriesPath: string;
	newPurchasedList: { name: string; volumes: number[] }[];
}) => apiPost('/users/library/add/volumes', { body: { seriesPath, purchased: newPurchasedList } });

export const setPaperReadStatus = ({
	pathName,
	editionName,
	read = [],
	notRead = []
}: {
	pathName: string;
	editionName: string;
	read?: number[];
	notRead?: number[];
}) =>
	apiUpdate(path`/users/library/${pathName}/paper/status`, {
		body: { editionName, read, notRead }
	});

export const getFriends = ({ username, ...request }: OfUser & ListRequest) =>
	postList<Friend>(path`/users/${username}/friends`, request);

export const getFriendRequests = () => asList(apiGet<Friend[]>('/users/friend/received'));

interface OfFriend {
	friendUsername: string;
}

export const sendFriendRequest = ({ friendUsername }: OfFriend) =>
	apiPost(path`/users/friend/request/${friendUsername}`);
export const cancelFriendRequest = ({ friendUsername }: OfFriend) =>
	apiDelete(path`/users/friend/remove-pending/${friendUsername}`);
export const removeFriend = ({ friendUsername }: OfFriend) =>
	apiDelete(path`/users/friend/remove/${friendUsername}`);
export const acceptFriendRequest = ({ friendUsername }: OfFriend) =>
	apiUpdate(path`/users/friend/accept/${friendUsername}`);
export const declineFriendRequest = ({ friendUsername }: OfFriend) =>
	apiUpdate(path`/users/friend/decline/${friendUsername}`);

export const getActivities = ({ username, ...request }: OfUser & ListRequest) =>
	convert(
		convertPage(
			postList<RawActivity>(path`/users/${username}/activities`, request, PUBLIC, idOrItself),
			({ content, ...activity }): Activity => ({
				...activity,
				content: { ...content, series: content.series && toSeries(content.series) }
			})
		),
		// Without an ID, the last activity can't be the cursor for another page.
		(data) => (data.page.at(-1)?._id ? data : { ...data, totalItems: data.page.length })
	);

export const getUserComments = ({ username, ...request }: OfUser & ListRequest) =>
	cacheResponse(
		comments,
		convertPage(
			postList<RawContribution>(path`/users/${username}/comments`, request),
			toOpinion<SerieComment>
		)
	);

export const getUserReviews = ({ username, ...request }: OfUser & ListRequest) =>
	cacheResponse(
		reviews,
		convertPage(
			postList<RawContribution>(path`/users/${username}/reviews`, request),
			toOpinion<Review>
		)
	);

export const getTickets = (request: ListRequest = { limit: 12 }) =>
	convertPage(
		postList<Ticket>('/tickets', request, PUBLIC, ({ _id, createdAt }) => createdAt && _id),
		({ messages = [], ...ticket }): Ticket => ({ ...ticket, messages })
	);

export const sendTicketMessage = ({
	ticketId,
	message
}: {
	ticketId: string;
	message: { text: string; files: TicketFiles };
}) => apiPost<undefined>(path`/tickets/${ticketId}/messages`, { body: { message } });
