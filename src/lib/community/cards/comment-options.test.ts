import { expect, test } from 'vitest';
import { optionsOf, roleOf } from './comment-options.ts';

const now = Date.parse('2026-03-01T12:00:00Z');
const by = (user: object | undefined, minutes: number) =>
	({ user, createdAt: new Date(now - minutes * 60_000).toISOString() }) as never;

test.each([
	['an own new one', { _id: 'me' }, 29, 'me', ['modify', 'delete'], 'Tu'],
	['an own older one', { _id: 'me' }, 30, 'me', ['delete'], 'Tu'],
	["a moderator's", { _id: 'you', role: 'moderator' }, 1, 'me', ['report'], 'moderator'],
	["an ordinary reader's", { _id: 'you', role: 'user' }, 1, 'me', ['report'], ''],
	['one whose writer is gone', undefined, 1, undefined, ['report'], ''],
	["a guest's view of one without an id", {}, 1, undefined, ['report'], '']
])('%s', (_, writer, minutes, userId, options, role) => {
	const message = by(writer, minutes);
	expect(optionsOf(message, userId, now)).toEqual(options);
	expect(roleOf(message, userId)).toBe(role);
});
