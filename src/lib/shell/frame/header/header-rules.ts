import { collectionsList } from '#lib/comics/cards/collections-list.ts';
import type { Lookup } from '#lib/core/i18n/i18n.ts';
import type { PageState } from '#lib/core/records.ts';
import { BARE_PAGES } from '../bare-pages.ts';

export type ActionSet = 'general' | 'library' | 'profile' | 'calendar';

/** Content of the header. Displays the logo if there is no title. */
export interface HeaderContent {
	/** `title` and `subtitle` are translation keys. */
	title?: string;
	subtitle?: string;
	/** Username on profile pages. */
	titleData?: string;
	back?: boolean;
	actions?: ActionSet;
}

type Query = Pick<URLSearchParams, 'get'>;

const HIDING_SEGMENTS = [...BARE_PAGES, 'reader', 'search', 'promotions'];

export function isHeaderHidden(route: string, query: Query, signedIn = true): boolean {
	if (route === '/register/verifyEmail') return false;
	const segments = route.split('/');
	// The page with a series' downloads has its own header. Guests are redirected, so they see the default
	// one.
	if (segments[1] === 'download') return signedIn && Boolean(query.get('serie'));
	if (route === '/library/download/[slug]') return true;
	return segments[1] === 'playlist' || segments.some((word) => HIDING_SEGMENTS.includes(word));
}

const SECTIONS: Record<string, HeaderContent> = {
	'advanced-search': { title: 'ctx.route.advanced-search', back: true },
	community: { title: 'ctx.route.community' },
	download: { title: 'ctx.route.download', back: true },
	menu: { title: 'ctx.route.menu', actions: 'general' },
	cart: { title: 'ctx.route.cart', back: true },
	calendar: { title: 'ctx.route.calendar', back: true, actions: 'calendar' }
};

const SETTINGS: Record<string, string> = {
	interests: 'ctx.route.interests',
	referral: 'ctx.route.referral',
	purchases: 'ctx.route.purchases',
	subscriptions: 'ctx.route.subscription_manage'
};

const PURCHASES: Record<string, string> = {
	transactions: 'ctx.route.subtext.purchased_volume',
	coin: 'ctx.route.subtext.purchased_coin',
	coupons: 'ctx.route.subtext.purchased_coupon'
};

const LIBRARY: Record<string, string> = {
	playlist: 'common.playlist',
	purchases: 'common.purchases',
	wishlist: 'ctx.route.wishlist'
};

const CATALOG: Record<string, HeaderContent> = {
	ranking: { title: 'ctx.route.rankings', back: true },
	playlists: { title: 'ctx.route.playlists', back: true },
	// Pages that aren't listed in the catalogue's menu.
	authors: { title: 'ctx.catalog.authors', back: true },
	mirovale: { title: 'ctx.route.subtext.mirovale', back: true }
};

const subtextOf = (page: string | undefined) => (page ? `ctx.route.subtext.${page}` : undefined);

function profile(
	page: string | undefined,
	detail: string | undefined,
	query: Query,
	own?: string
): HeaderContent {
	if (query.get('tab') === 'wishlist' || detail === 'wishlist')
		return { title: 'ctx.route.wishlist', back: true };
	if (page === 'settings') return { title: 'ctx.profile.settings', back: true };
	const name = page?.startsWith('@') ? decodeURIComponent(page.slice(1)) : undefined;
	if (name === undefined || name === own) {
		return { title: 'ctx.route.profile.personal', back: true, actions: 'profile' };
	}
	return { title: 'ctx.route.profile.other', titleData: name, back: true };
}

function settings(page: string | undefined, query: Query, state: PageState): HeaderContent {
	if (page === 'activities') {
		const log = state.place?.activityLog;
		const subtitle = log && `ctx.settings.activities.${log}.header`;
		return { title: 'ctx.settings.activities.title', subtitle, back: true };
	}
	const title = SETTINGS[page ?? ''];
	if (!title) return { title: 'ctx.route.profile.settings', subtitle: subtextOf(page), back: true };
	if (page !== 'purchases') return { title, back: true };
	const tab = state.place?.purchaseCurrentTab ?? query.get('tab') ?? '';
	return { title, subtitle: PURCHASES[tab], back: true };
}

function library(page: string | undefined, owner: string | null, own?: string): HeaderContent {
	if (!page && owner && owner !== own) {
		return { title: 'ctx.route.library_other', titleData: owner, back: true };
	}
	return {
		title: 'ctx.route.library_title',
		subtitle: LIBRARY[page ?? ''],
		back: Boolean(page),
		actions: 'library'
	};
}

export function headerContent(
	url: { pathname: string; searchParams: Query },
	state: PageState,
	username?: string
): HeaderContent {
	const [, section = '', page, detail] = url.pathname.split('/');
	switch (section) {
		case 'profile':
			return profile(page, detail, url.searchParams, username);
		case 'settings':
			return settings(page, url.searchParams, state);
		case 'library':
			if (page === 'download') return SECTIONS.download!;
			return library(page, url.searchParams.get('user'), username);
		case 'collections':
			return {
				title: page ? 'ctx.route.collection' : 'ctx.route.collections',
				subtitle: collectionsList.some(({ kind }) => kind === page) ? subtextOf(page) : undefined,
				back: true
			};
		case 'support':
			return { title: 'ctx.route.support', subtitle: subtextOf(page), back: true };
		case 'catalog':
			// A publisher's banner contains its own back button.
			return CATALOG[page ?? ''] ?? { title: 'ctx.route.catalog', back: !detail };
		default:
			return SECTIONS[section] ?? { actions: 'general' };
	}
}

/** Returns undefined if there is no text for the key, because URLs can contain any value. */
export function subtitleOf(key: string, t: Lookup): string | undefined {
	const text = t(key);
	return text === key ? undefined : text;
}

/** Document titles of pages whose header has no title. */
const UNTITLED: Record<string, string> = {
	home: 'ctx.route.home',
	search: 'ctx.route.search',
	playlist: 'ctx.route.playlists',
	offline: 'ctx.offline_mode.title',
	login: 'ctx.login.sign_in',
	onboarding: 'ctx.onboarding.cards.0.title',
	welcome: 'ctx.register.email_step.title',
	register: 'ctx.route.register',
	'verify-account': 'ctx.verify_account.title',
	'forgot-password': 'ctx.login.forgot_password',
	'recovery-account': 'ctx.recovery_account.choice.title',
	'contact-us': 'ctx.route.contact_us',
	promotions: 'ctx.search.promo'
};

/** Returns the document title, which browsers and screen readers use. */
export function screenTitle(
	url: Parameters<typeof headerContent>[0],
	state: PageState,
	username: string | undefined,
	t: Lookup
): string {
	const { title, titleData = '', subtitle } = headerContent(url, state, username);
	const name = title ?? UNTITLED[url.pathname.split('/')[1] ?? ''] ?? '';
	const text = (subtitle && subtitleOf(subtitle, t)) || t(name, { titleData });
	return text ? `${text} · Vorlan` : 'Vorlan';
}
