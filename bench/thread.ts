import { signIn } from './reader.ts';
import type { Bench } from './run.ts';

const ANSWERS = 500;
const STEPS = 600;
const TEXT = 'Una risposta scritta in fretta';
const SLOWER = 4;

/** A post with hundreds of answers, scrolled through and answered: what it costs a slow processor. */
export async function measure({ openPage, print, serviceUrl }: Bench): Promise<void> {
	const page = await openPage();
	await signIn(page, new URL(serviceUrl).port);
	await page.evaluate(
		([port, length]) =>
			fetch(`http://${location.hostname}:${port}/_test/answers`, {
				method: 'POST',
				headers: { 'content-type': 'application/json' },
				body: JSON.stringify({
					path: '/subthreads/all',
					times: 99,
					grow: { page: length },
					patch: { totalItems: length }
				})
			}),
		[new URL(serviceUrl).port, ANSWERS] as const
	);
	await page.goto('/community');
	await page
		.getByRole('button', { name: /^Risposte: [1-9]/ })
		.first()
		.click();
	const last = page.locator(`[id$='-${ANSWERS - 1}']`);
	await last.waitFor({ state: 'attached' });
	// What the start of the app still does is not the thread's.
	await page.waitForTimeout(6000);

	const session = await page.context().newCDPSession(page);
	await session.send('Performance.enable', { timeDomain: 'threadTicks' });
	const busy = async () => {
		const { metrics } = await session.send('Performance.getMetrics');
		return metrics.find(({ name }) => name === 'TaskDuration')!.value * 1000 * SLOWER;
	};

	let before = await busy();
	await last.evaluate(async (answer, steps) => {
		let scroller = answer.parentElement!;
		while (!/auto|scroll/.test(getComputedStyle(scroller).overflowY)) {
			scroller = scroller.parentElement!;
		}
		for (let step = 0; step < steps; step++) {
			scroller.scrollTop += 60;
			await new Promise(requestAnimationFrame);
		}
	}, STEPS);
	print(
		`a frame of scrolling through ${ANSWERS} answers, ${SLOWER} times slower`,
		`${(((await busy()) - before) / STEPS).toFixed(1)} ms`
	);

	await page.getByRole('dialog').getByRole('textbox').click();
	await page.locator('.ProseMirror').waitFor();
	await page.waitForTimeout(3000);
	before = await busy();
	await page.keyboard.type(TEXT, { delay: 50 });
	print(
		`a key below them, ${SLOWER} times slower`,
		`${(((await busy()) - before) / TEXT.length).toFixed(1)} ms`
	);
}
