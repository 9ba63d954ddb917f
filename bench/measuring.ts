import { gzipSync } from 'node:zlib';

import type { Locator, Page } from 'playwright';

export const median = (values: readonly number[]) =>
	values.toSorted((one, other) => one - other)[values.length >> 1]!;

/** Formats a duration as "5 frames (83 ms)". */
export const inFrames = (ms: number) =>
	`${Math.round((ms * 60) / 1000)} frames (${ms.toFixed(0)} ms)`;

export async function signIn(page: Page, serviceUrl: string): Promise<void> {
	await page.goto('/menu');
	await page.evaluate(async (port) => {
		const service = `http://${location.hostname}:${port}`;
		const call = (path: string, init: RequestInit) =>
			fetch(service + path, init).then((response) => response.json());
		const { token } = await call('/_test/sessions', {
			method: 'POST',
			headers: { 'content-type': 'application/json' },
			body: JSON.stringify({ email: 'lettore@example.com' })
		});
		const user = await call('/main/v1/users', { headers: { authorization: `Bearer ${token}` } });
		localStorage['CapacitorStorage.user'] = JSON.stringify(user);
		localStorage['CapacitorStorage.logged'] = token;
		localStorage['CapacitorStorage.dontShowAnymore'] = '["reader-guide"]';
	}, new URL(serviceUrl).port);
	await openMenu(page);
}

export async function openMenu(page: Page): Promise<void> {
	await page.goto('/menu');
	await page.getByText('Logout').waitFor();
}

/** Returns a function that returns the gzipped size of all scripts loaded so far, in KB. */
export function countScript(page: Page): () => Promise<number> {
	const sizes: Promise<number>[] = [];
	page.on('response', (response) => {
		if (response.request().resourceType() !== 'script') return;
		sizes.push(response.body().then((body) => gzipSync(body).length));
	});
	return async () => (await Promise.all([...sizes])).reduce((sum, size) => sum + size, 0) / 1024;
}

/** Changes responses of the stand-in service, for example to lengthen their lists. */
export const changeResponses = (page: Page, serviceUrl: string, rule: object) =>
	page.evaluate(
		async ({ port, rule }) => {
			// The service has a separate state for each host name, so the request needs the page's own.
			await fetch(`http://${location.hostname}:${port}/_test/answers`, {
				method: 'POST',
				headers: { 'content-type': 'application/json' },
				body: JSON.stringify({ times: 99, ...rule })
			});
		},
		{ port: new URL(serviceUrl).port, rule }
	);

/** Taps a button, and returns the time until its sheet begins to slide in, in ms. */
export const tapToSheet = (button: Locator) =>
	button.evaluate(async (button: HTMLElement) => {
		const sheets = document.querySelectorAll('[role=dialog]').length;
		const start = performance.now();
		button.click();
		for (;;) {
			await new Promise(requestAnimationFrame);
			const sheet = document.querySelectorAll('[role=dialog]')[sheets];
			if (sheet?.getAnimations().length) return performance.now() - start;
		}
	});

/**
 * Returns a function that returns the page's processor time so far, in ms.
 * Unlike elapsed time, it doesn't depend on the load of the machine.
 */
export async function processorTime(page: Page): Promise<() => Promise<number>> {
	const session = await page.context().newCDPSession(page);
	await session.send('Performance.enable', { timeDomain: 'threadTicks' });
	return async () => {
		const { metrics } = await session.send('Performance.getMetrics');
		return metrics.find(({ name }) => name === 'TaskDuration')!.value * 1000;
	};
}

/** Scroll container of an element. */
export const scrollerOf = (entry: Locator) =>
	entry.evaluateHandle((element) => {
		let scroller = element.parentElement!;
		while (!/auto|scroll/.test(getComputedStyle(scroller).overflowY)) {
			scroller = scroller.parentElement!;
		}
		return scroller;
	});

/** Scrolls the list that contains `entry`, and returns the processor time per frame, in ms. */
export async function costOfScrolling(entry: Locator, frames = 600): Promise<number> {
	const busy = await processorTime(entry.page());
	const scroller = await scrollerOf(entry);
	const before = await busy();
	await scroller.evaluate(async (scroller, frames) => {
		for (let frame = 0; frame < frames; frame++) {
			scroller.scrollTop += 50;
			await new Promise(requestAnimationFrame);
		}
	}, frames);
	return ((await busy()) - before) / frames;
}
