import { get } from 'svelte/store';
import { updateChallengeProgress } from './api/app.ts';
import type { Challenge } from './records.ts';
import { seasonPassUserProgress } from './stores.ts';
import { windowState } from './time-window.ts';

/** Some of the season's challenges are about looking around; their codes hold one of these words. */
type ChallengeWord = 'availability' | 'advsearch' | 'visitranking';

/** Brings the challenges of today that this is good for one step further, if there are any. */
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
