/**
 * Navigation within the page of a series, stored in the page state. Opening a volume adds a history
 * entry, so that Back closes it; changing the tab replaces the current entry.
 */
import { page } from '$app/state';
import { updatePagePlace, goBack } from '#lib/core/history/history.ts';
import type { LibraryFormat, SeriePageTab, SerieTalk } from '#lib/core/records.ts';

/** Opens a digital volume with its chapters. */
export const openVolume = (serieVolume: number) =>
	updatePagePlace({ serieTab: 'reading', serieFormat: 'digital', serieVolume });

/** Opens the series' community section from the overview. */
export const openCommunity = (serieTalk: SerieTalk) =>
	updatePagePlace({ serieTab: 'community', serieTalk, serieOverOverview: true });

/** Opens a tab of the series' page. `serieFormat` selects digital or paper volumes. */
export async function showTab(
	serieTab: SeriePageTab,
	serieFormat: LibraryFormat = 'digital'
): Promise<void> {
	const { serieVolume, serieOverOverview } = page.state.place ?? {};
	if (serieVolume !== undefined || serieOverOverview) await goBack();
	await updatePagePlace({ serieTab, serieFormat, serieTalk: undefined }, true);
}
