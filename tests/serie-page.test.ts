import type { Page } from 'playwright/test';
import { expect, faults, fromPhone, signInByForm, test } from './app.ts';

const PATH = '/serie/la-panetteria-in-fondo-al-mare';
const TITLE = 'La panetteria in fondo al mare';

const titleOf = (page: Page, name = TITLE) => page.getByRole('heading', { name, level: 1 });
const tab = (page: Page, name: string) => page.getByRole('tab', { name });
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name });

test('a URL opens the series’ page, a link its popup, and an author their series', async ({
	page
}) => {
	await page.goto(PATH);
	await expect(titleOf(page)).toBeVisible();
	await expect(page.getByRole('dialog')).toHaveCount(0);
	await expect(page.getByRole('listitem').filter({ hasText: 'Classifica' })).toContainText('#71');

	await fromPhone(page, 'link', { url: 'https://x.example/serie/nonna-dinamite' });
	await expect(page.getByRole('dialog', { name: 'Nonna Dinamite' })).toBeVisible();
	await page.goBack();
	await expect(page.getByRole('dialog')).toHaveCount(0);
	await expect(titleOf(page)).toBeVisible();

	await page.getByRole('link', { name: 'Livia Ventaglieri' }).click();
	await expect(page).toHaveURL('/advanced-search');
	await expect(page.locator('section li').filter({ hasText: TITLE })).toBeVisible();
});

test('Back closes what is open and then leaves the page in one step', async ({ page, service }) => {
	await service.signIn(page);
	await page.goto('/menu');
	await page.goto(PATH);
	await tab(page, 'Volumi').click();
	await button(page, /^Volume 2/).click();
	await button(page, 'Vedi il volume').click();
	const volume = page.getByRole('heading', { name: 'Volume 2' });
	await expect(volume).toBeVisible();
	await page.goBack();
	await expect(volume).toBeHidden();
	await button(page, 'Vedi il volume').click();
	await page.locator('main').getByRole('button', { name: 'Indietro' }).click();
	await expect(button(page, /^Volume 1/)).toBeVisible();

	await page.locator('main').getByRole('button', { name: 'Menù' }).click();
	await button(page, 'Consiglia serie simili').click();
	const picker = page.getByRole('dialog', { name: 'Consiglia serie simili' });
	await expect(picker).toBeVisible();
	await fromPhone(page, 'back');
	await expect(picker).toBeHidden();

	await tab(page, 'Panoramica').click();
	await tab(page, 'Volumi').click();
	await page.locator('main').getByRole('button', { name: 'Indietro' }).click();
	await expect(page).toHaveURL('/menu');
});

test('Back returns to the overview and its scroll position', async ({ page, service }) => {
	await service.signIn(page);
	await page.goto('/menu');
	await page.goto(PATH);
	const seeAll = button(page, 'Recensioni Vedi tutte');
	await seeAll.click();
	await expect(tab(page, 'Community')).toHaveAttribute('aria-selected', 'true');
	await page.goBack();
	await expect(tab(page, 'Panoramica')).toHaveAttribute('aria-selected', 'true');
	await expect(seeAll).toBeInViewport();
	// After a reload, the tab to which Back has returned must still be open.
	await page.reload();
	await expect(tab(page, 'Panoramica')).toHaveAttribute('aria-selected', 'true');
	await seeAll.click();
	await tab(page, 'Volumi').click();
	await expect(button(page, /^Volume 1/)).toBeVisible();
	await page.goBack();
	await expect(page).toHaveURL('/menu');
});

test('Back from the reader returns to the page with the new progress', async ({
	page,
	service
}) => {
	await service.signIn(page);
	await page.goto(PATH);
	await tab(page, 'Volumi').click();
	await button(page, /^Volume 3/).click();
	const chapter = button(page, /^9 /);
	await chapter.click();
	await expect(page).toHaveURL(/\/3\/9\/\d+\/reader/);
	await page.goBack();
	await expect(chapter).toBeInViewport();
	await expect(tab(page, 'Volumi')).toHaveAttribute('aria-selected', 'true');
	await page.reload();
	await expect(tab(page, 'Volumi')).toHaveAttribute('aria-selected', 'true');
});

