import type { Locator, Page } from 'playwright';

/** Makes the stand-in answer otherwise, such as with lists that have grown. */
export const changeAnswers = (page: Page, serviceUrl: string, rule: object) =>
	page.evaluate(
		async ({ port, rule }) => {
			// The service keeps a state of its own for each host name.
			await fetch(`http://${location.hostname}:${port}/_test/answers`, {
				method: 'POST',
				headers: { 'content-type': 'application/json' },
				body: JSON.stringify({ times: 99, ...rule })
			});
		},
		{ port: new URL(serviceUrl).port, rule }
	);

/** Answers a function that tells the processor time, in ms, that the page has taken so far. */
export async function processorTime(page: Page): Promise<() => Promise<number>> {
	const session = await page.context().newCDPSession(page);
	await session.send('Performance.enable', { timeDomain: 'threadTicks' });
	return async () => {
		const { metrics } = await session.send('Performance.getMetrics');
		return metrics.find(({ name }) => name === 'TaskDuration')!.value * 1000;
	};
}

/** Scrolls the list that `entry` stands in, and answers the processor time of a frame, in ms. */
export async function costOfScrolling(entry: Locator, frames = 600): Promise<number> {
	const busy = await processorTime(entry.page());
	const before = await busy();
	await entry.evaluate(async (element, frames) => {
		let scroller = element.parentElement!;
		while (!/auto|scroll/.test(getComputedStyle(scroller).overflowY)) {
			scroller = scroller.parentElement!;
		}
		for (let frame = 0; frame < frames; frame++) {
			scroller.scrollTop += 50;
			await new Promise(requestAnimationFrame);
		}
	}, frames);
	return ((await busy()) - before) / frames;
}
