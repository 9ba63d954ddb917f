export type Mood = 'no_vote' | 'ko' | 'neutral' | 'nice' | 'love';

/** Returns the emoji for a vote between 1 and 10. */
export function moodOf(value: number, step = 1): Mood {
	if (value === 0) return 'no_vote';
	if (value < 5 * step) return 'ko';
	if (value <= 6 * step) return 'neutral';
	return value >= 7 * step && value <= 8 * step ? 'nice' : 'love';
}
