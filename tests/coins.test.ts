import type { Page } from 'playwright/test';
import { deployNewVersion, expect, fromPhone, openPayment, test, type Service } from './app.ts';

const PAID = 'Acquisto riuscito!';
const LATE = 'Ci vuole più del previsto';

const answer = (page: Page, title: string) => page.getByRole('dialog', { name: title });
const wallet = (page: Page, coins: string) =>
	page.getByRole('button', { name: `Portafoglio: ${coins}` });

/** Selects the package with 500 coins and returns the payment page. */
async function goToPay(page: Page, method?: string): Promise<Page> {
	await page.getByRole('button', { name: /^Esploratore/ }).click();
	return openPayment(page, { method });
}

async function openPackages(page: Page, service: Service, email?: string) {
	await service.signIn(page, email);
	await page.goto('/home');
	await page.getByRole('button', { name: /^Portafoglio: \d/ }).click();
}

test('a paid package is added to the wallet and ordered only once', async ({ page, service }) => {
	await openPackages(page, service);
	const payment = await goToPay(page);
	await expect(page.getByText('Pagamento in corso')).toBeVisible();
	await payment.getByRole('button', { name: 'Paga' }).click();
	await expect(answer(page, PAID)).toBeVisible();
	await page.getByRole('button', { name: 'Vai alla libreria' }).click();
	await expect(page).toHaveURL(/library/);
	await page.getByRole('button', { name: 'Home' }).click();
	await expect(wallet(page, '2.6K')).toBeVisible();
	expect(await service.requests('/wallets/add/balance')).toHaveLength(1);
});

for (const [outcome, button] of [
	['refused', 'carta scoperta'],
	['cancelled', 'Annulla']
] as const) {
	test(`a payment that is ${outcome} isn’t reported as successful`, async ({ page, service }) => {
		await openPackages(page, service);
		await (await goToPay(page)).getByRole('button', { name: button }).click();
		await expect(answer(page, LATE)).toBeVisible();
		await answer(page, LATE).getByRole('button', { name: 'Chiudi' }).click();
		// The user must be able to buy the package again.
		await page.getByRole('button', { name: /^Esploratore/ }).click();
		await expect(page.getByText('Come vuoi pagare?')).toBeVisible();
	});
}

test('a payment confirmed after the last check shows its coins and uses up the friend’s code', async ({
	page,
	service
}) => {
	await openPackages(page, service, 'nuovo@example.com');
	await page.getByRole('button', { name: 'Riscatta' }).click();
	await page.getByRole('textbox', { name: 'Inserisci un codice' }).fill('LETTORE24');
	await page.getByRole('button', { name: 'Applica' }).click();
	await expect(page.getByText('100 VovUrid Extra')).toBeVisible();
	await service.delayPayments(6);
	const payment = await goToPay(page);
	await payment.getByRole('button', { name: 'Paga' }).click();
	await expect(answer(page, LATE)).toBeVisible();
	// The app checks the payment when its window receives the focus.
	await page.evaluate(() => dispatchEvent(new Event('focus')));
	await answer(page, PAID).getByRole('button', { name: 'Chiudi' }).click();
	await expect(page.getByRole('button', { name: 'Riscatta' })).toBeVisible();
});

test('a reload during the payment still shows its result', async ({ page, service }) => {
	await openPackages(page, service);
	const payment = await goToPay(page);
	await payment.getByRole('button', { name: 'Paga' }).waitFor();
	await page.reload();
	await expect(page.getByText('Pagamento in corso')).toBeVisible();
	await payment.getByRole('button', { name: 'Paga' }).click();
	await expect(answer(page, PAID)).toBeVisible();

	// Opening another page must close the payment's result, so that the user can buy another package.
	await fromPhone(page, 'push-tapped', { type: 'internal', url: 'library' });
	await page.getByRole('button', { name: 'Home' }).click();
	await page.getByRole('button', { name: /^Portafoglio: \d/ }).click();
	await page.getByRole('button', { name: /^Esploratore/ }).click();
	await expect(page.getByText('Come vuoi pagare?')).toBeVisible();
});

