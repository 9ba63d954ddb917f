import { changeResponses, costOfScrolling, processorTime, signIn } from './measuring.ts';
import type { Bench } from './run.ts';

const REPLIES = 500;
const TEXT = 'Una risposta scritta in fretta';
const SLOWER = 4;

/** Measures scrolling and typing in a post with hundreds of replies. */
export async function measure({ openPage, print, serviceUrl }: Bench): Promise<void> {
	const page = await openPage();
	await signIn(page, serviceUrl);
	await changeResponses(page, serviceUrl, {
		path: '/subthreads/all',
		grow: { page: REPLIES },
		patch: { totalItems: REPLIES }
	});
	await page.goto('/community');
	await page
		.getByRole('button', { name: /^Risposte: [1-9]/ })
		.first()
		.tap();
	const last = page.locator(`[id$='-${REPLIES - 1}']`);
	await last.waitFor({ state: 'attached' });
	// Waits for the app's own start-up work, which would distort the measurement.
	await page.waitForTimeout(6000);

	print(
		`scrolling frame in ${REPLIES} replies, ${SLOWER} times slower`,
		`${((await costOfScrolling(last)) * SLOWER).toFixed(1)} ms`
	);

	await page.getByRole('dialog').getByRole('textbox').tap();
	await page.locator('.ProseMirror').waitFor();
	await page.waitForTimeout(3000);
	const busy = await processorTime(page);
	const before = await busy();
	await page.keyboard.type(TEXT, { delay: 50 });
	print(
		`key press in the reply field, ${SLOWER} times slower`,
		`${((((await busy()) - before) * SLOWER) / TEXT.length).toFixed(1)} ms`
	);
}
