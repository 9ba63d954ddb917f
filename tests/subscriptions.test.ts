import type { Page } from 'playwright/test';
import { expect, loseAnswer, loseNetwork, openPayment, test, untilAnswered } from './app.ts';

const PLANS = '/collections/subscription/redirect?type=discover';
const SETTINGS = '/settings/subscriptions';

/** Returns the card of the plan with this price. */
const plan = (page: Page, price: string) => page.getByRole('button', { name: price });
const pay = (payment: Page, button: string) =>
	payment.getByRole('button', { name: button }).click();

/** Selects the yearly collector's plan and returns its payment page. */
async function goToPay(page: Page): Promise<Page> {
	await page.goto(PLANS);
	return choosePlan(page);
}

async function choosePlan(page: Page, inWindow?: boolean): Promise<Page> {
	await plan(page, '€ 199,90').click();
	await page.getByRole('button', { name: 'Abbonati' }).first().click();
	return openPayment(page, { inWindow });
}

test('a paid plan is active after the service’s confirmation, and ordered once', async ({
	page,
	service
}) => {
	await service.signIn(page);
	await service.delayPayments(2);
	const payment = await goToPay(page);
	await payment.getByRole('button', { name: 'Paga' }).waitFor();
	await loseNetwork(page);
	await pay(payment, 'Paga');
	await expect(page.getByText('Stiamo attivando')).toBeVisible();
	await expect(page.getByRole('button', { name: 'Menù' })).toBeHidden();
	await expect(page.getByText('Inizia subito a leggere!')).toBeVisible();
	await expect(page.getByText('attivato correttamente tramite Stripe')).toBeVisible();
	expect(await service.requests('/subscription/buy')).toHaveLength(1);

	await page.getByRole('button', { name: 'Scopri le serie' }).click();
	await expect(page.getByText('Il tuo abbonamento è attivo')).toBeVisible();
	await page.goBack();
	await expect(page.getByText('Cambia il tuo piano')).toBeVisible();
	await expect(plan(page, '€ 199,90')).toContainText('Piano attuale');
	await expect(page.getByText(/In promo per \d/).first()).toBeVisible();
});

test('users can subscribe after their trial has ended', async ({ page, service }) => {
	const later = new Date(Date.now() + 11 * 86_400_000);
	await service.signIn(page, 'ondina@example.com');
	await service.setClock(later.toISOString());
	await page.clock.setFixedTime(later);
	await page.goto(SETTINGS);
	await page.getByText('Scopri i piani').click();
	await pay(await choosePlan(page), 'Paga');
	await expect(page.getByText('Inizia subito a leggere!')).toBeVisible();
});

test('closing the payment page without paying changes nothing', async ({ page, service }) => {
	await service.signIn(page);
	await pay(await goToPay(page), 'Annulla');
	await expect(page.getByText('Hai chiuso il popup')).toBeVisible();
	await page.getByRole('button', { name: 'Chiudi' }).click();
	await pay(await choosePlan(page), 'Annulla');
	await expect(page.getByText('Hai chiuso il popup')).toBeVisible();
	await page.getByRole('button', { name: 'Chiudi' }).click();
	// If the browser blocks the new window, the payment page must open in the app's own one, even after a
	// slow response.
	await page.evaluate(() => (window.open = () => null));
	await service.answer({ path: '/checkout/', delay: 2000 });
	await pay(await choosePlan(page, false), 'Annulla');
	await expect(page.getByText('Hai chiuso il popup')).toBeVisible();
	await page.goto(SETTINGS);
	await expect(page.getByText('Il tuo abbonamento è scaduto')).toBeVisible();
});

test('a reload during the payment still shows its result', async ({ page, service }) => {
	await service.signIn(page);
	const payment = await goToPay(page);
	await payment.getByRole('button', { name: 'Paga' }).waitFor();
	await page.reload();
	await expect(page.getByText('Stiamo attivando')).toBeVisible();
	await pay(payment, 'Paga');
	await expect(page.getByText('Inizia subito a leggere!')).toBeVisible();
	// After a restart, the result must not be displayed again.
	await page.goto('/settings');
	await page.getByRole('button', { name: 'Abbonamento' }).click();
	await expect(page.getByRole('button', { name: 'Gestisci abbonamento' })).toBeVisible();
	// The service doesn't return the start date of new subscriptions.
	await expect(page.getByText('Iniziato il')).toBeHidden();
});

