import type { State } from '../state.ts';
import { seedCalendar } from './seed-calendar.ts';
import { seedReviews } from './seed-reviews.ts';
import { seedReactions } from './seed-reactions.ts';
import { seedThreads } from './seed-threads.ts';

export function seedSocial(state: State): void {
	seedReviews(state);
	seedThreads(state);
	seedReactions(state);
	seedCalendar(state);
}
