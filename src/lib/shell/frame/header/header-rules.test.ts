import { expect, test } from 'vitest';
import { headerContent, isHeaderHidden, screenTitle } from './header-rules.ts';

const PLAIN = { general: { actions: 'general' }, back: { back: true } } as const;

test.each([
	['/home', {}, PLAIN.general],
	['/register/verifyEmail', {}, PLAIN.general],
	['/menu', {}, { title: 'ctx.route.menu', actions: 'general' }],
	['/library', {}, { title: 'ctx.route.library_title', back: false, actions: 'library' }],
	['/library/serie', {}, { title: 'ctx.route.library_title', back: true, actions: 'library' }],
	[
		'/library/wishlist/luna-storta',
		{},
		{
			title: 'ctx.route.library_title',
			subtitle: 'ctx.route.wishlist',
			back: true,
			actions: 'library'
		}
	],
	['/profile/@te/wishlist/luna-storta', {}, { title: 'ctx.route.wishlist', ...PLAIN.back }],
	['/profile/@io', {}, { title: 'ctx.route.profile.personal', back: true, actions: 'profile' }],
	['/profile', {}, { title: 'ctx.route.profile.personal', back: true, actions: 'profile' }],
	['/profile/@n%C3%A9', {}, { title: 'ctx.route.profile.other', titleData: 'né', ...PLAIN.back }],
	['/profile/@io/library?tab=wishlist', {}, { title: 'ctx.route.wishlist', ...PLAIN.back }],
	['/settings', {}, { title: 'ctx.route.profile.settings', ...PLAIN.back }],
	['/profile/settings', {}, { title: 'ctx.profile.settings', ...PLAIN.back }],
	[
		'/settings/roles',
		{},
		{ title: 'ctx.route.profile.settings', subtitle: 'ctx.route.subtext.roles', ...PLAIN.back }
	],
	[
		'/settings/purchases',
		{ place: { purchaseCurrentTab: 'coin' } },
		{
			title: 'ctx.route.purchases',
			subtitle: 'ctx.route.subtext.purchased_coin',
			...PLAIN.back
		}
	],
	['/settings/purchases', {}, { title: 'ctx.route.purchases', ...PLAIN.back }],
	[
		'/settings/purchases?tab=coupons',
		{},
		{
			title: 'ctx.route.purchases',
			subtitle: 'ctx.route.subtext.purchased_coupon',
			...PLAIN.back
		}
	],
	[
		'/collections/manga',
		{},
		{ title: 'ctx.route.collection', subtitle: 'ctx.route.subtext.manga', ...PLAIN.back }
	],
	['/collections/constructor', {}, { title: 'ctx.route.collection', ...PLAIN.back }],
	['/catalog/editors', {}, { title: 'ctx.route.catalog', ...PLAIN.back }],
	['/catalog/editors/x1', {}, { title: 'ctx.route.catalog', back: false }]
])('header of %s with the page state %j', (path, state, content) => {
	expect(headerContent(new URL(path, 'http://app'), state, 'io')).toEqual(content);
});

test.each([
	['/search', '', true],
	['/advanced-search', '', false],
	['/playlist/[id]', '', true],
	['/catalog/playlists', '', false],
	['/library/playlist', '', false],
	['/register', '', true],
	['/register/verifyEmail', '', false],
	['/serie/[slug]/[...page]/reader', '', true],
	['/download', 'tab=subscription', false],
	['/download', 'serie=luna-storta', true],
	['/library/download', '', false],
	['/library/download/[slug]', '', true]
])('the header of %s with %j is hidden: %s', (route, query, hidden) => {
	expect(isHeaderHidden(route, new URLSearchParams(query))).toBe(hidden);
});

test.each([
	['/home', 'home · Vorlan'],
	['/settings/roles', 'roles · Vorlan'],
	['/collections/unheard-of', 'collection · Vorlan'],
	['/profile/@ada', 'other ada · Vorlan'],
	['/', 'Vorlan']
])('title of %s: %s', (path, title) => {
	const t = (key: string, { titleData = '' } = {}) =>
		key.endsWith('unheard-of') ? key : `${key.split('.').at(-1)} ${titleData}`.trim();
	expect(screenTitle(new URL(path, 'http://app'), {}, 'io', t)).toBe(title);
});
