import type { Page } from 'playwright/test';
import { expect, test } from './app.ts';

const card = (page: Page, title: string) =>
	page.locator('article', { hasText: title }).getByRole('button').first();

/** Excludes a popup that is being closed. */
const popup = (page: Page, name: string) =>
	page.locator('[role=dialog]:not([inert])', { hasText: name });

test('a refund request needs a reason and is displayed in all lists', async ({ page, service }) => {
	await service.signIn(page);
	await page.goto('/profile');
	await expect(page).toHaveURL('/profile/@lettore');
	await page.getByRole('link', { name: 'Transazioni' }).click();
	// Waits for the list of transactions, because the profile also contains the series' title.
	await expect(page).toHaveURL('/profile/@lettore/transactions');
	await expect(page.getByText('Per marta_vignette')).toBeVisible();
	await expect(page.getByText('Non inviato a ondina!')).toBeVisible();
	await card(page, 'La panetteria in fondo al mare').click();
	await expect(popup(page, 'Dettagli').getByText('Pagato')).toBeVisible();
	await page.getByRole('button', { name: 'Chiedi il rimborso' }).click();

	const request = popup(page, 'Richiedi un rimborso');
	await request.getByRole('button', { name: 'Invia richiesta' }).click();
	await expect(request.getByText('Aggiungi un commento')).toBeVisible();
	await request.getByRole('button', { name: 'Scegli un motivo' }).click();
	await page.getByRole('button', { name: 'Ho acquistato per errore' }).click();
	await request.getByRole('textbox').fill('Ce l’ho già di carta');
	await request.getByRole('button', { name: 'Invia richiesta' }).dblclick();
	await page.getByRole('button', { name: 'Vedi il riepilogo' }).click();
	await expect(page.getByText('Richiesta in attesa')).toBeVisible();
	expect(await service.requests('/refund/volumes')).toMatchObject([
		{ body: { reason: 'error', comment: 'Ce l’ho già di carta' } }
	]);

	await page.goBack();
	await expect(page.getByRole('dialog')).toBeHidden();
	await expect(card(page, 'Rimborso in corso')).toBeVisible();
});

test('a rejected refund request shows the reason and keeps the input', async ({
	page,
	service
}) => {
	await service.signIn(page);
	await page.goto('/profile/@lettore/transactions?tab=coin');
	const openRequest = async () => {
		await page.getByRole('button', { name: '1.050 VovUrid' }).click();
		await page.getByRole('button', { name: 'Chiedi il rimborso' }).click();
	};
	await openRequest();
	await page.getByRole('button', { name: 'Scegli un motivo' }).click();
	await page.getByRole('button', { name: 'Altro' }).click();
	await page.getByRole('textbox').fill('Ci ho ripensato');
	await page.reload();
	await openRequest();
	await page.getByRole('button', { name: 'Invia richiesta' }).click();
	await expect(page.getByText('troppo vecchio')).toBeVisible();
	await page.getByRole('button', { name: 'Torna alla richiesta' }).click();
	await expect(page.getByRole('textbox')).toHaveValue('Ci ho ripensato');

	// Simulates that the service has processed the request, although this response and the next one are
	// errors.
	await service.answer({ path: '/refund/coins', status: 502 });
	await service.answer({ method: 'GET', path: '/payments/transaction/', status: 502 });
	const taken = { status: 'to_be_refunded' };
	await service.answer({ method: 'GET', path: '/payments/transaction/', patch: taken });
	await page.getByRole('button', { name: 'Invia richiesta' }).click();
	await expect(page.getByText('Richiesta inviata')).toBeVisible();
});

test('a code can be redeemed for a coupon, and Back leads through the views', async ({
	page,
	service
}) => {
	await service.signIn(page);
	await page.goto('/menu');
	await page.getByRole('button', { name: 'Acquisti e coupon' }).click();
	await expect(page).toHaveURL('/settings/purchases');
	await page.getByRole('button', { name: 'Coupon' }).click();
	const field = page.getByRole('textbox');
	await field.fill('GIAUSATO');
	await field.press('Enter');
	await expect(page.getByText('Hai già usato questo codice')).toBeVisible();
	await field.fill('BENVENUTO20');
	await field.press('Enter');
	await expect(popup(page, 'Codice riscattato!').getByText('20 %')).toBeVisible();
	await page.goBack();
	await expect(page.getByRole('dialog')).toBeHidden();
	await expect(page.getByText('Sconto del 20%')).toBeVisible();

	// If the user leaves during the request, the result is displayed on the next page.
	await service.answer({ path: '/payments/checkCode', held: true });
	await field.fill('REGALO1000');
	await field.press('Enter');
	await page.getByRole('button', { name: 'Menù' }).click();
	await expect(page).toHaveURL('/menu');
	await service.release();
	await expect(page.getByText('+1.000 VovUrid')).toBeVisible();
	await page.goBack();
	await expect(page.getByText('Sconto del 20%')).toBeVisible();
	await page.goBack();
	await expect(page.getByText('I tuoi coupon e i codici da riscattare')).toBeVisible();
	await page.getByRole('button', { name: /^Volumi/ }).click();
	await expect(card(page, 'La panetteria in fondo al mare')).toBeVisible();
});

test('the user’s code can be copied, and influencers see their earnings per year', async ({
	page,
	service
}) => {
	await page.context().grantPermissions(['clipboard-read', 'clipboard-write']);
	await service.signIn(page, 'zia_graphicnovel@example.com');
	await page.goto('/settings/referral');
	await page.getByRole('button', { name: 'ZIALEGGE' }).click();
	await expect(page.getByText('Copiato negli appunti')).toBeVisible();
	expect(await page.evaluate(() => navigator.clipboard.readText())).toBe('ZIALEGGE');
	await page
		.getByRole('button', { name: /^20\d\d/ })
		.first()
		.click();
	await expect(page.getByRole('heading', { name: 'dicembre' })).toBeVisible();
	await page.goBack();
	await expect(page.getByRole('button', { name: 'ZIALEGGE' })).toBeVisible();
});

test('guests can open other profiles, and sign in for their own', async ({ page, service }) => {
	await page.goto('/profile/@marta_vignette');
	await expect(page.getByRole('heading', { name: 'Il profilo di marta_vignette' })).toBeVisible();
	await expect(page.getByRole('link', { name: 'Transazioni' })).toBeHidden();
	await expect.poll(() => service.requests('/reviews/all')).toHaveLength(1);
	await page.goto('/profile/@la_nuvoletta');
	await expect(page.getByRole('heading', { name: 'Il profilo di la_nuvoletta' })).toBeVisible();
	expect(await service.requests('/reviews/all')).toHaveLength(1);
	await page.goto('/profile/@marta_vignette/transactions');
	await expect(page).toHaveURL(/\/login\?returnTo=/);
});
