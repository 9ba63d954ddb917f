import type { Page } from 'playwright';
import type { Bench } from './run.ts';
import { changeAnswers, costOfScrolling } from './scrolling.ts';

const SERIES = 2000;
const SLOWER = 4;
const VISITS = 5;
const TITLE = 'Altri mondi';
const SETTLES_MS = 3000;

/**
 * Gives the answer from memory, once the page stands: whoever steers a browser gets a copy of all that
 * arrives, which takes the page longer than to read it.
 */
const keepAnswer = (page: Page) =>
	page.evaluate((delay) => {
		const answers = new Map<string, ArrayBuffer>();
		const usualFetch = window.fetch;
		window.fetch = async (...call) => {
			const address = String(call[0]);
			if (!/\/playlists\/\w+$/.test(address)) return usualFetch(...call);
			const answer = answers.get(address) ?? (await (await usualFetch(...call)).arrayBuffer());
			answers.set(address, answer);
			await new Promise((resolve) => setTimeout(resolve, delay));
			performance.mark('answered');
			return new Response(answer);
		};
	}, SETTLES_MS);

/** From the answer until the first series are on the screen. */
const timeFirstSeries = (page: Page) =>
	page.evaluate(async () => {
		const isShown = () =>
			location.pathname.startsWith('/playlist/') && document.querySelector('main li button');
		while (!isShown()) await new Promise(requestAnimationFrame);
		// The next frame begins once this one is painted.
		const shown = await new Promise<number>(requestAnimationFrame);
		return shown - performance.getEntriesByName('answered').at(-1)!.startTime;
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
	await keepAnswer(page);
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
