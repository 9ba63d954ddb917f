/*
 * Opens playlists from the catalogue, each lengthened to two thousand series, to time their first
 * rows, and then scrolls the last one opened.
 */
import { timeFirstRows } from './first-rows.ts';
import type { Bench } from './run.ts';
import { changeResponses, costOfScrolling } from './measuring.ts';

const SERIES = 2000;
const TITLE = 'Altri mondi';

/** Measures a playlist with two thousand series, on a slowed-down processor. */
export async function measure({ openPage, print, serviceUrl }: Bench): Promise<void> {
	const page = await openPage({ slower: 4 });
	await page.goto('/catalog/playlists');
	await page.getByText(TITLE).first().waitFor();
	await changeResponses(page, serviceUrl, {
		method: 'GET',
		path: '/main/v1/playlists/',
		grow: { series: SERIES }
	});
	// The row selector also matches the catalogue's entries, so the path has to tell the two pages
	// apart.
	const time = await timeFirstRows(page, {
		path: '/playlist/',
		source: /\/playlists\/\w+$/,
		row: 'main li button',
		// Visits 0 to 4 each open another entry.
		open: (visit) => page.locator('main li button').nth(visit).click()
	});
	print('response to first displayed series, median', `${time.toFixed(0)} ms`);

	const frame = await costOfScrolling(page.locator('main li').first());
	print('processor time per frame of scrolling', `${frame.toFixed(1)} ms`);
}
