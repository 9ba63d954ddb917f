import { inFrames, signIn, tapToSheet } from './measuring.ts';
import type { Bench } from './run.ts';

/** Measures when the home page loads the season pass, and how fast its sheet opens. */
export async function measure({ openPage, print, serviceUrl }: Bench): Promise<void> {
	const page = await openPage({ slower: 4 });
	await signIn(page, serviceUrl);
	const started = performance.now();
	let firstPicture = 0;
	page.on('request', (request) => {
		if (!firstPicture && request.url().includes('/season/bgImg')) firstPicture = performance.now();
	});
	await page.goto('/home');
	await page.waitForSelector('[data-kind] img');
	const firstRow = performance.now();
	await page.waitForTimeout(8000);
	print('first row of home', `${(firstRow - started).toFixed(0)} ms`);
	print("request of the season's image", `${(firstPicture - started).toFixed(0)} ms`);

	for (const time of ['first time', 'second time', 'third time']) {
		const open = page.getByRole('button', { name: 'Merende spaziali' });
		print(`${time}: tap to sliding season pass`, inFrames(await tapToSheet(open)));
		await page.goBack();
		await page.getByRole('dialog').waitFor({ state: 'detached' });
		await page.waitForTimeout(1000);
	}
}
