import { expect, test } from 'vitest';
import { moodOf } from './mood.ts';

test('each vote has its mood', () => {
	const moods = Array.from({ length: 11 }, (_, vote) => moodOf(vote));
	expect(moods.join(' ')).toBe('no_vote ko ko ko ko neutral neutral nice nice love love');
});
