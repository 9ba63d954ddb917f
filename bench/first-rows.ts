import type { Page } from 'playwright';
import { median } from './measuring.ts';

const VISITS = 5;
const SETTLES_MS = 3000;

interface List {
	/** Path of the page that contains the list, or the beginning of this path. */
	path: string;
	/** End of the URL from which the list is loaded. */
	source: RegExp;
	/** CSS selector of an element that every displayed row contains. */
	row: string;
	/** Taps the link to the page. */
	open: (visit: number) => Promise<void>;
}

/**
 * Serves the list from memory, a fixed time after the request. Playwright copies every network response,
 * which takes longer than the app needs to parse it.
 */
const cacheResponse = (page: Page, source: RegExp) =>
	page.evaluate(
		({ source, delay }) => {
			const bodies = new Map<string, ArrayBuffer>();
			const usualFetch = window.fetch;
			window.fetch = async (...call) => {
				const address = String(call[0]);
				if (!source.test(address)) return usualFetch(...call);
				const body = bodies.get(address) ?? (await (await usualFetch(...call)).arrayBuffer());
				bodies.set(address, body);
				// Copies the response before the measurement starts, since copying isn't the app's work.
				const response = new Response(body);
				await new Promise((resolve) => setTimeout(resolve, delay));
				performance.mark('list response');
				return response;
			};
		},
		{ source, delay: SETTLES_MS }
	);

/** Opens a list several times, and returns the median time from its response to its first rows, in ms. */
export async function timeFirstRows(
	page: Page,
	{ path, source, row, open }: List
): Promise<number> {
	await cacheResponse(page, source);
	// Waits for the app's own start-up work, which would distort the measurement.
	await page.waitForTimeout(10_000);
	const times: number[] = [];
	for (let visit = 0; visit < VISITS; visit++) {
		if (visit > 0) await page.goBack();
		await page.waitForTimeout(1000);
		await open(visit);
		const time = await page.evaluate(
			async ({ path, row }) => {
				const isShown = () => location.pathname.startsWith(path) && document.querySelector(row);
				while (!isShown()) await new Promise(requestAnimationFrame);
				// The callback of the next frame runs after the current frame was painted.
				const shown = await new Promise<number>(requestAnimationFrame);
				return shown - performance.getEntriesByName('list response').at(-1)!.startTime;
			},
			{ path, row }
		);
		times.push(time);
		await page.waitForTimeout(2000);
	}
	return median(times);
}
