import type { Bench } from './run.ts';
import { changeAnswers, costOfScrolling } from './scrolling.ts';

const RELEASES = 1000;

/** A month with a thousand releases, on a slow processor. */
export async function measure({ openPage, print, serviceUrl }: Bench): Promise<void> {
	const page = await openPage({ slower: 4 });
	await page.goto('/menu');
	await changeAnswers(page, serviceUrl, { path: '/calendar/details', grow: { '': RELEASES } });
	// What the start of the app still does is not the page's.
	await page.waitForTimeout(8000);
	await page.getByRole('button', { name: 'Calendario' }).click();
	const time = await page.evaluate(async () => {
		const cover = '#calendarDayContainer li button';
		while (!document.querySelector(cover)) await new Promise(requestAnimationFrame);
		// The next frame begins once this one is painted.
		const shown = await new Promise<number>(requestAnimationFrame);
		const calls = performance.getEntriesByType('resource') as PerformanceResourceTiming[];
		return shown - calls.findLast(({ name }) => name.endsWith('/calendar/details'))!.responseEnd;
	});
	print('answer to the first releases', `${time.toFixed(0)} ms`);
	await page.locator('#calendarDayContainer').evaluate((list) => list.scrollTo(0, 0));
	const cost = await costOfScrolling(page.locator('#calendarDayContainer section').first());
	print('processor time for a frame of scrolling', `${cost.toFixed(1)} ms`);
}
