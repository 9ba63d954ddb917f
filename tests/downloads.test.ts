import type { Page } from 'playwright/test';
import { expect, installApp, settle, skipGuide, test } from './app.ts';

test.use({ onDisk: true });

const SERIE = '/serie/la-panetteria-in-fondo-al-mare';
const DOWNLOADS = '/download?serie=la-panetteria-in-fondo-al-mare';

async function read(page: Page, place: string) {
	await skipGuide(page);
	await page.goto(`${SERIE}/${place}/reader`);
	await settle(page);
}

async function openChapters(page: Page) {
	await page.locator('#readerContainer').click({ position: { x: 195, y: 300 } });
	await page.getByRole('button', { name: 'Capitoli e volumi' }).click();
	return page.getByRole('dialog', { name: 'Capitoli e volumi' });
}

/** The series is read from right to left, so the next page is on the left. */
const turnPage = (page: Page) =>
	page.locator('#readerContainer').click({ position: { x: 20, y: 400 } });

test('a downloaded chapter can be read offline, also after a restart', async ({
	page,
	context,
	service
}) => {
	// This test starts the app three times.
	test.slow();
	await service.signIn(page);
	await read(page, '1/2/1');
	const chapters = await openChapters(page);
	for (const number of [2, 3]) {
		await chapters.getByRole('button', { name: `Scarica: Capitolo ${number}` }).click();
	}
	await expect(chapters.getByRole('img', { name: 'Scaricato' })).toHaveCount(2);

	await installApp(context);
	await context.setOffline(true);
	await page.goto('/');
	await expect(page).toHaveURL('/download');
	await read(page, '1/2/1');
	for (const next of [2, 3, 4]) {
		await turnPage(page);
		await expect(page).toHaveURL(`${SERIE}/1/2/${next}/reader`);
		await expect(page.getByRole('img', { name: `Pagina ${next} di` })).toBeVisible();
	}
	await openChapters(page);
	await chapters.getByRole('button', { name: 'La strada più lunga' }).click();
	await expect(page).toHaveURL(`${SERIE}/1/3/1/reader`);
	await expect(page.getByText('Vol. 1 · Cap. 3')).toBeVisible();

	const saves = () => service.requests('/la-panetteria-in-fondo-al-mare/progress');
	const before = (await saves()).length;
	await context.setOffline(false);
	await expect.poll(async () => (await saves()).length).toBe(before + 1);
	expect((await saves()).at(-1)!.body).toMatchObject({
		lastRead: { volume: 1, chapter: 2, page: 4 }
	});
});

test('two browser tabs don’t leave incomplete chapters', async ({ page, context, service }) => {
	await service.signIn(page);
	await page.goto(DOWNLOADS);
	const other = await context.newPage();
	await other.goto(DOWNLOADS);
	await expect(
		other.getByRole('button', { name: 'Scarica: Capitolo 1', exact: true })
	).toBeEnabled();
	await service.answer({ path: '/pages/*/1/1/', times: 99, delay: 2500 });
	await page.getByRole('button', { name: 'Scarica tutto' }).first().click();
	await expect(page.getByText('63%')).toBeVisible();
	await other.getByRole('button', { name: 'Scarica: Capitolo 1', exact: true }).click();
	await other.getByRole('button', { name: 'Annulla il download: Capitolo 1', exact: true }).click();
	for (const window of [page, other]) {
		await expect(window.getByText('2 di 3 scaricati')).toBeVisible();
		await expect(window.getByRole('button', { name: /^Scarica: Capitolo [123]$/ })).toHaveCount(1);
	}
});
