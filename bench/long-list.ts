import type { Bench } from './run.ts';
import { makeFiles } from './search-index.ts';

const CARDS = 1000;

/** A thousand series, scrolled through as by a finger that throws again and again. */
export async function measure({ openPage, print, serviceUrl }: Bench): Promise<void> {
	const files = await makeFiles(serviceUrl);
	const page = await openPage();
	await page.route(/\.json(\.gz)?$/, (route) => {
		const body = files.get(route.request().url().split('/').at(-1)!);
		return body ? route.fulfill({ body }) : route.continue();
	});
	const session = await page.context().newCDPSession(page);
	await session.send('Performance.enable', { timeDomain: 'threadTicks' });
	const read = async () => {
		await session.send('HeapProfiler.collectGarbage');
		const { metrics } = await session.send('Performance.getMetrics');
		const of = (name: string) => metrics.find((metric) => metric.name === name)!.value;
		return { nodes: of('Nodes'), heap: of('JSHeapUsedSize') / 2 ** 20, busy: of('TaskDuration') };
	};

	await page.goto('/advanced-search');
	await page.waitForSelector('main li img');
	await page.waitForTimeout(4000);
	const before = await read();
	const { cards, frames } = await page.evaluate(async (wanted) => {
		const cards = () => document.querySelectorAll('main li').length;
		let scroller = document.querySelector('main li')!.parentElement!;
		while (!/auto|scroll/.test(getComputedStyle(scroller).overflowY)) {
			scroller = scroller.parentElement!;
		}
		let frames = 0;
		for (; cards() < wanted; frames++) {
			scroller.scrollTop += 40;
			await new Promise(requestAnimationFrame);
		}
		return { cards: cards(), frames };
	}, CARDS);
	const after = await read();
	print('cards scrolled through', cards);
	print(
		'processor time for a frame',
		`${(((after.busy - before.busy) * 1000) / frames).toFixed(1)} ms`
	);
	print('elements, before and after', `${before.nodes}, ${after.nodes}`);
	print('memory, before and after', `${before.heap.toFixed(0)} MB, ${after.heap.toFixed(0)} MB`);
}
