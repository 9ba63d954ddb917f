import { BARE_PAGES } from '../bare-pages.ts';
import type { IconName } from '#lib/kit/media/icons.ts';

export interface TabBarTab {
	/** Path without the leading slash. */
	path: string;
	name: string;
	icon: IconName;
}

export const isReader = (route: string) => route.split('/').includes('reader');

export function hasTabBar(route: string, subscriptionCheckRunning: boolean): boolean {
	if (subscriptionCheckRunning && route === '/subscription-checks') return false;
	return !isReader(route) && !BARE_PAGES.includes(route.slice(1));
}

/** Returns the tabs of the tab bar. `name` is a translation key. */
export function tabsFor(
	route: string,
	{ reachable, signedIn }: { reachable: boolean; signedIn: boolean }
): (TabBarTab & { active: boolean })[] {
	const within = (word: string) => route.includes(word);
	const home = {
		path: reachable ? 'home' : 'offline',
		name: 'ctx.route.home',
		icon: 'home' as const,
		// Exact match, because other routes also contain "home".
		active: /^\/(home|offline)$/.test(route)
	};
	const menu = {
		path: 'menu',
		name: 'ctx.route.menu',
		icon: 'menu' as const,
		active: within('menu')
	};
	if (!reachable) return [home, menu];
	return [
		home,
		{
			path: signedIn ? 'library' : 'library/not-logged',
			name: 'ctx.route.library_title',
			icon: 'library_books',
			active: within('library')
		},
		{ path: 'search', name: 'ctx.route.search', icon: 'search', active: within('search') },
		{ path: 'community', name: 'ctx.route.community', icon: 'group', active: within('community') },
		menu
	];
}