test('a guest signs in and returns to the same tab', async ({ page }) => {
	await page.goto(PATH);
	await tab(page, 'Volumi').click();
	await button(page, /^Volume 3/).click();
	await button(page, 'Aggiungi al carrello').click();
	await expect(await signInByForm(page)).toBeHidden();
	await expect(tab(page, 'Volumi')).toHaveAttribute('aria-selected', 'true');
	await expect(page.getByText('Acquistato').first()).toBeVisible();
	await expect(page).toHaveURL(PATH);
});

test('the series’ page and popup show the same user data', async ({ page, service }) => {
	await service.signIn(page);
	await page.goto('/serie/quando-il-lago-gelo');
	await button(page, 'Aggiungi').first().click();
	await button(page, 'Da leggere').click();
	await page.getByRole('dialog').getByRole('button', { name: 'In pausa' }).click();
	await expect(button(page, 'In pausa')).toHaveCount(1);
	await page.getByRole('switch', { name: 'Segui' }).press('Space');

	await fromPhone(page, 'link', { url: 'https://x.example/serie/quando-il-lago-gelo' });
	const popup = page.getByRole('dialog', { name: 'Quando il lago gelò' });
	await expect(popup.getByRole('button', { name: 'In pausa' })).toBeVisible();
	await expect(popup.locator('[data-icon=notifications_active]')).toBeVisible();
});

test('a series can be removed from the library by format', async ({ page, service }) => {
	await service.signIn(page);
	await page.goto('/serie/quando-il-lago-gelo');
	await button(page, 'Aggiungi').first().click();
	const remove = async (format: string) => {
		await page.locator('main').getByRole('button', { name: 'Menù' }).click();
		await button(page, 'Rimuovi dalla libreria').click();
		await page.getByRole('radio', { name: format }).check();
		await button(page, 'Avanti').click();
		await button(page, 'Rimuovi').click();
		await expect(page.getByRole('dialog')).toHaveCount(0);
	};
	await remove('Digitale');
	await expect(button(page, 'Da leggere')).toBeHidden();

	// Removing the series also discards unsent marks, even if it was already removed on another device.
	await page.goto('/serie/lettere-a-una-balena');
	await tab(page, 'Volumi').click();
	await tab(page, 'Cartaceo').click();
	const own = async (volume: number) => {
		await page.getByRole('checkbox', { name: `Volume ${volume}, Non ce l’ho` }).click();
		await page.getByRole('button', { name: 'Ce l’ho', exact: true }).click();
	};
	const saved = async () =>
		(await service.requests('/library/add/volumes')).map(({ body }) => body);
	await service.answer({ path: '/library/add/volumes', ...faults['too busy'] });
	await own(5);
	await expect.poll(saved).toHaveLength(1);
	const seriesPath = 'lettere-a-una-balena';
	await service.callAs('lettore', 'POST', '/users/library/remove', { seriesPath, format: 'paper' });
	await remove('Cartaceo');
	await own(3);
	await expect.poll(saved).toMatchObject([{}, { purchased: [{ volumes: [3] }] }]);
});

test('a missing series shows a message, and a failed one can be retried', async ({
	page,
	service
}) => {
	await page.goto('/serie/mai-esistita');
	await expect(page.getByText('Serie non disponibile')).toBeVisible();

	await service.answer({ path: `/main/v1/series${PATH.slice(6)}`, status: 500, times: 5 });
	await page.goto(PATH);
	await expect(page.getByText('Si è verificato un errore').first()).toBeVisible();
	await service.recover();
	await button(page, 'Riprova').first().click();
	await expect(button(page, /Leggi/).first()).toBeVisible();
});
