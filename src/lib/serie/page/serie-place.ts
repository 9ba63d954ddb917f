/**
 * Where a user is on the page of a series. It lies in the page's history entry: what is opened there
 * gets an entry of its own, so that every way back closes it, and a tab changes the entry.
 */
import { page } from '$app/state';
import { changePlace, goBack } from '#lib/core/history/history.ts';
import type { LibraryFormat, SeriePageTab, SerieTalk } from '#lib/core/records.ts';

/** Shows a digital volume with its chapters. */
export const openVolume = (serieVolume: number) =>
	changePlace({ serieTab: 'reading', serieFormat: 'digital', serieVolume });

/** Leads from the overview to a place in the series' community. */
export const showTalk = (serieTalk: SerieTalk) =>
	changePlace({ serieTab: 'community', serieTalk, serieOverOverview: true });

/** `serieFormat` is the half of the volumes to begin with. */
export async function showTab(
	serieTab: SeriePageTab,
	serieFormat: LibraryFormat = 'digital'
): Promise<void> {
	const { serieVolume, serieOverOverview } = page.state.place ?? {};
	if (serieVolume !== undefined || serieOverOverview) await goBack();
	await changePlace({ serieTab, serieFormat, serieTalk: undefined }, true);
}
