/*
 * Checks the rules of the navigation guard and the two steps that turn a deep link into an app
 * path and then into a target. The functions take plain values and return plain values, so the
 * cases are tables of inputs and expected results without mocks. `place` builds both ends of a
 * navigation from a short address.
 */
import { expect, test } from 'vitest';
import { decideNavigation } from './guard-rules.ts';
import { pathOfLink, targetOf } from './pending.ts';

/**
 * Reader cases pass this pattern explicitly, because the default of `place` would be the concrete
 * path, such as "/serie/a/1/1/9/reader".
 */
const READER = '/serie/[slug]/[...page]/reader';
/**
 * The default route is the address without its query, which fits pages without parameters. An
 * explicit null is kept, because default values replace only undefined.
 */
const place = (address: string, route: string | null = address.split('?')[0]!) => {
	// The base only makes the relative address parseable; its host isn't returned.
	const { pathname: path, search } = new URL(address, 'http://app');
	return { path, search, route };
};

test.each([
	['the current page', place('/home'), place('/home'), 'cancel'],
	['the current page with another query', place('/search?a=1'), place('/search?a=2'), 'pass'],
	['the login page again', place('/login'), place('/login'), 'pass'],
	['the calendar again, to display today', place('/calendar'), place('/calendar'), 'pass'],
	['a URL outside the app', place('/home'), place('/x', null), 'pass'],
	['a series', place('/home'), place('/serie/a', '/serie/[slug]'), 'popup'],
	[
		'the description of a series',
		place('/home'),
		place('/serie/a/b', '/serie/[slug]/description'),
		'popup'
	],
	['a review', place('/home'), place('/serie/a?reviewId=1', '/serie/[slug]'), 'pass'],
	['a chapter', place('/home'), place('/serie/a/1/1/1/reader', READER), 'pass'],
	[
		'the next chapter',
		place('/serie/a/1/1/9/reader', READER),
		place('/serie/a/1/2/1/reader', READER),
		'reload'
	],
	[
		'the next chapter with load=new',
		place('/serie/a/1/1/9/reader', READER),
		place('/serie/a/1/2/1/reader?load=new', READER),
		'pass'
	]
])('navigation to %s', (_, from, to, verdict) =>
	expect(decideNavigation(from, to, false)).toBe(verdict)
);

// The same two places give "cancel" in the table above, so the third argument alone changes the
// verdict.
test('a link to the page below a popup closes the popup', () => {
	expect(decideNavigation(place('/home'), place('/home'), true)).toBe('pass');
});

// "/search" has no query and gets "?deeplink=true", while "?x=1" is extended with "&". Links to
// series return earlier and get no such mark.
test.each([
	['https://app.example/serie/a?ref=x', '/serie/a'],
	['https://app.example/serie/a?reviewId=1', '/serie/a?reviewId=1'],
	['https://app.example/search', '/search?deeplink=true'],
	['https://app.example/catalog/playlists/a?x=1', '/playlist/a?x=1&deeplink=true'],
	['https://app.example/catalog/playlists', '/?deeplink=true'],
	['https://app.example/profile/transactions', '/settings/subscriptions?deeplink=true'],
	['https://app.example//evil.example/a', '/evil.example/a?deeplink=true'],
	['no address', undefined]
])('converts the link %s to a path', (link, path) => expect(pathOfLink(link)).toBe(path));

// Slashes are normalized first, so "logout" is checked as "/logout".
test.each([
	['seasonal-pass', 'seasonal-pass'],
	['/seasonal-pass', 'seasonal-pass'],
	['serie/a', { serie: 'a' }],
	['/serie/a/description', { serie: 'a' }],
	['/home?x=1&pathName=a', { serie: 'a' }],
	['/serie/a/1/2/3/reader', { path: '/serie/a/1/2/3/reader' }],
	['//evil.example', { path: '/evil.example' }],
	['logout?deeplink=true', undefined],
	['/%6Cogout', undefined],
	['/home/../logout', undefined]
])('pending target %s', (value, target) => expect(targetOf(value)).toEqual(target));
