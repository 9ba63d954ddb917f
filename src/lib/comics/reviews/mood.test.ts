import { expect, test } from 'vitest';
import { moodOf } from './mood.ts';

test('returns the emoji of each vote', () => {
	const moods = Array.from({ length: 11 }, (_, vote) => moodOf(vote));
	expect(moods.join(' ')).toBe('no_vote ko ko ko ko neutral neutral nice nice love love');
});
