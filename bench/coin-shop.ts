/*
 * Opens a series through a link event, counts the scripts that this loads after the home page, and
 * then taps the buy button three times to compare the first opening of the shop with the later
 * ones.
 */
import { inFrames, signIn, tapToSheet } from './measuring.ts';
import type { Bench } from './run.ts';

/** Measures the time from a tap on "Acquista" until the coin shop begins to slide in. */
export async function measure({ openPage, print, serviceUrl }: Bench): Promise<void> {
	const page = await openPage({ slower: 4 });
	const scripts: string[] = [];
	page.on('request', (request) => {
		if (request.resourceType() === 'script') scripts.push(request.url());
	});
	await signIn(page, serviceUrl);
	await page.goto('/home');
	await page.waitForTimeout(6000);
	// Scripts of the start and the home page, subtracted below.
	const withHome = scripts.length;
	const link = { url: 'https://x.example/serie/la-panetteria-in-fondo-al-mare' };
	await page.evaluate((detail) => dispatchEvent(new CustomEvent('phone:link', { detail })), link);
	await page.getByRole('button', { name: /^Digitale/ }).click();
	const buy = page.getByRole('button', { name: 'Acquista', exact: true });
	await buy.waitFor();
	await page.waitForTimeout(4000);
	print('scripts loaded with a series, including the coin shop', scripts.length - withHome);

	for (const time of ['first time', 'second time', 'third time']) {
		print(`${time}: tap to sliding coin shop`, inFrames(await tapToSheet(buy)));
		const shop = page.getByRole('dialog', { name: 'Acquista' });
		// The app ignores taps on elements that are still moving.
		await page.waitForTimeout(2000);
		await shop.getByRole('button', { name: 'Chiudi' }).click();
		// `tapToSheet` counts the dialogs before its tap, so one that is still closing would shift
		// the index at which it expects the new sheet.
		await shop.waitFor({ state: 'detached' });
		await page.waitForTimeout(1000);
	}
}