test('a late payment is detected when the user returns', async ({ page, service }) => {
	await service.signIn(page);
	const payment = await goToPay(page);
	await payment.getByRole('button', { name: 'Paga' }).waitFor();
	await page.reload();
	await page.getByRole('button', { name: 'Chiudi' }).click();
	await expect(page.getByText('Abbonati a Vorlan')).toBeVisible();
	await pay(payment, 'Paga');
	await page.evaluate(() => dispatchEvent(new Event('focus')));
	await expect(plan(page, '€ 199,90')).toContainText('Piano attuale');
});

test('an abandoned payment doesn’t affect the next order', async ({ page, service }) => {
	await service.signIn(page);
	const left = await goToPay(page);
	await left.getByRole('button', { name: 'Paga' }).waitFor();
	await page.goBack();
	await plan(page, '€ 39,90').click();
	await page.getByRole('button', { name: 'Abbonati' }).last().click();
	const payment = await openPayment(page);
	// The plan's promotion must also apply to the payment.
	await expect(payment.getByText('39,90')).toBeVisible();
	await page.goBack();
	await pay(left, 'Annulla');
	await pay(payment, 'Annulla');
	await page.waitForTimeout(1500);
	await expect(page.getByText('Abbonati a Vorlan')).toBeVisible();
	await page.reload();
	await expect(page.getByText('Abbonati a Vorlan')).toBeVisible();
});

test('a cheaper plan takes effect at the next renewal and blocks other changes until then', async ({
	page,
	service
}) => {
	await service.signIn(page, 'abbonato@example.com');
	await page.goto(PLANS);
	await plan(page, '€ 39,90').click();
	await page.getByRole('button', { name: 'Cambia piano' }).last().click();
	await expect(page.getByText('Il nuovo piano sarà attivo dal')).toBeVisible();
	await page.getByRole('button', { name: 'Procedi' }).click();
	await expect(page.getByText('saranno effettive a partire dal')).toBeVisible();
	expect(await service.requests('/manage/plan')).toMatchObject([
		{ body: { promoId: expect.any(String) } }
	]);

	await page.goto(SETTINGS);
	await expect(page.getByText(/passerai dal piano Collezionista al piano Lettore/)).toBeVisible();
	await page.getByRole('button', { name: 'Gestisci abbonamento' }).click();
	await expect(page.getByRole('button', { name: 'Cambia periodo' })).toBeDisabled();
	// A pending change of plan can be cancelled, even if it replaces the renewal.
	const changed = { '0.autoRenewal': false };
	await service.answer({ path: '/subscription/active', patch: changed, times: 99 });
	const record = page.waitForRequest(/subscription\/active/);
	await page.getByRole('button', { name: 'Disdici abbonamento' }).click();
	await untilAnswered(page, record);
	await expect(page.getByRole('dialog')).toBeHidden();
	await page.getByRole('button', { name: 'Disdici abbonamento' }).click();
	await expect(page.getByText('Abbonamento disdetto')).toBeVisible();
});

test('a rejected change of period shows an error and can be repeated', async ({
	page,
	service
}) => {
	await service.signIn(page, 'abbonato@example.com');
	await page.goto(SETTINGS);
	await page.getByRole('button', { name: 'Gestisci abbonamento' }).click();
	await page.getByRole('button', { name: 'Cambia metodo' }).click();
	await expect(page.getByText('Per ora non puoi cambiare metodo')).toBeVisible();
	// Back must return to the menu of the popup instead of closing it.
	await page.goBack();
	await page.getByRole('button', { name: 'Cambia periodo' }).click();
	await service.answer({ path: '/manage/plan', times: 1, status: 409, body: 'REFUSED' });
	await page.getByRole('button', { name: 'Conferma' }).click();
	await expect(page.getByRole('alert')).toContainText('Non siamo riusciti a cambiare');
	await page.getByRole('button', { name: 'Conferma' }).click();
	await expect(page.getByText('saranno effettive a partire dal')).toBeVisible();
	await page.goBack();
	await expect(page.getByText(/il rinnovo sarà annuale/)).toBeVisible();
});

