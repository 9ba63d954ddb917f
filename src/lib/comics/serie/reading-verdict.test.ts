import { expect, test } from 'vitest';
import { readingVerdict } from './reading-verdict.ts';

const NOW = Date.parse('2026-03-10T12:00:00Z');
const out = { releaseDate: '2026-03-10T12:00:00Z' };
const soon = { releaseDate: '2026-03-10T12:00:01Z' };

test.each([
	['for sale', out, {}, 'buy'],
	['without a date', {}, { owned: true }, 'read'],
	['bought', out, { owned: true }, 'read'],
	['free', { ...out, free: true }, {}, 'read'],
	['of their own house', out, { isEditor: true }, 'read'],
	['in their subscription', out, { subscribed: true }, 'read'],
	['not out yet', { ...soon, free: true }, { subscribed: true }, 'wait'],
	['on pre-order', { ...soon, preorder: true, free: true }, { subscribed: true }, 'buy'],
	['on pre-order, bought', { ...soon, preorder: true }, { owned: true }, 'wait'],
	['on pre-order, their own', { ...soon, preorder: true }, { isEditor: true }, 'wait']
] as const)('a volume %s', (_, item, access, verdict) => {
	expect(readingVerdict(item, access, NOW)).toBe(verdict);
});
