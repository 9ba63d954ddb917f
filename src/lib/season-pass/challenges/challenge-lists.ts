import dayjs from 'dayjs';
import type { Challenge } from '#lib/core/records.ts';
import { windowState } from '#lib/core/time-window.ts';

const CHALLENGES_PER_WEEK = 2;
/** Kinds of challenges that have an explanation even if the service sends no description. */
const EXPLAINED = /review|interest|comment|updatesettings|recommend|vote|status/i;

export const dailyChallenges = (challenges: Challenge[], now: number) =>
	challenges.filter((one) => one.duration === 'day' && windowState(one, now) === 'active');

export const nextDaily = (challenges: Challenge[], now: number) =>
	challenges.find((one) => one.duration === 'day' && windowState(one, now) === 'pending');

/** Groups the weekly challenges in pairs, ordered by start date. */
export function challengesByWeek(challenges: Challenge[]): Challenge[][] {
	const weekly = challenges
		.filter(({ duration }) => duration === 'week')
		.sort((one, other) => Date.parse(one.startDate) - Date.parse(other.startDate));
	const weeks = Math.ceil(weekly.length / CHALLENGES_PER_WEEK);
	return Array.from({ length: weeks }, (_, week) =>
		weekly.slice(week * CHALLENGES_PER_WEEK, (week + 1) * CHALLENGES_PER_WEEK)
	);
}

/** Whether the day on which the week's first challenge starts has begun. */
export const hasWeekBegun = ([first]: Challenge[], now: number) =>
	first !== undefined && !dayjs(now).isBefore(first.startDate, 'day');

/**
 * Returns the progress and the target as displayed on the card. Reading times are converted to minutes.
 */
export function challengeFigures({ code, progress, target }: Challenge): [number, number] {
	if (/readingtime/i.test(code)) return [Math.round(progress / 60), Math.round(target / 60)];
	return [Math.min(progress, target), target];
}

export const hasExplanation = ({ code, description }: Challenge) =>
	Boolean(description) || EXPLAINED.test(code);
