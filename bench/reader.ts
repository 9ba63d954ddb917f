/*
 * Measures the reader on lengthened chapters: opening it from the series popup, turning 200 pages,
 * and the memory held early and late. `prepareReader` comes first, because it installs
 * `watchPages`, which changes the chapter responses and keeps the set of object URLs that
 * `memoryOf` reads. Openings then go through `tapToRead`, which takes the times in the page
 * itself, and `turnPages` continues from the page that is open.
 */
import { readFileSync } from 'node:fs';
import type { Locator, Page } from 'playwright';
import { median, signIn } from './measuring.ts';
import type { Bench } from './run.ts';

const SERIE = '/serie/la-panetteria-in-fondo-al-mare/1';
const TITLE = /La panetteria in fondo al mare/;
const TURNS = 200;
const OPENINGS = 5;
/** Network conditions of a phone with a mobile connection. */
export const MOBILE_NETWORK = {
	offline: false,
	latency: 40,
	downloadThroughput: 1_250_000,
	uploadThroughput: 500_000
};

/**
 * What one page turn cost: frames until the next page is in place and loaded, durations of long
 * tasks in ms, and page elements in the document afterwards.
 */
interface Turn {
	frames: number;
	longTasks: number[];
	held: number;
}

const ms = (time: number) => `${time.toFixed(0)} ms`;

/** Measures how fast the reader opens and turns pages, and how much memory long reading takes. */
export async function measure({ openPage, print, serviceUrl }: Bench): Promise<void> {
	const signedIn = async (chapterLength: number) => {
		const page = await openPage({ slower: 4 });
		await prepareReader(page, serviceUrl, chapterLength);
		return page;
	};
	await measureOpenings(await signedIn(24), print);

	// The chapter opens at page 1, so 200 turns end on page 201 of 202 and stay inside it.
	const page = await signedIn(TURNS + 2);
	await showChapter(page, 2);
	const turns = await turnPages(page, 20);
	const early = await memoryOf(page);
	// `turns.length` is still 20 here, so 180 turns follow and `late` is taken after 200.
	turns.push(...(await turnPages(page, TURNS - turns.length)));
	const late = await memoryOf(page);
	await showChapter(page, 2);
	await page.waitForTimeout(2000);
	const taps = await turnPages(page, 20, true);
	const longTasks = turns.flatMap((turn) => turn.longTasks);
	print(
		`${turns.length} turns: frames until the page shows`,
		Math.max(...turns.map(({ frames }) => frames))
	);
	print('the same with taps', Math.max(...taps.map(({ frames }) => frames)));
	// The 0 keeps the result finite when there was no long task, since the maximum of nothing is
	// -Infinity.
	print('tasks over 50 ms, the longest', `${longTasks.length}, ${ms(Math.max(0, ...longTasks))}`);
	print('pages in the document at once', Math.max(...turns.map(({ held }) => held)));
	print('JavaScript memory after 20 turns, after all', `${early.script}, ${late.script} MB`);
	print('memory of the whole browser', `${early.browser}, ${late.browser} MB`);
	print('object URLs in use', `${early.addresses}, ${late.addresses}`);
}

/** Opens the reader from the series popup, right after the app's start and a second time. */
async function measureOpenings(page: Page, print: Bench['print']): Promise<void> {
	const session = await page.context().newCDPSession(page);
	await session.send('Network.enable');
	await session.send('Network.emulateNetworkConditions', MOBILE_NETWORK);
	const read = page.getByRole('dialog').getByRole('button', { name: 'Continua' });
	const open = async () => {
		await read.waitFor();
		await page.waitForTimeout(3000);
		const { tap, shown } = await tapToRead(read);
		await page.waitForTimeout(1000);
		return shown - tap;
	};
	const times: Record<'cold' | 'warm' | 'bytes', number[]> = { cold: [], warm: [], bytes: [] };
	while (times.cold.length < OPENINGS) {
		// A full load restarts the app for the cold opening; going back afterwards keeps it
		// running for the warm one.
		await page.goto('/home');
		await page.getByRole('button', { name: TITLE }).first().click();
		times.cold.push(await open());
		// Must follow the opening directly, since `tapToRead` clears the resource entries and the
		// first page is looked up among the new ones.
		times.bytes.push(await bytesAlone(page));
		await page.goBack();
		times.warm.push(await open());
	}
	print('series popup to first page, after the start', ms(median(times.cold)));
	print('the same a second time', ms(median(times.warm)));
	print('of which transfer time', ms(median(times.bytes)));
}

/** Runs in the page before the app: lengthens the chapters, and counts object URLs that are in use. */
function watchPages(length: number): void {
	// Playwright sends this function as text, so it can use its argument but nothing else from the
	// module.
	const { fetch } = window;
	window.fetch = async (input, init) => {
		const response = await fetch(input, init);
		if (!/\/chapter\/\d+/.test(String(input)) || !response.ok) return response;
		const chapter = (await response.json()) as { pages: string[] };
		// Repeats the chapter's own pages in turn: with 16 of them, index 20 is the fifth page
		// again, ending in `?copy=20-` and the time. The suffix makes the addresses new to the
		// cache, and other measurements recognize pages by it.
		const pages = Array.from(
			{ length },
			(_, index) => `${chapter.pages[index % chapter.pages.length]}?copy=${index}-${Date.now()}`
		);
		return Response.json({ ...chapter, pages });
	};
	const addresses = new Set<string>();
	const { createObjectURL, revokeObjectURL } = URL;
	URL.createObjectURL = (thing) => {
		const address = createObjectURL(thing);
		addresses.add(address);
		return address;
	};
	URL.revokeObjectURL = (address) => {
		addresses.delete(address);
		revokeObjectURL(address);
	};
	Object.assign(window, { addresses });
}

