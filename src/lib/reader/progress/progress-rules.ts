import { currentTime } from '#lib/core/app-return.ts';
import type { Chapter, Position, SeasonPass } from '#lib/core/records.ts';
import { windowState } from '#lib/core/time-window.ts';

/**
 * Returns the further of two positions in chapter order. It is returned as a whole, because mixing
 * volume, chapter and page could refer to a missing page.
 */
export function furthest(
	chapters: Chapter[],
	reached: Position | undefined,
	current: Position
): Position {
	if (!reached) return current;
	const placeOf = ({ volume, chapter }: Position) => {
		const exact = chapters.findIndex(
			(entry) => entry.number === chapter && entry.volume === volume
		);
		return exact >= 0 ? exact : chapters.findIndex(({ number }) => number === chapter);
	};
	const [before, now] = [placeOf(reached), placeOf(current)];
	if (now === before)
		return reached.page > current.page ? { ...current, page: reached.page } : current;
	return now > before ? current : reached;
}

const PAGE_CHALLENGES = /readingday|readingweek|readingseason/i;
const TIME_CHALLENGES = /readingtime/i;

/** Returns the codes of active challenges for pages read and for reading time. */
export function readingChallenges(
	pass: Pick<SeasonPass, 'challenges' | 'events'> | '',
	now = currentTime()
): { pages: string[]; seconds: string[] } {
	if (!pass || pass.challenges.length === 0) return { pages: [], seconds: [] };
	const codes = (challenges: SeasonPass['challenges'], kind: RegExp) => [
		...new Set(
			challenges
				.filter((one) => !one.completed && windowState(one, now) === 'active')
				.map(({ code }) => code)
				.filter((code) => kind.test(code))
		)
	];
	const ofEvents = pass.events.flatMap(({ challenges }) => challenges);
	return {
		pages: codes([...pass.challenges, ...ofEvents], PAGE_CHALLENGES),
		seconds: codes(pass.challenges, TIME_CHALLENGES)
	};
}

/** Identifies a page in the subscription's reading statistics. */
export const readingKey = (chapter: number, page: number) => `ch${chapter}#${page}`;
