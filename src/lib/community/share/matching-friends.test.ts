import { expect, test } from 'vitest';
import { matchingFriends } from './matching-friends.ts';

const named = (...names: string[]) => names.map((username) => ({ username }));

test.each([
	['AN', named('planet', 'BANANA', 'rock'), [], ['pl|an|et', 'B|AN|ANA']],
	['a.b', named('axb', 'xa.b'), [], ['x|a.b|']],
	['', named('planet', 'rock'), named('planet'), ['||rock']]
])('"%s"', (text, friends, picked, found) => {
	const matches = matchingFriends(friends, picked, text);
	expect(matches.map(({ parts }) => parts.join('|'))).toEqual(found);
});
