import type { Page } from 'playwright';
import { openMenu } from './measuring.ts';
import { memoryOf, prepareReader, MOBILE_NETWORK, showChapter } from './reader.ts';
import type { Bench } from './run.ts';

const PAGES = 200;

/** Measures the download of a long chapter: its duration, its memory, and the time to open it offline. */
export async function measure({ openPage, print, serviceUrl }: Bench): Promise<void> {
	const page = await openPage();
	await prepareReader(page, serviceUrl, PAGES);
	await showChapter(page, 2);
	const size = await sizeOf(page, 3);
	// Waits until the reader has preloaded the next pages and hidden its controls.
	await page.waitForTimeout(6000);
	await page.locator('#readerContainer').click({ position: { x: 195, y: 300 } });
	await page.getByRole('button', { name: 'Capitoli e volumi' }).click();

	const session = await page.context().newCDPSession(page);
	await session.send('Network.enable');
	await session.send('Network.emulateNetworkConditions', MOBILE_NETWORK);
	const start = performance.now();
	await page.getByRole('button', { name: 'Scarica: Capitolo 3', exact: true }).click();
	// Waits for the covers, which are downloaded last. The popup is closed, since drawing it takes long
	// without a GPU.
	const covers = page.waitForRequest(/\/covers\//, { timeout: 0 });
	await page.getByRole('dialog').getByRole('button', { name: 'Chiudi' }).click();
	await page.waitForRequest(/\/3\/\d+\?copy=20-/, { timeout: 0 });
	const early = await memoryOf(page);
	await page.waitForRequest(/\/3\/\d+\?copy=180-/, { timeout: 0 });
	const late = await memoryOf(page);
	await covers;
	const needed = (size / MOBILE_NETWORK.downloadThroughput) * 1000;
	const took = performance.now() - start;
	print(`${PAGES} pages at 10 Mbit a second`, `${(took / 1000).toFixed(1)} s`);
	print('compared with the transfer time alone', `${(took / needed).toFixed(2)} times`);
	print('JavaScript memory after 10 %, after 90 %', `${early.script}, ${late.script} MB`);
	print('memory of the whole browser', `${early.browser}, ${late.browser} MB`);

	// Waits until the covers and records are stored.
	await page.waitForTimeout(3000);
	await openMenu(page);
	await page.waitForTimeout(2000);
	await session.send('Network.emulateNetworkConditions', { ...MOBILE_NETWORK, offline: true });
	const { tap, shown } = await showChapter(page, 3);
	print('offline: tap to first page', `${(shown - tap).toFixed(0)} ms`);
}

/** Returns the size of all pages of a chapter that was lengthened to `PAGES` pages, in bytes. */
const sizeOf = (page: Page, chapter: number) =>
	page.evaluate(
		async ({ chapter, pages }) => {
			const [first] = performance
				.getEntriesByType('resource')
				.map(({ name }) => name)
				.filter((name) => /\/pages\/.*copy=/.test(name));
			const responses = await Promise.all(
				Array.from({ length: 16 }, (_, index) => {
					const address = first!.replace(/\d+\/\d+\?.*/, `${chapter}/${index + 1}`);
					return fetch(address, { cache: 'no-store' });
				})
			);
			// The stand-in service has fewer than `pages` pages per chapter, so their sizes are repeated.
			const own = responses.filter(({ ok }) => ok);
			const sizes = await Promise.all(own.map(async (response) => (await response.blob()).size));
			return Array.from({ length: pages }, (_, index) => sizes[index % sizes.length]!).reduce(
				(sum, size) => sum + size
			);
		},
		{ chapter, pages: PAGES }
	);
