import type { Page } from 'playwright/test';
import { expect, giveToMarta, leaveApp, openSerie, returnToApp, test } from './app.ts';

const FAILED = 'Si è verificato un errore';

const total = (page: Page) => page.getByText(/^\d+ volum[ei] selezionat[oi]$/).locator('..');
const serieCard = (page: Page, title: string) =>
	page.getByRole('article').filter({ hasText: title });
const suggested = (page: Page, title: string) =>
	page.getByRole('button', { name: new RegExp(`^${title}.*Aggiungi al carrello$`) });

test('the cart’s total includes only selected series', async ({ page, service }) => {
	await service.signIn(page);
	// Keeps the next rule from matching this path, too.
	await service.answer({ path: '/carts/volumes/number', times: 9 });
	// One volume in the response has no price.
	await service.answer({ path: '/carts', times: 9, patch: { '0.volumes.1.price': {} } });
	await page.goto('/cart');
	await expect(page.getByText('3 volumi nel carrello')).toBeVisible();
	await expect(total(page)).toContainText('2 volumi selezionati');
	await expect(total(page)).toContainText('500 VovUrid invece di 834');

	const all = page.getByLabel('Seleziona tutto');
	await expect(all).toBeChecked();
	await page.getByRole('checkbox', { name: 'Nonna Dinamite' }).uncheck();
	await expect(all).not.toBeChecked();
	await expect(total(page)).toContainText('1 volume selezionato');
	await expect(total(page)).toContainText('261 VovUrid invece di 435');
	await all.check();
	await expect(total(page)).toContainText('500 VovUrid');
	await all.uncheck();
	await expect(page.getByRole('button', { name: 'Acquista' })).toBeDisabled();
});

test('the cart suggests volumes on offer', async ({ page, service }) => {
	await service.signIn(page);
	await page.goto('/cart');
	await page.getByRole('tab', { name: 'In promozione' }).click();
	await expect(suggested(page, '.* invece di').first()).toBeVisible();
});

test('a volume can be moved to the wishlist and back, also after a failed request', async ({
	page,
	service
}) => {
	await service.signIn(page);
	await page.goto('/cart');
	const card = serieCard(page, 'Nonna Dinamite');
	await card.getByRole('button', { expanded: false }).click();
	const move = card.getByRole('button', { name: 'Sposta nella wishlist' });
	await service.answer({ path: '/users/wishlist/add', status: 500, body: 'DOWN' });
	await move.first().click();
	await expect(page.getByText(FAILED)).toBeVisible();
	await expect(card).toContainText('2 volumi');
	expect(await service.requests('/carts/remove')).toEqual([]);

	await service.answer({ path: '/carts/remove', status: 500, body: 'DOWN' });
	await card.getByRole('button', { name: 'Rimuovi: Volume 3' }).click();
	await expect.poll(() => service.requests('/carts/remove')).toHaveLength(1);
	await expect(card).toContainText('2 volumi');

	await move.first().click();
	await expect(card).toContainText('1 volume');
	await expect(total(page)).toContainText('500 VovUrid');

	await suggested(page, 'Nonna Dinamite 2').dblclick();
	await expect(card).toContainText('2 volumi');
	await expect(suggested(page, 'Nonna Dinamite 2')).toHaveCount(0);
	const sent = await service.requests('/main/v1/carts');
	expect(sent.filter(({ method, url }) => method === 'PUT' && url.endsWith('/carts'))).toHaveLength(
		1
	);
	await page.getByRole('button', { name: 'Menù' }).click();
	await expect(page.getByRole('button', { name: 'Carrello: 3' })).toBeVisible();
});

test('the cart is updated by popups above it and kept if a reload fails', async ({
	page,
	service
}) => {
	await service.signIn(page);
	await page.goto('/cart');
	await expect(serieCard(page, 'Detective Sonnellino')).toBeVisible();
	const serie = await openSerie(page, 'capitan-ritardo', 'Capitan Ritardo');
	await serie.getByRole('button', { name: /^Digitale/ }).click();
	await serie.getByRole('button', { name: /^Volume 3/ }).click();
	await serie.getByRole('button', { name: 'Aggiungi al carrello' }).click();
	await expect(page.getByText('Volume aggiunto al carrello')).toBeVisible();
	await page.keyboard.press('Escape');
	const added = serieCard(page, 'Capitan Ritardo');
	await expect(added.getByRole('checkbox')).toBeChecked();
	await expect(total(page)).toContainText('4 volumi selezionati');
	await suggested(page, 'La panetteria in fondo al mare 4').click();
	const panetteria = serieCard(page, 'La panetteria in fondo al mare');
	await expect(panetteria.getByRole('checkbox')).not.toBeChecked();
	await expect(total(page)).toContainText('4 volumi selezionati');
	// Claims a reward, which must leave the selection in the cart unchanged.
	await page.getByRole('button', { name: 'Menù' }).click();
	await page.getByRole('button', { name: /^Merende spaziali/ }).click();
	await page.getByRole('button', { name: /^Ricompense/ }).click();
	await page
		.getByRole('button', { name: /^Gratis: 100/ })
		.first()
		.click();
	await expect(page.getByText('Ricompensa riscattata! ✨')).toBeVisible();
	await page.getByRole('dialog').getByRole('button', { name: 'Chiudi' }).click();
	await expect(page.getByRole('dialog')).toBeHidden();
	await page.goBack();
	await expect(total(page)).toContainText('4 volumi selezionati');

	await service.answer({ path: '/carts', method: 'GET', status: 500, body: 'DOWN', times: 9 });
	await page.getByRole('button', { name: 'Menù' }).click();
	await expect(page).toHaveURL('/menu');
	await page.goBack();
	await expect(page.getByText(FAILED)).toBeVisible();
	await expect(added).toBeVisible();
});

test('volumes removed on another device disappear when the app returns', async ({
	page,
	service
}) => {
	await service.signIn(page);
	await page.goto('/cart');
	await expect(page.getByText('3 volumi nel carrello')).toBeVisible();
	await leaveApp(page);
	const series = [{ pathName: 'nonna-dinamite', volumes: [1, 2, 3, 4, 5, 6] }];
	await service.callAs('lettore', 'PUT', '/carts/remove', { series });
	await returnToApp(page);
	await expect(page.getByText('1 volume nel carrello')).toBeVisible();
});

test('remaining series are selected after the others were bought as a gift', async ({
	page,
	service
}) => {
	await service.signIn(page);
	await page.goto('/cart');
	const waiting = page.getByRole('checkbox', { name: 'Nonna Dinamite' });
	await waiting.uncheck();
	await page.getByRole('button', { name: 'Acquista', exact: true }).click();
	await page.getByRole('button', { name: 'Fai un regalo' }).click();
	await giveToMarta(page);
	await page.getByRole('button', { name: 'Conferma e paga' }).click();
	await expect(page.getByText('Il tuo amico riceverà una notifica')).toBeVisible();
	await page.getByRole('button', { name: 'Chiudi' }).last().click();
	await expect(waiting).toBeChecked();
});
