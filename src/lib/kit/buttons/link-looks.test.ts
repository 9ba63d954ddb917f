import { expect, test } from 'vitest';
import { isActiveLink } from './link-looks.ts';

test.each([
	['nav', '/library', '/library/purchases', true],
	['nav', '/library', '/users/library', true],
	['only-text', '/library', '/library', true],
	['only-text', '/library', '/library/purchases', false],
	['nav', '/', '/home', false],
	['nav', '', '/home', false],
	['nav', '/profile/@anna', '/profile/@anna', true],
	['nav', '/profile/@anna', '/profile/@anna/friends', false]
] as const)(
	'the "%s" link to "%s" on the page "%s" is active: %s',
	(variant, href, pathname, active) => {
		expect(isActiveLink(variant, href, pathname)).toBe(active);
	}
);
