/**
 * Where a user is on the page of a series. It lies in the page's history entry: a volume opens with
 * an entry of its own, so that every way back closes it, and a tab changes the entry.
 */
import { page } from '$app/state';
import { changePlace, goBack } from '#lib/core/history.ts';
import type { LibraryFormat, SeriePageTab, SerieTalk } from '#lib/core/records.ts';

/** Shows a digital volume with its chapters. */
export const openVolume = (serieVolume: number) =>
	changePlace({ serieTab: 'reading', serieFormat: 'digital', serieVolume });

/** Leads to a place in the series' community. */
export const showTalk = (serieTalk: SerieTalk) =>
	changePlace({ serieTab: 'community', serieTalk }, true);

/** `serieFormat` is the half of the volumes to begin with. */
export async function showTab(
	serieTab: SeriePageTab,
	serieFormat: LibraryFormat = 'digital'
): Promise<void> {
	if (page.state.place?.serieVolume !== undefined) await goBack();
	await changePlace({ serieTab, serieFormat, serieTalk: undefined }, true);
}
