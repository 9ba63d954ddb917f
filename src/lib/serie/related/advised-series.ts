import { whenUserLeaves } from '#lib/core/belongings.ts';
import { ACTIONS_USER_STORE_REVIEW_PATH, readDataJson, writeDataFile } from '#lib/core/files.ts';
import type { SerieSummary } from '#lib/core/records.ts';

/** By series: the choice that the service didn't take, for the next opening. */
export const unsavedAdvices = new Map<string, SerieSummary[]>();
whenUserLeaves(() => unsavedAdvices.clear());

/** Whoever has advised many series is asked to rate the app. */
export async function rememberAdvised(pathNames: string[]): Promise<void> {
	const file = ACTIONS_USER_STORE_REVIEW_PATH;
	const actions = await readDataJson<{ advicedSeries?: string[] }>(file);
	const advicedSeries = [...new Set([...(actions?.advicedSeries ?? []), ...pathNames])];
	await writeDataFile(file, { ...actions, advicedSeries });
}
