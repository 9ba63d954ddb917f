/*
 * Checks which paths `returnPath` accepts and which become "/home".
 */
import { expect, test } from 'vitest';
import { returnPath } from './return-path.ts';

// The URL parser drops tabs, so "/\t/" acts like "//" and introduces another host.
test.each([
	['/download', '/download'],
	['//evil.example', '/home'],
	['/\\evil.example', '/home'],
	['https://evil.example', '/home'],
	['/\t/evil.example/a', '/home'],
	['/./%6Cogout', '/home'],
	[undefined, '/home']
])('the return path %s leads to %s', (path, shown) => expect(returnPath(path)).toBe(shown));
