import type { Page } from 'playwright/test';
import { expect, loseAnswer, loseNetwork, payByCard, test, untilAnswered } from './app.ts';

const PLANS = '/collections/subscription/redirect?type=discover';
const SETTINGS = '/settings/subscriptions';

/** The card of a plan, by what it costs. */
const plan = (page: Page, price: string) => page.getByRole('button', { name: price });
const pay = (payment: Page, button: string) =>
	payment.getByRole('button', { name: button }).click();

/** Chooses the collector's year, and answers the payment page that opens for it. */
async function goToPay(page: Page): Promise<Page> {
	await page.goto(PLANS);
	return choosePlan(page);
}

async function choosePlan(page: Page, inWindow?: boolean): Promise<Page> {
	await plan(page, '€ 199,90').click();
	await page.getByRole('button', { name: 'Abbonati' }).first().click();
	return payByCard(page, inWindow);
}

test('a paid plan is there once the service shows it, and ordered once', async ({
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
	await expect(page.getByText('Inizia subito a leggere!')).toBeVisible({ timeout: 15_000 });
	await expect(page.getByText('attivato correttamente tramite Stripe')).toBeVisible();
	expect(await service.requests('/subscription/buy')).toHaveLength(1);

	await page.getByRole('button', { name: 'Scopri le serie' }).click();
	await expect(page.getByText('Il tuo abbonamento è attivo')).toBeVisible();
	await page.goBack();
	await expect(page.getByText('Cambia il tuo piano')).toBeVisible();
	await expect(plan(page, '€ 199,90')).toContainText('Piano attuale');
});

test('whoever had a trial can subscribe once it is over', async ({ page, service }) => {
	const later = new Date(Date.now() + 11 * 86_400_000);
	await service.signIn(page, 'ondina@example.com');
	await service.setClock(later.toISOString());
	await page.clock.setFixedTime(later);
	await page.goto(SETTINGS);
	await page.getByText('Scopri i piani').click();
	await pay(await choosePlan(page), 'Paga');
	await expect(page.getByText('Inizia subito a leggere!')).toBeVisible({ timeout: 15_000 });
});

test('a payment page that is closed unpaid changes nothing', async ({ page, service }) => {
	await service.signIn(page);
	await pay(await goToPay(page), 'Annulla');
	await expect(page.getByText('Hai chiuso il popup')).toBeVisible();
	await page.getByRole('button', { name: 'Chiudi' }).click();
	await pay(await choosePlan(page), 'Annulla');
	await expect(page.getByText('Hai chiuso il popup')).toBeVisible();
	await page.getByRole('button', { name: 'Chiudi' }).click();
	// Where no window may open, the app makes way for that page, however late it comes.
	await page.evaluate(() => (window.open = () => null));
	await service.answer({ path: '/checkout/', delay: 2000 });
	await pay(await choosePlan(page, false), 'Annulla');
	await expect(page.getByText('Hai chiuso il popup')).toBeVisible();
	await page.goto(SETTINGS);
	await expect(page.getByText('Il tuo abbonamento è scaduto')).toBeVisible();
});

test('whoever loads the app anew while paying still learns how it ended', async ({
	page,
	service
}) => {
	await service.signIn(page);
	const payment = await goToPay(page);
	await payment.getByRole('button', { name: 'Paga' }).waitFor();
	await page.reload();
	await expect(page.getByText('Stiamo attivando')).toBeVisible();
	await pay(payment, 'Paga');
	await expect(page.getByText('Inizia subito a leggere!')).toBeVisible({ timeout: 15_000 });
	// What was seen is over, also for the next start.
	await page.goto('/settings');
	await page.getByRole('button', { name: 'Abbonamento' }).click();
	await expect(page.getByRole('button', { name: 'Gestisci abbonamento' })).toBeVisible();
});

test('what is paid only after its end was given up shows once the user is back', async ({
	page,
	service
}) => {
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

test('who leaves an open payment orders anew, and is left in peace by the old one', async ({
	page,
	service
}) => {
	await service.signIn(page);
	const left = await goToPay(page);
	await left.getByRole('button', { name: 'Paga' }).waitFor();
	await page.goBack();
	await plan(page, '€ 4,99').click();
	await page.getByRole('button', { name: 'Abbonati' }).last().click();
	const payment = await payByCard(page);
	await payment.getByRole('button', { name: 'Paga' }).waitFor();
	await page.goBack();
	await pay(left, 'Annulla');
	await pay(payment, 'Annulla');
	await page.waitForTimeout(1500);
	await expect(page.getByText('Abbonati a Vorlan')).toBeVisible();
	await page.reload();
	await expect(page.getByText('Abbonati a Vorlan')).toBeVisible();
});

test('a cheaper plan comes with the next renewal, and no other change before', async ({
	page,
	service
}) => {
	await service.signIn(page, 'abbonato@example.com');
	await page.goto(PLANS);
	await plan(page, '€ 4,99').click();
	await page.getByRole('button', { name: 'Cambia piano' }).last().click();
	await expect(page.getByText('Il nuovo piano sarà attivo dal')).toBeVisible();
	await page.getByRole('button', { name: 'Procedi' }).click();
	await expect(page.getByText('saranno effettive a partire dal')).toBeVisible();

	await page.goto(SETTINGS);
	await expect(page.getByText(/passerai dal piano Collezionista al piano Lettore/)).toBeVisible();
	await page.getByRole('button', { name: 'Gestisci abbonamento' }).click();
	await expect(page.getByRole('button', { name: 'Cambia periodo' })).toBeDisabled();
	// The change can be cancelled, also where it stands in place of a renewal.
	const changed = { '0.autoRenewal': false };
	await service.answer({ path: '/subscription/active', patch: changed, times: 99 });
	const record = page.waitForRequest(/subscription\/active/);
	await page.getByRole('button', { name: 'Disdici abbonamento' }).click();
	await untilAnswered(page, record);
	await expect(page.getByRole('dialog')).toBeHidden();
	await page.getByRole('button', { name: 'Disdici abbonamento' }).click();
	await expect(page.getByText('Abbonamento disdetto')).toBeVisible();
});

test('a refused change of period says so and can be tried again', async ({ page, service }) => {
	await service.signIn(page, 'abbonato@example.com');
	await page.goto(SETTINGS);
	await page.getByRole('button', { name: 'Gestisci abbonamento' }).click();
	await page.getByRole('button', { name: 'Cambia metodo' }).click();
	await expect(page.getByText('Per ora non puoi cambiare metodo')).toBeVisible();
	// Back leads to the choice, not out of it.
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

test('a cancelled subscription can be taken up again', async ({ page, service }) => {
	await service.signIn(page, 'abbonato@example.com');
	await page.goto(SETTINGS);
	await page.getByRole('button', { name: 'Gestisci abbonamento' }).click();
	await page.getByRole('button', { name: 'Disdici abbonamento' }).click();
	// The popup that leaves has a row of the same name.
	await expect(page.getByRole('dialog')).toBeHidden();
	// The answer gets lost, and nobody can tell at once what has become of it.
	await loseAnswer(page, '/subscription/end');
	await service.answer({ path: '/subscription/active', status: 503, times: 2 });
	await page.getByRole('button', { name: 'Disdici abbonamento' }).click();
	await expect(page.getByText('Abbonamento disdetto')).toBeVisible();

	await page.goto(SETTINGS);
	const reactivate = page.getByRole('button', { name: 'Riattiva abbonamento' });
	await reactivate.click();
	await page.getByRole('button', { name: 'Scegli un altro piano' }).click();
	// The promotion of € 14,99 is not for the plan that the user has.
	await plan(page, '€ 19,99').click();
	await reactivate.click();
	await expect(page.getByRole('dialog')).toContainText('€ 19,99');
	await expect(page.getByText('€ 14,99')).toHaveCount(0);
	await page.goBack();
	await page.goBack();
	await expect(page).toHaveURL(SETTINGS);
	await expect(page.getByRole('dialog')).toHaveCount(0);
	await reactivate.click();
	await page.getByRole('button', { name: 'Riattiva lo stesso piano' }).click();
	await expect(page.getByText('di nuovo attivo')).toBeVisible();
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

test('a guest signs in before anything is sold', async ({ page }) => {
	await page.goto('/collections/subscription');
	await page.getByRole('button', { name: 'Abbonati' }).click();
	await expect(page.getByRole('dialog')).toContainText('Accedi');
	await page.goto(PLANS);
	await plan(page, '€ 199,90').click();
	await page.getByRole('button', { name: 'Abbonati' }).first().click();
	await expect(page.getByRole('dialog')).toContainText('Accedi');
});
