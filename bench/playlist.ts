import type { Page } from 'playwright';
import type { Bench } from './run.ts';

const SERIES = 2000;
const SLOWER = 4;
const FRAMES = 600;
const VISITS = 5;
const TITLE = 'Altri mondi';

/** Playlists are answered as if their owners had never stopped filling them. */
const makeLong = (page: Page, serviceUrl: string) =>
	page.evaluate(
		async ({ port, rule }) => {
			// The service keeps a state of its own for each host name.
			const answers = `http://${location.hostname}:${port}/_test/answers`;
			const headers = { 'content-type': 'application/json' };
			await fetch(answers, { method: 'POST', headers, body: JSON.stringify(rule) });
		},
		{
			port: new URL(serviceUrl).port,
			rule: { method: 'GET', path: '/main/v1/playlists/', times: 99, grow: { series: SERIES } }
		}
	);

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
	await makeLong(page, serviceUrl);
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

	const session = await page.context().newCDPSession(page);
	await session.send('Performance.enable', { timeDomain: 'threadTicks' });
	const busy = async () => {
		const { metrics } = await session.send('Performance.getMetrics');
		return metrics.find(({ name }) => name === 'TaskDuration')!.value * 1000;
	};
	const before = await busy();
	await page.evaluate(async (frames) => {
		let scroller = document.querySelector('main li')!.parentElement!;
		while (!/auto|scroll/.test(getComputedStyle(scroller).overflowY)) {
			scroller = scroller.parentElement!;
		}
		for (let frame = 0; frame < frames; frame++) {
			scroller.scrollTop += 40;
			await new Promise(requestAnimationFrame);
		}
	}, FRAMES);
	const frame = ((await busy()) - before) / FRAMES;
	print('processor time for a frame of scrolling', `${frame.toFixed(1)} ms`);
}
