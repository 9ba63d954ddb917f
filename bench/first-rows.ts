import type { Page } from 'playwright';
import { median } from './measuring.ts';

const VISITS = 5;
const SETTLES_MS = 3000;

interface List {
	/** The path of the page, or how it begins. */
	path: string;
	/** The end of the address that the service gives the list at. */
	source: RegExp;
	/** Selects what a row shows once it is drawn. */
	row: string;
	/** Taps what leads to the page. */
	open: (visit: number) => Promise<void>;
}

/**
 * Gives the answer from memory, once the page stands: whoever steers a browser gets a copy of all that
 * arrives, which takes the page longer than to read it.
 */
const keepAnswer = (page: Page, source: RegExp) =>
	page.evaluate(
		({ source, delay }) => {
			const answers = new Map<string, ArrayBuffer>();
			const usualFetch = window.fetch;
			window.fetch = async (...call) => {
				const address = String(call[0]);
				if (!source.test(address)) return usualFetch(...call);
				const answer = answers.get(address) ?? (await (await usualFetch(...call)).arrayBuffer());
				answers.set(address, answer);
				// Copies the answer, which is no work of the app's.
				const response = new Response(answer);
				await new Promise((resolve) => setTimeout(resolve, delay));
				performance.mark('answered');
				return response;
			};
		},
		{ source, delay: SETTLES_MS }
	);

/** Opens a list again and again, and answers the median time from its answer to its first rows, in ms. */
export async function timeFirstRows(
	page: Page,
	{ path, source, row, open }: List
): Promise<number> {
	await keepAnswer(page, source);
	// What the start of the app still does is not the list's.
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
				// The next frame begins once this one is afterPaint.
				const shown = await new Promise<number>(requestAnimationFrame);
				return shown - performance.getEntriesByName('answered').at(-1)!.startTime;
			},
			{ path, row }
		);
		times.push(time);
		await page.waitForTimeout(2000);
	}
	return median(times);
}
