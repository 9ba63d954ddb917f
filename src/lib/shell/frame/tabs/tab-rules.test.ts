import { expect, test } from 'vitest';
import { hasTabBar, tabsFor } from './tab-rules.ts';

const online = { reachable: true, signedIn: true };

test('shows only available tabs', () => {
	const paths = (state: typeof online) => tabsFor('/home', state).map(({ path }) => path);
	expect(paths(online)).toEqual(['home', 'library', 'search', 'community', 'menu']);
	expect(paths({ reachable: true, signedIn: false })[1]).toBe('library/not-logged');
	expect(paths({ reachable: false, signedIn: true })).toEqual(['offline', 'menu']);
});

test.each([
	['/home', ['home']],
	['/offline', ['home']],
	['/library/home', ['library/not-logged']],
	['/advanced-search', ['search']],
	['/settings/updates', []]
])('active tabs on %s: %j', (route, lit) => {
	const tabs = tabsFor(route, { reachable: true, signedIn: false });
	expect(tabs.filter(({ active }) => active).map(({ path }) => path)).toEqual(lit);
});

test.each([
	['/register', false, false],
	['/register/verifyEmail', false, true],
	['/subscription-checks', true, false],
	['/subscription-checks', false, true],
	['/serie/[slug]/[...page]/reader', false, false],
	['/serie/[slug]', false, true]
])('tab bar on %s (subscription check running: %s): %s', (route, running, shown) => {
	expect(hasTabBar(route, running)).toBe(shown);
});
