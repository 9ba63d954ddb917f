/*
 * Scrolls the search page until a thousand cards are in the document, and compares DOM nodes, heap
 * and processor time from before and after. The counters are read through one DevTools session,
 * whose task time adds up, so its difference is what counts.
 */
import { scrollerOf } from './measuring.ts';
import type { Bench } from './run.ts';
import { growIndex } from './search-index.ts';

const CARDS = 1000;

/** Measures a list while it is scrolled through a thousand series. */
export async function measure({ openPage, print, serviceUrl }: Bench): Promise<void> {
	const page = await openPage();
	await growIndex(page, serviceUrl);
	const session = await page.context().newCDPSession(page);
	await session.send('Performance.enable', { timeDomain: 'threadTicks' });
	const read = async () => {
		// Garbage would otherwise count as nodes and heap still in use.
		await session.send('HeapProfiler.collectGarbage');
		const { metrics } = await session.send('Performance.getMetrics');
		const of = (name: string) => metrics.find((metric) => metric.name === name)!.value;
		return { nodes: of('Nodes'), heap: of('JSHeapUsedSize') / 2 ** 20, busy: of('TaskDuration') };
	};

	await page.goto('/advanced-search');
	await page.waitForSelector('main li img');
	await page.waitForTimeout(4000);
	const before = await read();
	const scroller = await scrollerOf(page.locator('main li').first());
	const { cards, frames } = await scroller.evaluate(async (scroller, wanted) => {
		const cards = () => document.querySelectorAll('main li').length;
		let frames = 0;
		// Ends by the number of cards, not by the position, so a shorter list would run until the
		// time limit.
		for (; cards() < wanted; frames++) {
			scroller.scrollTop += 40;
			await new Promise(requestAnimationFrame);
		}
		return { cards: cards(), frames };
	}, CARDS);
	const after = await read();
	print('scrolled cards', cards);
	// The task time is in seconds: 1.8 s over 600 frames gives 3.0 ms.
	print(
		'processor time per frame',
		`${(((after.busy - before.busy) * 1000) / frames).toFixed(1)} ms`
	);
	print('elements, before and after', `${before.nodes}, ${after.nodes}`);
	print('memory, before and after', `${before.heap.toFixed(0)} MB, ${after.heap.toFixed(0)} MB`);
}