/**
 * Signs in and requests the next pages once, since the stand-in service draws them on their first
 * request.
 */
export async function prepareReader(page: Page, serviceUrl: string, length: number): Promise<void> {
	// An init script takes effect from the next navigation, so it has to precede `signIn`.
	await page.addInitScript(watchPages, length);
	await signIn(page, serviceUrl);
	const pages = [2, 3].flatMap((chapter) =>
		Array.from(
			{ length: 16 },
			(_, page) => `${serviceUrl}/pages/la-panetteria-in-fondo-al-mare/1/${chapter}/${page + 1}`
		)
	);
	// Runs in Node, so it doesn't fill the browser's cache. A chapter with fewer than 16 pages
	// does no harm, since `fetch` doesn't reject on an error status.
	await Promise.all(pages.map((page) => fetch(page)));
}

/** Opens a chapter by a link, and returns the times of the tap and of the first displayed page. */
export async function showChapter(page: Page, chapter: number) {
	await page.evaluate((address) => {
		const link = document.body.appendChild(document.createElement('a'));
		Object.assign(link, { href: address, id: 'chapter', onclick: () => link.remove() });
	}, `${SERIE}/${chapter}/1/reader`);
	return tapToRead(page.locator('#chapter'));
}

const tapToRead = (button: Locator) =>
	button.evaluate(async (button: HTMLElement) => {
		const pages = () => document.querySelector('#readerContainer');
		const old = pages();
		performance.clearResourceTimings();
		const tap = performance.now();
		button.click();
		const shown = await new Promise<number>((resolve) => {
			const observer = new MutationObserver(() => {
				// When a reader is already open, its loaded pages would end the wait at once, so a
				// different container is required.
				if (pages() === old || !pages()?.querySelector('[aria-busy=false]')) return;
				observer.disconnect();
				resolve(performance.now());
			});
			observer.observe(document, { attributes: true, childList: true, subtree: true });
		});
		return { tap, shown };
	});

const bytesAlone = (page: Page) =>
	page.evaluate(async () => {
		const isPage = ({ name }: PerformanceEntry) => /\/pages\/.*copy=/.test(name);
		const { name } = performance.getEntriesByType('resource').find(isPage)!;
		const start = performance.now();
		await fetch(name, { cache: 'no-store' }).then((response) => response.arrayBuffer());
		return performance.now() - start;
	});

/** Turns pages as soon as the next one is loaded, and measures each turn. */
function turnPages(page: Page, count: number, byTap = false): Promise<Turn[]> {
	return page.evaluate(
		async ({ count, byTap }) => {
			const frame = () => new Promise(requestAnimationFrame);
			const isDrawn = (index: number) =>
				document.querySelector(`#wrap-${index} [aria-busy=false]`) !== null;
			// A missing page counts as 1 pixel off, which fails the test.
			const isShown = (index: number) =>
				Math.abs(document.querySelector(`#wrap-${index}`)?.getBoundingClientRect().left ?? 1) < 1;
			let tasks: number[] = [];
			const observer = new PerformanceObserver((list) =>
				tasks.push(...list.getEntries().map(({ duration }) => duration))
			);
			observer.observe({ type: 'longtask' });

			const turns = [];
			while (turns.length < count) {
				// Page number in the path, counted from 1, which is the index of the following
				// page counted from 0: on page 1, `#wrap-1` is next.
				const next = Number(location.pathname.split('/')[5]);
				while (!isDrawn(next)) await frame();
				// A new array, not an emptied one, since the previous turn's result still holds
				// the old one.
				tasks = [];
				const key = new KeyboardEvent('keydown', { key: 'ArrowLeft', bubbles: true });
				const tap = new MouseEvent('click', { clientX: 10, clientY: 400, bubbles: true });
				if (byTap) document.elementFromPoint(10, 400)!.dispatchEvent(tap);
				else document.body.dispatchEvent(key);
				let frames = 0;
				do {
					await frame();
					frames++;
				} while (!isShown(next) || !isDrawn(next));
				// Long tasks are reported with a delay, so the pause lets them arrive before the
				// turn is recorded.
				await new Promise((resolve) => setTimeout(resolve, 250));
				const held = document.querySelectorAll('#readerContainer [id^=pag-]').length;
				turns.push({ frames, longTasks: tasks, held });
			}
			observer.disconnect();
			return turns;
		},
		{ count, byTap }
	);
}

/**
 * Memory of the page and the browser. Under Playwright, the browser also keeps about 0.2 MB per loaded
 * page.
 */
export async function memoryOf(page: Page) {
	const session = await page.context().newCDPSession(page);
	await session.send('HeapProfiler.collectGarbage');
	const { usedSize } = await session.send('Runtime.getHeapUsage');
	const browser = await page.context().browser()!.newBrowserCDPSession();
	const { processInfo } = await browser.send('SystemInfo.getProcessInfo');
	const resident = processInfo.map(({ id }) => {
		// The second field is the resident size in memory pages, taken as 4096 bytes: 51200 of
		// them make 200 MB. Memory shared by processes counts once for each.
		const [, pages = '0'] = readFileSync(`/proc/${id}/statm`, 'utf8').split(' ');
		return Number(pages) * 4096;
	});
	// This set exists in pages that went through `prepareReader`.
	const addresses = await page.evaluate(
		() => (window as unknown as { addresses: Set<string> }).addresses.size
	);
	const megabytes = (bytes: number) => Math.round(bytes / 2 ** 20);
	return {
		script: megabytes(usedSize),
		browser: megabytes(resident.reduce((sum, size) => sum + size, 0)),
		addresses
	};
}
