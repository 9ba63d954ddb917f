import { get } from 'svelte/store';
import { updateChallengeProgress } from './api/app.ts';
import type { Challenge } from './records.ts';
import { seasonPassUserProgress } from './stores.ts';
import { windowState } from './time-window.ts';

/** Part of a challenge code that identifies challenges for visiting certain pages. */
type ChallengeWord = 'availability' | 'advsearch' | 'visitranking';

/**
 * Adds 1 to the progress of today's open challenges whose code contains `word`. Returns whether there
 * were any.
 */
export function advanceChallenges(word: ChallengeWord): boolean {
	const season = get(seasonPassUserProgress);
	if (!season || season.challenges.length === 0) return false;

	let advanced = false;
	const advance = (challenge: Challenge): Challenge => {
		const { code, completed } = challenge;
		const isOpen = !completed && windowState(challenge) === 'active';
		if (!isOpen || !code.toLowerCase().includes(word)) return challenge;
		const progress = challenge.progress + 1;
		void updateChallengeProgress({ challengeCodes: code, progress, mode: 'set' });
		advanced = true;
		return { ...challenge, progress, completed: progress >= challenge.target };
	};
	const challenges = season.challenges.map(advance);
	const events = season.events.map((event) => ({
		...event,
		challenges: event.challenges.map(advance)
	}));
	if (advanced) seasonPassUserProgress.set({ ...season, challenges, events });
	return advanced;
}
