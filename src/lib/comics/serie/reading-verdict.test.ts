import { expect, test } from 'vitest';
import { readingVerdict } from './reading-verdict.ts';

const NOW = Date.parse('2026-03-10T12:00:00Z');
const out = { releaseDate: '2026-03-10T12:00:00Z' };
const soon = { releaseDate: '2026-03-10T12:00:01Z' };

test.each([
	['for sale', out, {}, 'buy'],
	['that was bought and has no release date', {}, { owned: true }, 'read'],
	['that was bought', out, { owned: true }, 'read'],
	['that is free', { ...out, free: true }, {}, 'read'],
	['of the user’s own publisher', out, { isEditor: true }, 'read'],
	['included in the user’s subscription', out, { subscribed: true }, 'read'],
	['that is not released yet', { ...soon, free: true }, { subscribed: true }, 'wait'],
	['open to pre-orders', { ...soon, preorder: true, free: true }, { subscribed: true }, 'buy'],
	['that the user has pre-ordered', { ...soon, preorder: true }, { owned: true }, 'wait'],
	[
		'of the user’s own publisher, open to pre-orders',
		{ ...soon, preorder: true },
		{ isEditor: true },
		'wait'
	]
] as const)('reading access to a volume %s', (_, item, access, verdict) => {
	expect(readingVerdict(item, access, NOW)).toBe(verdict);
});
