import type { SerieSummary } from '#lib/core/records.ts';

/** By series: the choice that the service didn't take, for the next opening. */
export const unsavedAdvices = new Map<string, SerieSummary[]>();
