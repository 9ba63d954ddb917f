import { fromStore } from 'svelte/store';
import type { SeasonPass, SeasonTheme } from '#lib/core/records.ts';
import { seasonPassData, seasonPassUserProgress } from '#lib/core/stores.ts';

const own = fromStore(seasonPassUserProgress);
const common = fromStore(seasonPassData);

/** Current season of the seasonal pass. */
export const season = {
	/** The season with the user's progress, or the public record until that is loaded. */
	get record(): SeasonPass | undefined {
		return own.current || common.current || undefined;
	},
	get theme(): SeasonTheme {
		const known = common.current || undefined;
		const record = season.record;
		// Older seasons contain the theme's fields directly in the record.
		const theme = record?.theme ?? known?.theme ?? known;
		return { expIcon: record?.expIcon, ...theme };
	}
};