test('a cancelled subscription can be reactivated', async ({ page, service }) => {
	await service.signIn(page, 'abbonato@example.com');
	await page.goto(SETTINGS);
	await page.getByRole('button', { name: 'Gestisci abbonamento' }).click();
	await page.getByRole('button', { name: 'Disdici abbonamento' }).click();
	// Waits for the closing popup, which contains a button with the same name.
	await expect(page.getByRole('dialog')).toBeHidden();
	// The response is lost, and the subscription can't be loaded immediately afterwards.
	await loseAnswer(page, '/subscription/end');
	await service.answer({ path: '/subscription/active', status: 503, times: 2 });
	await page.getByRole('button', { name: 'Disdici abbonamento' }).click();
	await expect(page.getByText('Abbonamento disdetto')).toBeVisible();

	await page.goto(SETTINGS);
	const reactivate = page.getByRole('button', { name: 'Riattiva abbonamento' });
	await reactivate.click();
	await page.getByRole('button', { name: 'Scegli un altro piano' }).click();
	// Users who reactivate their own plan pay the regular price, not the promotion of € 14,99.
	await plan(page, '€ 19,99').click();
	await reactivate.click();
	await expect(page.getByRole('dialog', { name: 'Riepilogo' })).toContainText('€ 19,99');
	await expect(page.getByText('€ 14,99')).toHaveCount(0);
	await page.goBack();
	await page.goBack();
	await expect(page).toHaveURL(SETTINGS);
	await expect(page.getByRole('dialog')).toHaveCount(0);
	await reactivate.click();
	await page.getByRole('button', { name: 'Riattiva lo stesso piano' }).click();
	await expect(page.getByText('di nuovo attivo')).toBeVisible();
});

test('a cancellation that was interrupted by closing the app is reported at the next start', async ({
	page,
	context,
	service
}) => {
	await service.signIn(page, 'abbonato@example.com');
	await page.goto('/collections/subscription/redirect?type=cancel');
	await service.answer({ path: '/subscription/end', unanswered: true });
	const sent = page.waitForRequest(/subscription\/end/);
	await page.getByRole('button', { name: 'Disdici abbonamento' }).click();
	await sent;
	await page.close();
	const next = await context.newPage();
	await next.goto('/home');
	await expect(next.getByText('Non siamo riusciti a disdire')).toBeVisible();
});

test('a reactivation is refused once another device has chosen another plan', async ({
	page,
	service
}) => {
	const call = <T>(method: string, path: string, body?: object) =>
		service.callAs<T>('abbonato', method, `/subscription/${path}`, body);
	const [own] = await call<{ _id: string }[]>('GET', 'active');
	const activeSubId = own!._id;
	await call('POST', 'end', { activeSubId });
	await service.signIn(page, 'abbonato@example.com');
	await page.goto(SETTINGS);
	await page.getByRole('button', { name: 'Riattiva abbonamento' }).click();
	const products = await call<{ plans: { _id: string }[] }[]>('GET', 'available');
	const planId = products.at(-1)!.plans[0]!._id;
	await call('POST', 'manage/plan', { activeSubId, planId });
	await page.getByRole('button', { name: 'Riattiva lo stesso piano' }).click();
	await expect(page.getByText('Si è verificato un errore')).toBeVisible();
});

test('a rejected reactivation is reported even if its popup was closed', async ({
	page,
	service
}) => {
	const [own] = await service.callAs<{ _id: string }[]>('abbonato', 'GET', '/subscription/active');
	await service.callAs('abbonato', 'POST', '/subscription/end', { activeSubId: own!._id });
	await service.signIn(page, 'abbonato@example.com');
	await page.goto(SETTINGS);
	await page.getByRole('button', { name: 'Riattiva abbonamento' }).click();
	await service.answer({ path: '/subscription/buy', held: true, status: 409, body: 'REFUSED' });
	await page.getByRole('button', { name: 'Riattiva lo stesso piano' }).click();
	await page.goBack();
	await expect(page.getByRole('dialog')).toHaveCount(0);
	await service.release();
	await expect(page.getByText('Si è verificato un errore')).toBeVisible();
});

test('guests have to sign in before ordering a plan', async ({ page }) => {
	await page.goto('/collections/subscription');
	await page.getByRole('button', { name: 'Abbonati' }).click();
	await expect(page.getByRole('dialog')).toContainText('Accedi');
	await page.goto(PLANS);
	await plan(page, '€ 199,90').click();
	await page.getByRole('button', { name: 'Abbonati' }).first().click();
	await expect(page.getByRole('dialog')).toContainText('Accedi');
});
