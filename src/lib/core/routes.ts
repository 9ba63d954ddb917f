/** Builds URLs of the app's pages. Parameters are URL-encoded. */
import { path } from './api/request.ts';
import type { Position } from './records.ts';
import { FIRST_PAGE } from './series.ts';

type Query = Record<string, string | number | undefined>;

/** Appends the parameters that have a value. */
function withQuery(address: string, query: Query = {}): string {
	const entries = Object.entries(query).filter(([, value]) => value !== undefined && value !== '');
	if (entries.length === 0) return address;
	return `${address}?${new URLSearchParams(entries.map(([name, value]) => [name, String(value)]))}`;
}

const page =
	<Q extends Query = Query>(address: string) =>
	(query?: Q) =>
		withQuery(address, query);

/** Parameters that link to content on a series' page, which its popup can't display. */
const PLACES_IN_SERIE = ['communityTab', 'threadId', 'reviewId', 'commentId'];

/**
 * Returns the query string of a series URL if it links to a review, comment or thread, otherwise an empty
 * string.
 */
export function placeInSerie({ pathname, search }: Pick<URL, 'pathname' | 'search'>): string {
	const query = new URLSearchParams(search);
	return /^\/+serie\//.test(pathname) && PLACES_IN_SERIE.some((name) => query.has(name))
		? search
		: '';
}

/** Route ID of the reader. */
export const READER_ROUTE = '/serie/[slug]/[...page]/reader';

export const routes = {
	home: page('/home'),
	menu: page('/menu'),
	offline: page('/offline'),
	reload: page<{ prevRoute: string }>('/reload'),

	/** `returnTo` is the page to open after signing in. */
	login: page<{ returnTo?: string }>('/login'),
	logout: page('/logout'),
	register: page('/register'),
	verifyEmail: page<{ email: string; code: string; autosend?: string }>('/register/verifyEmail'),
	verifyAccount: page('/verify-account'),
	forgotPassword: page('/forgot-password'),
	contactUs: page('/contact-us'),
	recoveryAccount: page('/recovery-account'),
	welcome: page('/welcome'),
	onboarding: page('/onboarding'),

	serie: (pathName: string, query?: Query) => withQuery(path`/serie/${pathName}`, query),
	serieCommunity: (pathName: string, query?: Query) =>
		withQuery(path`/serie/${pathName}/community`, query),
	/** Full list of a section on the series' page. */
	serieList: (pathName: string, list: 'characters' | 'other-media' | 'advices' | 'playlists') =>
		path`/serie/${pathName}/${list}`,
	reader: (pathName: string, { volume, chapter, page }: Position = FIRST_PAGE) =>
		path`/serie/${pathName}/${volume}/${chapter}/${page}/reader`,

	search: page('/search'),
	advancedSearch: page('/advanced-search'),
	ranking: page<{ tab?: string }>('/catalog/ranking'),
	editors: page('/catalog/editors'),
	editor: (id: string) => path`/catalog/editors/${id}`,
	characters: page('/catalog/characters'),
	collections: page('/collections'),
	collection: (name: string) => path`/collections/${name}`,
	subscriptionPlans: page<{ type: 'discover' | 'cancel' }>('/collections/subscription/redirect'),
	subscriptionChecks: page('/subscription-checks'),
	playlists: page('/catalog/playlists'),
	playlist: (id: string) => path`/playlist/${id}`,
	/** The user's own and followed playlists. */
	libraryPlaylists: page('/library/playlist'),
	/** Playlist with the user's reading progress; `playlist` is the public page. */
	libraryPlaylist: (id: string) => path`/library/playlist/${id}`,
	calendar: page<{ tab?: 'digital' | 'paper' | 'extra' }>('/calendar'),
	community: page('/community'),

	library: page('/library'),
	libraryPage: (name: 'home' | 'serie' | 'purchases' | 'wishlist', query?: Query) =>
		withQuery(path`/library/${name}`, query),
	libraryGenre: (name: string) => path`/library/home/${name}`,
	/** Series that can be downloaded; with `serie`, the chapters of one series. */
	download: page<{ serie?: string; tab?: 'purchases' | 'subscription' }>('/download'),
	downloadedSeries: page('/library/download'),
	downloadedSerie: (pathName: string) => path`/library/download/${pathName}`,
	purchases: (pathName: string) => path`/library/purchases/${pathName}`,
	libraryWishlist: (pathName: string) => path`/library/wishlist/${pathName}`,
	cart: page('/cart'),

	ownProfile: page('/profile'),
	profile: (username: string) => path`/profile/@${username}`,
	transactions: (username: string, query?: { tab: 'purchases' | 'coupon' | 'coin' }) =>
		withQuery(path`/profile/@${username}/transactions`, query),
	profilePage: (username: string, name: 'activities' | 'contributions', query?: Query) =>
		withQuery(path`/profile/@${username}/${name}`, query),
	wishlist: (username: string) => path`/profile/@${username}/library?tab=wishlist`,
	serieWishlist: (username: string, pathName: string) =>
		path`/profile/@${username}/wishlist/${pathName}`,

	settings: page('/settings'),
	settingsPage: (
		name:
			| 'activities'
			| 'documentation'
			| 'download'
			| 'interests'
			| 'modify-profile'
			| 'notifications'
			| 'purchases'
			| 'referral'
			| 'roles'
			| 'security'
			| 'subscriptions'
			| 'sync-account'
			| 'updates',
		query?: Query
	) => withQuery(path`/settings/${name}`, query),
	support: page('/support'),
	supportPage: (
		name:
			| 'become-staffer'
			| 'contact'
			| 'documentation'
			| 'faq'
			| 'missing'
			| 'report'
			| 'tickets'
			| 'who-we-are'
	) => path`/support/${name}`,
	/** All account settings on one page. */
	profileSettings: page<{ tab?: string }>('/profile/settings'),
	ownTickets: page('/profile/tickets')
};
