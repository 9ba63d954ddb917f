import type { Page } from 'playwright/test';
import { expect, openSerie, test } from './app.ts';

const row = (page: Page, title: string) =>
	page.getByRole('link', { name: new RegExp(`^${title}`) });
const tile = (page: Page, number: number, state: string) =>
	page.getByRole('checkbox', { name: `Volume ${number}, ${state}` });

test('the wishlist’s changes update all screens', async ({ page, service }) => {
	await service.signIn(page);
	await page.goto('/library/wishlist');
	const robot = row(page, 'Il robot che temeva i temporali');
	await expect(robot).toContainText('Digitale: 1 | Cartaceo: 1');
	await robot.click();

	await tile(page, 4, 'Non ce l’ho').click();
	await expect(tile(page, 4, 'Lo vorrei')).toBeChecked();
	// A volume that was just added must have no check mark, like the other wishes.
	await expect(page.getByRole('main').locator('[data-icon=check]')).toHaveCount(0);
	await page.getByRole('tab', { name: /Cartaceo/ }).click();
	await tile(page, 7, 'Non ce l’ho').click();
	await tile(page, 8, 'Non ce l’ho').click();
	await tile(page, 6, 'Lo vorrei').click();
	await page.getByRole('tab', { name: /Digitale/ }).click();
	await expect(tile(page, 4, 'Lo vorrei')).toBeChecked();
	await service.answer({ path: '/users/wishlist/add', status: 500, body: 'DOWN' });
	await tile(page, 5, 'Non ce l’ho').click();
	await expect(page.getByText('Si è verificato un errore')).toBeVisible();
	await expect(tile(page, 5, 'Non ce l’ho')).not.toBeChecked();

	await page.goBack();
	await expect(robot).toContainText('Digitale: 2 | Cartaceo: 1');
	const serie = await openSerie(page, 'nonna-dinamite', 'Nonna Dinamite');
	await serie.getByRole('button', { name: /^Digitale/ }).click();
	for (const number of [2, 3]) {
		await serie.getByRole('button', { name: new RegExp(`^Volume ${number}`) }).click();
		await serie.getByRole('button', { name: 'Togli dalla wishlist' }).first().click();
	}
	await page.keyboard.press('Escape');
	await expect(serie).toHaveCount(0);
	await expect(row(page, 'Nonna Dinamite')).toHaveCount(0);

	await page.reload();
	await robot.click();
	await page.getByRole('tab', { name: /Cartaceo/ }).click();
	await expect(tile(page, 7, 'Lo vorrei')).toBeChecked();
	await expect(tile(page, 6, 'Non ce l’ho')).not.toBeChecked();
});

test('the wishlist can be searched and filtered, and Back restores that', async ({
	page,
	service
}) => {
	await service.signIn(page);
	await page.goto('/profile/@lettore/library?tab=wishlist&direction=desc');
	await expect(page.getByRole('heading', { name: 'Wishlist' })).toBeVisible();
	const titles = page.locator('main li b');
	await expect(titles.first()).toHaveText('Nonna Dinamite');
	await page.getByRole('button', { name: 'Filtri' }).click();
	await page.getByRole('checkbox', { name: 'Manga' }).check();
	await page.getByRole('button', { name: 'Applica' }).click();
	await expect(titles).toHaveCount(3);
	await page.getByPlaceholder('Cerca').fill('balena');
	await expect(titles).toHaveText(['Lettere a una balena']);
	expect(new URL(page.url()).search).toBe(
		'?tab=wishlist&direction=desc&categories=Manga&title=balena'
	);
	await titles.click();
	await expect(page.getByRole('tab', { name: /Cartaceo/ })).toHaveAttribute(
		'aria-selected',
		'true'
	);
	await page.goBack();
	await expect(titles).toHaveText(['Lettere a una balena']);
	// Switching the tab before the debounced search has started must keep the search text.
	await page.getByPlaceholder('Cerca').fill('robot');
	await titles.dispatchEvent('click');
	await expect(page.getByRole('tab', { name: /Cartaceo/ })).toBeVisible();
	await page.goBack();
	await expect(titles).toHaveText(['Il robot che temeva i temporali']);
});

test('another user’s wishlist is read-only', async ({ page, service }) => {
	await service.signIn(page);
	await page.goto('/profile/@signor_inchiostro/library');
	await row(page, 'Condominio Vesuvio').click();
	await expect(page.getByRole('img', { name: /^Volume \d+, Lo vorrei/ })).toHaveCount(2);
	await expect(page.getByRole('checkbox')).toHaveCount(0);
	await page.goto('/profile/@ondina/library');
	await row(page, 'Il robot che temeva i temporali').click();
	await expect(page.getByRole('tab', { name: /Cartaceo/, selected: true })).toBeVisible();
	await page.goto('/profile/@umberto_umlaut/library');
	await expect(page.getByText('Questo profilo è privato')).toBeVisible();
});

test('purchases are listed with their receipts', async ({ page, service }) => {
	await service.signIn(page);
	await page.goto('/library/purchases');
	await expect(row(page, 'La spadaccina miope')).toBeVisible();
	await page.getByRole('button', { name: 'Filtri' }).click();
	await page.getByText('Comics', { exact: true }).click();
	await page.getByRole('button', { name: 'Applica' }).click();
	await expect(row(page, 'La spadaccina miope')).toBeHidden();
	await page.getByRole('button', { name: 'Filtri' }).click();
	await page.getByRole('button', { name: 'Ripristina' }).click();
	await page.getByPlaceholder('Cerca').fill('spadaccina');
	await expect(page.locator('main li')).toHaveCount(1);
	await row(page, 'La spadaccina miope').click();
	await page.getByRole('tab', { name: 'Ricevute' }).click();
	await page
		.getByRole('button', { name: /1\.598 VovUrid/ })
		.first()
		.click();
	const receipt = page.getByRole('dialog', { name: 'Dettagli' });
	await expect(receipt.getByText('Volume 2')).toBeVisible();
	await page.goBack();
	await expect(receipt).toHaveCount(0);
	await page.getByRole('tab', { name: 'Acquisti' }).click();
	await page.getByRole('button', { name: 'Volume 12, Ce l’ho' }).click();
	await expect(page).toHaveURL(/\/serie\/la-spadaccina-miope\/12\/\d+\/8\/reader$/);
	await page.goBack();
	await page.goBack();
	await expect(page.locator('main li')).toHaveCount(1);
});
