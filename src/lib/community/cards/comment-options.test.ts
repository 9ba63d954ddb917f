import { expect, test } from 'vitest';
import { optionsOf, roleOf } from './comment-options.ts';

const now = Date.parse('2026-03-01T12:00:00Z');
const by = (user: object | undefined, minutes: number) =>
	({ user, createdAt: new Date(now - minutes * 60_000).toISOString() }) as never;

test.each([
	['the user’s own new comment', { _id: 'me' }, 29, 'me', ['modify', 'delete'], 'Tu'],
	['the user’s own comment after 30 minutes', { _id: 'me' }, 30, 'me', ['delete'], 'Tu'],
	['a moderator’s comment', { _id: 'you', role: 'moderator' }, 1, 'me', ['report'], 'moderator'],
	['another user’s comment', { _id: 'you', role: 'user' }, 1, 'me', ['report'], ''],
	['a comment whose author was deleted', undefined, 1, undefined, ['report'], ''],
	['a comment without an author ID, displayed to a guest', {}, 1, undefined, ['report'], '']
])('finds the options and the role label of %s', (_, writer, minutes, userId, options, role) => {
	const message = by(writer, minutes);
	expect(optionsOf(message, userId, now)).toEqual(options);
	expect(roleOf(message, userId)).toBe(role);
});
