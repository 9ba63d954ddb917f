import { path } from '#lib/core/api/request.ts';

interface MenuRow {
	text: string;
	icon: string;
	href: string;
}

interface MenuSection {
	title: string;
	rows: MenuRow[];
}

const row = (text: string, icon: string, href: string): MenuRow => ({ text, icon, href });

export const wishlistPath = (username = '') => path`/profile/@${username}/library?tab=wishlist`;

/** The menu's sections; a guest sees those that need no account. */
export function menuSections(signedIn: boolean, username?: string): MenuSection[] {
	const own = <T>(...entries: T[]) => (signedIn ? entries : []);
	return [
		...own({
			title: 'ctx.menu.my-pages.title',
			rows: [
				row('ctx.menu.my-pages.downloads', 'download', '/download'),
				row('ctx.menu.my-pages.wishlist', 'favorite', wishlistPath(username)),
				row('ctx.menu.my-pages.followed-series', 'notifications_active', '/settings/interests')
			]
		}),
		{
			title: 'ctx.menu.other-funcs.title',
			rows: [
				row('ctx.menu.other-funcs.calendar', 'calendar_month', '/calendar'),
				row('ctx.menu.other-funcs.rankings', 'trending_up', '/catalog/ranking'),
				row('ctx.menu.other-funcs.collections', 'collections_bookmark', '/collections'),
				row('ctx.menu.other-funcs.playlists', 'playlist_play', '/catalog/playlists')
			]
		},
		...own({
			title: 'ctx.menu.my-purchase.title',
			rows: [
				row('ctx.menu.my-purchase.subscription', 'workspace_premium', '/settings/subscriptions'),
				row('ctx.menu.my-purchase.purchase', 'receipt_long', '/settings/purchases')
			]
		}),
		{
			title: 'ctx.menu.other.title',
			rows: [
				...own(row('ctx.menu.other.invite-a-friend', 'group_add', '/settings/referral')),
				row('ctx.menu.other.support', 'help', '/support'),
				row('ctx.menu.other.settings', 'settings', '/settings')
			]
		}
	];
}
