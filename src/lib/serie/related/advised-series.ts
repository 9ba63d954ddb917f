import type { SerieSummary } from '#lib/core/records.ts';
import { inTurn as oneByOne } from '#lib/core/saving/turns.ts';

/** By series: the choice that the service didn't take, for the next opening. */
export const unsavedAdvices = new Map<string, SerieSummary[]>();

/** One after the other: what is saved takes the place of all that the user has advised. */
export const inTurn = <T>(action: () => Promise<T>) => oneByOne('advices', action);
