import { get } from 'svelte/store';
import { runFormAction } from '#lib/core/saving/actions.svelte.ts';
import { recommendSerie } from '#lib/core/api/series.ts';
import { openDraft } from '#lib/core/saving/drafts.svelte.ts';
import { t } from '#lib/core/i18n/i18n.ts';

const REFUSALS: Record<string, string> = {
	'SERIES_ERROR.SERIES_ALREADY_IN_LIBRARY': 'already_in_library',
	'SERIES_ERROR.CANNOT_RECOMMEND_TWICE': 'cannot_recommend_twice',
	'SERIES_ERROR.SERIES_IN_AVOID_SERIES': 'avoid_serie'
};

/** Draft of the message to friends, shared by all screens that recommend the series. */
export const messageAbout = (pathName: string) =>
	openDraft(`recommendation ${pathName}`, { message: '' });

/**
 * Recommends a series to a friend and displays errors. `to` is the username for the error message, if
 * there are several recipients.
 */
export async function recommend(
	pathName: string,
	{ userId, message, to }: { userId: string; message: string; to?: string }
): Promise<boolean> {
	const done = await runFormAction({
		save: () => recommendSerie({ userId, seriesPath: pathName, message }),
		explain: ({ data }) => {
			if (!REFUSALS[data]) return undefined;
			const reason = get(t)(`common.snackstring.share.${REFUSALS[data]}`);
			return to ? `@${to}: ${reason}` : reason;
		}
	});
	return done !== undefined;
}
