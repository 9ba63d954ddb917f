import type { Page } from 'playwright';
import type { Bench } from './run.ts';

const SERIES = 2000;
const SLOWER = 4;
const FRAMES = 600;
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

/** What a playlist of two thousand series takes of a slow processor, whatever else the machine does. */
export async function measure({ openPage, print, serviceUrl }: Bench): Promise<void> {
	const page = await openPage();
	const session = await page.context().newCDPSession(page);
	await session.send('Performance.enable', { timeDomain: 'threadTicks' });
	const busy = async () => {
		const { metrics } = await session.send('Performance.getMetrics');
		return metrics.find(({ name }) => name === 'TaskDuration')!.value * 1000 * SLOWER;
	};

	await page.goto('/catalog/playlists');
	await page.getByText(TITLE).first().waitFor();
	await makeLong(page, serviceUrl);
	// What the start of the app still does is not the page's.
	await page.waitForTimeout(8000);
	const times: number[] = [];
	for (let visit = 0; visit < 5; visit++) {
		const before = await busy();
		await page.getByText(TITLE).nth(visit).click();
		await page.waitForFunction(
			() => location.pathname.startsWith('/playlist/') && document.querySelector('main li button')
		);
		times.push((await busy()) - before);
		await page.waitForTimeout(1500);
		if (visit < 4) await page.goBack();
		await page.waitForTimeout(500);
	}
	print('tap to the first series, 4 times slower', `${Math.min(...times).toFixed(0)} ms`);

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
	print('a frame of scrolling, 4 times slower', `${frame.toFixed(1)} ms`);
}
