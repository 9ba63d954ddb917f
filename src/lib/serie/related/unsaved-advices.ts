import type { SerieSummary } from '#lib/core/records.ts';

/**
 * Selections that couldn't be saved, by path name of the series. The popup shows them when it is opened
 * again.
 */
export const unsavedAdvices = new Map<string, SerieSummary[]>();
