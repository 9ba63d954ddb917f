import { fromStore } from 'svelte/store';
import type { SeasonPass, SeasonTheme } from '#lib/core/records.ts';
import { seasonPassData, seasonPassUserProgress } from '#lib/core/stores.ts';

const own = fromStore(seasonPassUserProgress);
const common = fromStore(seasonPassData);

/** The season of the pass, for whatever shows something of it. */
export const season = {
	/** The user's copy; before the first answer, what everybody may know of it. */
	get record(): SeasonPass | undefined {
		return own.current || common.current || undefined;
	},
	get theme(): SeasonTheme {
		const known = common.current || undefined;
		const record = season.record;
		// Some seasons carry colours and pictures in the record itself.
		const theme = record?.theme ?? known?.theme ?? known;
		return { expIcon: record?.expIcon, ...theme };
	}
};