test('a failed order opens no payment page and can be repeated, also after a new deployment', async ({
	page,
	service
}) => {
	await openPackages(page, service);
	await expect(page.getByRole('button', { name: /^Esploratore/ })).toBeVisible();
	await deployNewVersion(page);
	await service.answer({ path: '/wallets/add/balance', status: 500, body: 'DOWN' });
	const payment = await goToPay(page);
	await answer(page, 'Acquisto non riuscito').getByRole('button', { name: 'Chiudi' }).click();
	expect(payment.isClosed()).toBe(true);
	const repeated = await goToPay(page, 'PayPal');
	await expect(page.getByText('Pagamento in corso')).toBeVisible();
	await expect(repeated.getByText('PayPal')).toBeVisible();
	await repeated.getByRole('button', { name: 'Paga' }).click();
	await expect(answer(page, PAID)).toBeVisible();
});

test('codes show errors, add coins, and apply to the next package', async ({ page, service }) => {
	await openPackages(page, service, 'nuovo@example.com');
	const redeem = async (code: string) => {
		await page.getByRole('textbox', { name: 'Inserisci un codice' }).fill(code);
		await page.getByRole('button', { name: 'Applica' }).click();
	};
	await page.getByRole('button', { name: 'Riscatta' }).click();
	await redeem('REGALOVECCHIO');
	await expect(page.getByText('Questa carta regalo è scaduta')).toBeVisible();
	// The first request isn't sent at all; for the second one, the response is lost.
	await page.route('**/main/**', (route) => route.abort());
	await redeem('REGALO1000');
	await expect(page.getByText('Non siamo riusciti a usare il codice')).toBeVisible();
	await page.unroute('**/main/**');
	const tries = () => service.requests('/payments/checkCode');
	const { length } = await tries();
	await service.answer({ path: '/payments/checkCode', held: true, lost: true });
	await redeem('REGALO1000');
	await expect.poll(tries).not.toHaveLength(length);
	await page.context().setOffline(true);
	await service.release();
	// Stays offline for longer than the app waits for the result.
	await page.waitForTimeout(10_000);
	await page.context().setOffline(false);
	await answer(page, 'Codice riscattato!').getByRole('button', { name: 'Chiudi' }).click();
	await page.getByRole('button', { name: 'Riscatta' }).click();
	await redeem('REGALO1000');
	await expect(page.getByText('Hai già usato questo codice')).toBeVisible();
	await redeem('LETTORE24');
	await expect(page.getByText('100 VovUrid Extra')).toBeVisible();
	await (await goToPay(page)).getByRole('button', { name: 'Paga' }).click();
	await answer(page, PAID).getByRole('button', { name: 'Chiudi' }).click();
	// The coins of the code must have been added only once.
	await expect(page.getByRole('button', { name: 'Riscatta' })).toBeVisible();
	await page.goto('/home');
	await expect(wallet(page, '1.6K')).toBeVisible();
});

test('the list of purchases contains a package bought in the meantime', async ({
	page,
	service
}) => {
	await service.signIn(page);
	await page.goto('/profile/@lettore/transactions?tab=coin');
	const purchases = page.getByRole('button', { name: /^500 / });
	await expect(purchases).toHaveCount(1);
	await page.getByRole('button', { name: 'Home', exact: true }).click();
	await page.getByRole('button', { name: /^Portafoglio: \d/ }).click();
	await (await goToPay(page)).getByRole('button', { name: 'Paga' }).click();
	await answer(page, PAID).getByRole('button', { name: 'Chiudi' }).click();
	await expect(page.getByRole('dialog')).toHaveCount(1);
	await page.goBack();
	await expect(page.getByRole('dialog')).toBeHidden();
	await page.goBack();
	await expect(purchases).toHaveCount(2);
});
