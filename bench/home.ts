/*
 * Measures three things about the home page: the script loaded until its first row has an image,
 * the frames while a lengthened page scrolls, and the time and processor work of returning to it
 * from the menu. The first two share one page at full speed, whose row responses are rewritten on
 * the way. Each way back gets a new page at a quarter of the speed, with the service's own rows.
 */
import type { Page } from 'playwright';
import { countScript, median, processorTime } from './measuring.ts';
import type { Bench } from './run.ts';

const ROWS = 90;

/** Measures the script that the home page needs for its first row, and scrolling through a long page. */
export async function measure({ openPage, print, serviceUrl }: Bench): Promise<void> {
	const page = await openPage();
	// The route and the response listener must be in place before the page loads, or the first
	// rows and scripts would escape them.
	await lengthen(page, serviceUrl);
	const script = countScript(page);
	await page.goto('/home');
	await page.waitForSelector('[data-kind] img');
	print('script before the first row shows, compressed', `${(await script()).toFixed(0)} KB`);

	const { frames, slow, longest, shift, rows } = await scroll(page);
	print('scrolled rows', rows);
	print('frames per second', frames.toFixed(1));
	print('frames over 25 ms, and the longest', `${slow}, ${longest.toFixed(0)} ms`);
	print('layout shift', shift.toFixed(4));

	for (const [name, way] of Object.entries(WAYS_BACK)) {
		const { shown, work } = await comeBack(await openPage({ slower: 4 }), way);
		print(`${name} to complete home page`, `${shown.toFixed(0)} ms`);
		print(`${name}: work of the main thread`, `${work.toFixed(0)} ms`);
	}
}

/**
 * These functions run in the page, so they are passed on as source text and can't use anything
 * from this module.
 */
const WAYS_BACK = {
	'tap on the tab': () => document.querySelector<HTMLElement>('nav button')!.click(),
	'history.back()': () => history.back()
};

/** Returns to a scrolled home page several times, and measures until all visible images are displayed. */
async function comeBack(page: Page, way: () => void) {
	const workDone = await processorTime(page);
	await page.goto('/home');
	await page.locator('[data-kind=carouselNewSeries]').waitFor();
	await page.evaluate(() => document.getElementById('collectionContainer')!.scrollTo(0, 400));
	// Waits for the app's own start-up work, which would distort the measurement.
	await page.waitForTimeout(6000);
	const times = [];
	for (let visit = 0; visit < 5; visit++) {
		await page.locator('nav button').last().click();
		await page.waitForURL('/menu');
		await page.waitForTimeout(2000);
		// Read after the pause, so that the work of leaving the home page isn't counted in the
		// return.
		const before = await workDone();
		const shown = await page.evaluate(watchReturn, `(${way})()`);
		times.push({ shown, work: (await workDone()) - before });
	}
	return {
		shown: median(times.map(({ shown }) => shown)),
		work: median(times.map(({ work }) => work))
	};
}

/**
 * Starts the return and checks once per frame until the page is whole, so the result is exact to
 * about a frame.
 */
async function watchReturn(way: string): Promise<number> {
	const isSeen = (element: Element) => {
		const { top, bottom, left, right, width } = element.getBoundingClientRect();
		return width > 0 && bottom > 0 && top < innerHeight && right > 0 && left < innerWidth;
	};
	const isWhole = () => {
		const home = document.getElementById('collectionContainer');
		const pictures = [...(home?.querySelectorAll('img') ?? [])].filter(isSeen);
		const isShown = (picture: HTMLImageElement) =>
			picture.complete && getComputedStyle(picture).opacity === '1';
		// A missing container yields no pictures, so the first condition fails before `home!` is
		// used.
		return (
			pictures.length > 0 &&
			pictures.every(isShown) &&
			![...home!.querySelectorAll('.skeleton')].some(isSeen)
		);
	};
	const start = performance.now();
	(0, eval)(way);
	do await new Promise(requestAnimationFrame);
	while (!isWhole());
	return performance.now() - start;
}

/** Repeats the rows of the stand-in service up to `ROWS`. */
async function lengthen(page: Page, serviceUrl: string): Promise<void> {
	// Number of rows the service has, learned from the answer to row 0. With 7 rows, a request for
	// row 9 fetches row 2 and returns it labelled as row 9.
	let count = 1;
	await page.route('**/collections/home/rows*', async (route) => {
		const { pathname, search } = new URL(route.request().url());
		const url = new URL(pathname + search, serviceUrl);
		const row = Number(url.searchParams.get('row'));
		url.searchParams.set('row', String(row % count));
		const response = await route.fetch({ url: url.href });
		const { carousels } = (await response.json()) as { carousels: { carousel: object }[] };
		if (row === 0) count = carousels.length;
		const entries =
			row === 0
				? Array.from({ length: ROWS }, (_, row) => ({ ...carousels[row % count], row }))
				: [{ ...carousels[0], row }];
		await route.fulfill({ response, json: { carousels: entries } });
	});
}

/** Scrolls to the end at about one screen per second, and measures the frames. */
function scroll(page: Page) {
	return page.evaluate(async () => {
		const scroller = document.getElementById('collectionContainer')!;
		let shift = 0;
		new PerformanceObserver((list) => {
			for (const entry of list.getEntries()) shift += (entry as unknown as { value: number }).value;
		}).observe({ type: 'layout-shift', buffered: true });

		const times: number[] = [];
		let last = await new Promise(requestAnimationFrame);
		// The margin of one pixel is needed because `scrollTop` can be fractional and stop just
		// short of the end.
		while (scroller.scrollTop + scroller.clientHeight < scroller.scrollHeight - 1) {
			// At 60 frames a second, 14 pixels a frame make 840 pixels, about the viewport's
			// height of 844.
			scroller.scrollTop += 14;
			const now = await new Promise(requestAnimationFrame);
			times.push(now - last);
			last = now;
		}
		return {
			frames: (times.length / times.reduce((sum, time) => sum + time, 0)) * 1000,
			slow: times.filter((time) => time > 25).length,
			longest: Math.max(...times),
			shift,
			rows: scroller.querySelectorAll('[data-kind]').length
		};
	});
}
