import { expect, test } from 'vitest';
import { VideoInteraction } from './video-interaction.ts';

test('reports the furthest position watched, even after a replay', () => {
	const interaction = new VideoInteraction();
	expect(interaction.percentageViewed).toBe(0);
	interaction.start({ duration: 80 });
	for (const currentTime of [10, 30, 5]) interaction.follow({ currentTime, duration: 80 });
	interaction.start({ duration: 20 });
	expect(interaction.percentageViewed).toBe('37.50');
});

test('handles a video whose duration is unknown at first', () => {
	const interaction = new VideoInteraction();
	interaction.start({ duration: NaN });
	expect(interaction.percentageViewed).toBe(0);
	interaction.follow({ currentTime: 1, duration: 3 });
	expect(interaction.percentageViewed).toBe('33.33');
});
