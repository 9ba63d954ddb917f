/*
 * Grows the calendar's details response to a thousand entries, times how long the first rows take
 * to appear after that response, and then scrolls the same list for its cost per frame.
 */
import { timeFirstRows } from './first-rows.ts';
import type { Bench } from './run.ts';
import { changeResponses, costOfScrolling } from './measuring.ts';

const RELEASES = 1000;

/** Measures the calendar with a thousand releases in one month, on a slowed-down processor. */
export async function measure({ openPage, print, serviceUrl }: Bench): Promise<void> {
	const page = await openPage({ slower: 4 });
	await page.goto('/menu');
	// Needs a loaded page, since the rule is posted from within it.
	await changeResponses(page, serviceUrl, { path: '/calendar/details', grow: { '': RELEASES } });
	const time = await timeFirstRows(page, {
		path: '/calendar',
		source: /\/calendar\/details$/,
		row: '#calendarDayContainer li button',
		open: () => page.getByRole('button', { name: 'Calendario' }).click()
	});
	print('response to first displayed releases, median', `${time.toFixed(0)} ms`);

	// Starts the 600 steps of 50 pixels from a known position.
	await page.locator('#calendarDayContainer').evaluate((list) => list.scrollTo(0, 0));
	const cost = await costOfScrolling(page.locator('#calendarDayContainer section').first());
	print('processor time per frame of scrolling', `${cost.toFixed(1)} ms`);
}
