import type { Page } from 'playwright';
import type { Bench } from './run.ts';
import { changeAnswers, costOfScrolling } from './scrolling.ts';

const SERIES = 2000;
const SLOWER = 4;
const VISITS = 5;
const TITLE = 'Altri mondi';

/** From the end of the answer until the first series are on the screen. */
const timeFirstSeries = (page: Page) =>
	page.evaluate(async () => {
		const isShown = () =>
			location.pathname.startsWith('/playlist/') && document.querySelector('main li button');
		while (!isShown()) await new Promise(requestAnimationFrame);
		// The next frame begins once this one is painted.
		const shown = await new Promise<number>(requestAnimationFrame);
		const id = location.pathname.split('/').at(-1)!;
		const calls = performance.getEntriesByType('resource') as PerformanceResourceTiming[];
		return shown - calls.findLast(({ name }) => name.endsWith(`/playlists/${id}`))!.responseEnd;
	});

/** A playlist of two thousand series, on a slow processor. */
export async function measure({ openPage, print, serviceUrl }: Bench): Promise<void> {
	const page = await openPage({ slower: SLOWER });
	await page.goto('/catalog/playlists');
	await page.getByText(TITLE).first().waitFor();
	await changeAnswers(page, serviceUrl, {
		method: 'GET',
		path: '/main/v1/playlists/',
		grow: { series: SERIES }
	});
	// What the start of the app still does is not the page's.
	await page.waitForTimeout(10_000);
	const times: number[] = [];
	for (let visit = 0; visit < VISITS; visit++) {
		await page.getByText(TITLE).nth(visit).click();
		times.push(await timeFirstSeries(page));
		await page.waitForTimeout(2000);
		if (visit < VISITS - 1) await page.goBack();
		await page.waitForTimeout(1000);
	}
	times.sort((a, b) => a - b);
	print('answer to the first series, median', `${times[VISITS >> 1]!.toFixed(0)} ms`);

	const frame = await costOfScrolling(page.locator('main li').first());
	print('processor time for a frame of scrolling', `${frame.toFixed(1)} ms`);
}
