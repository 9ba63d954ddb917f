import { routes } from '#lib/core/routes.ts';
import type { IconName } from '#lib/kit/media/icons.ts';

interface MenuRow {
	text: string;
	icon: IconName;
	href: string;
}

interface MenuSection {
	title: string;
	rows: MenuRow[];
}

const row = (text: string, icon: IconName, href: string): MenuRow => ({ text, icon, href });

/** Returns the sections of the menu. Guests only see entries that need no account. */
export function menuSections(signedIn: boolean, username = ''): MenuSection[] {
	const own = <T>(...entries: T[]) => (signedIn ? entries : []);
	return [
		...own({
			title: 'ctx.menu.my-pages.title',
			rows: [
				row('ctx.menu.my-pages.downloads', 'download', routes.download()),
				row('ctx.menu.my-pages.wishlist', 'favorite', routes.wishlist(username)),
				row(
					'ctx.menu.my-pages.followed-series',
					'notifications_active',
					routes.settingsPage('interests')
				)
			]
		}),
		{
			title: 'ctx.menu.other-funcs.title',
			rows: [
				row('ctx.menu.other-funcs.calendar', 'calendar_month', routes.calendar()),
				row('ctx.menu.other-funcs.rankings', 'trending_up', routes.ranking()),
				row('ctx.menu.other-funcs.collections', 'collections_bookmark', routes.collections()),
				row('ctx.menu.other-funcs.playlists', 'playlist_play', routes.playlists())
			]
		},
		...own({
			title: 'ctx.menu.my-purchase.title',
			rows: [
				row(
					'ctx.menu.my-purchase.subscription',
					'workspace_premium',
					routes.settingsPage('subscriptions')
				),
				row('ctx.menu.my-purchase.purchase', 'receipt_long', routes.settingsPage('purchases'))
			]
		}),
		{
			title: 'ctx.menu.other.title',
			rows: [
				...own(row('ctx.menu.other.invite-a-friend', 'group_add', routes.settingsPage('referral'))),
				row('ctx.menu.other.support', 'help', routes.support()),
				row('ctx.menu.other.settings', 'settings', routes.settings())
			]
		}
	];
}
