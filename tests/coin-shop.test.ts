import type { Page } from 'playwright/test';
import {
	deployNewVersion,
	expect,
	faults,
	fromPhone,
	giveToMarta,
	loseNetwork,
	openSerie,
	test,
	untilAnswered
} from './app.ts';

const BAKERY = 'la-panetteria-in-fondo-al-mare';
const BUY = '/payments/buy/volumes';

/** Opens the coin shop for a series and selects the volumes with these numbers. */
async function chooseVolumes(page: Page, numbers: number[]) {
	const serie = await openSerie(page, BAKERY, 'La panetteria in fondo al mare');
	await serie.getByRole('button', { name: /^Digitale/ }).click();
	await serie.getByRole('button', { name: 'Acquista', exact: true }).click();
	const choice = page.getByRole('dialog', { name: 'Acquista' });
	for (const number of numbers) {
		await choice.getByRole('checkbox', { name: `Volume ${number}` }).click();
	}
	await choice.getByRole('button', { name: /^Prosegui/ }).click();
	const recap = page.getByRole('dialog', { name: 'Conferma acquisto' });
	await expect(recap).toBeVisible();
	return { serie, choice, recap, pay: recap.getByRole('button', { name: 'Conferma e paga' }) };
}

test('volumes are bought once and unlocked, and Back doesn’t reopen the shop', async ({
	page,
	service
}) => {
	await service.signIn(page);
	const { serie, recap, pay } = await chooseVolumes(page, [5, 4]);
	await expect(recap).toContainText('Volumi: 2');
	await recap.getByRole('button', { name: /^Riepilogo/ }).click();
	await page.getByRole('button', { name: 'Indietro' }).last().click();
	await service.answer({ path: BUY, held: true });
	await pay.dblclick();
	await pay.click({ force: true });
	await service.release();

	const result = page.getByRole('dialog', { name: 'Acquisto riuscito!' });
	await result.getByRole('button', { name: 'Chiudi' }).click();
	await expect(page.getByRole('dialog')).toHaveCount(1);
	for (const number of [4, 5]) {
		const volume = serie.getByRole('button', { name: new RegExp(`^Volume ${number}.*Acquistato`) });
		await expect(volume).toBeVisible();
	}
	expect(await service.requests(BUY)).toHaveLength(1);

	for (const step of ['goForward', 'goForward', 'reload', 'goBack'] as const) {
		await page[step]();
		await expect(page.getByRole('dialog', { name: /acquist/i })).toHaveCount(0);
	}
});

test('a volume can be bought from its cover with a coupon, and Back only closes the result', async ({
	page,
	service
}) => {
	await service.signIn(page);
	const serie = await openSerie(page, 'nonna-dinamite', 'Nonna Dinamite');
	await serie.getByRole('button', { name: /Vol. 2/ }).click();
	await page.getByRole('button', { name: /^Acquista .*239/ }).click();
	await page.getByRole('button', { name: 'Applica un coupon' }).click();
	const coupons = page.getByRole('dialog', { name: 'I tuoi coupon' });
	await coupons.getByRole('radio', { name: '25%' }).click();
	await coupons.getByRole('button', { name: 'Conferma' }).click();
	await page.getByRole('button', { name: 'Conferma e paga' }).click();
	await expect(page.getByRole('dialog', { name: 'Acquisto riuscito!' })).toBeVisible();
	// The price of 239 minus 25 %, paid from 2100.
	expect(await service.callAs('lettore', 'GET', '/wallets')).toMatchObject({ total: 1920 });
	await fromPhone(page, 'back');
	await expect(page.getByRole('dialog')).toHaveCount(1);
	await expect(serie).toBeVisible();
});

test('Back returns to the previous step, and closing leaves the whole shop', async ({
	page,
	service
}) => {
	await service.signIn(page);
	const { serie, choice, recap, pay } = await chooseVolumes(page, [4, 5]);
	await recap.getByRole('button', { name: /^Riepilogo/ }).click();
	const list = page.getByRole('dialog', { name: 'Riepilogo' });
	await list.getByRole('button', { name: /La panetteria/ }).click();
	await list.getByRole('button', { name: 'Rimuovi: Volume 5' }).click();
	await list.getByRole('button', { name: 'Rimuovi: Volume 4' }).press('Enter');
	await expect(page.getByText('Deve restare almeno un volume')).toBeVisible();
	await page.goBack();
	await expect(recap).toContainText('Vol. 4');
	await service.answer({ path: `/${BAKERY}/volumes`, held: true });
	const prices = page.waitForRequest(/\/volumes$/);
	await pay.click();
	await page.goBack();
	await expect(choice.getByRole('checkbox', { name: 'Volume 5' })).toBeChecked();
	await service.release();
	await untilAnswered(page, prices);
	expect(await service.requests(BUY)).toHaveLength(0);

	await choice.getByRole('button', { name: /^Prosegui/ }).click();
	await recap.getByRole('button', { name: 'Applica un coupon' }).last().click();
	await page.getByRole('button', { name: 'Chiudi' }).last().click();
	const entry = () => page.evaluate(() => JSON.stringify(history.state));
	await expect.poll(entry).not.toContain('coinShop');
	await page.goBack();
	await expect(serie.getByRole('button', { name: /^Digitale/ })).toBeVisible();
});

test('a gift is sent to the friend, and coupons for own purchases are removed', async ({
	page,
	service
}) => {
	await service.signIn(page);
	const coupon = {
		_id: 'own',
		expirationDate: '2099-01-01',
		specifications: { typeCoupon: 'onlyPersonalUse', discount: 0.57 }
	};
	await service.answer({ path: '/coupons/mine', status: 200, body: [coupon] });
	const { recap, pay } = await chooseVolumes(page, [4]);
	await recap.getByRole('button', { name: 'Applica un coupon' }).click();
	const coupons = page.getByRole('dialog', { name: 'I tuoi coupon' });
	await coupons.getByRole('radio').click();
	const confirm = coupons.getByRole('button', { name: 'Conferma' });
	const { x, y } = (await confirm.boundingBox())!;
	await confirm.click();
	// After the popup has closed, the pay button is at the same position. A second tap must not hit it.
	await page.waitForTimeout(600);
	await page.mouse.click(x + 40, y + 20);
	await expect(recap).toContainText('280 VovUrid invece di 650');

	await recap.getByRole('button', { name: 'Fai un regalo' }).click();
	await giveToMarta(page);
	await expect(page.getByText('Questo coupon non vale per questo acquisto')).toBeVisible();
	await expect(recap).not.toContainText('invece di');

	await pay.click();
	await expect(page.getByText('Il tuo amico riceverà una notifica')).toBeVisible();
	const requests = await service.requests(BUY);
	expect(requests).toHaveLength(1);
	expect(requests[0]?.body).not.toHaveProperty('coupon');
	await page.getByRole('button', { name: 'Chiudi' }).last().click();
	await expect(page.getByRole('button', { name: /^Volume 4.*Acquistato/ })).toHaveCount(0);
});

test('an owned volume can be bought once as a gift', async ({ page, service }) => {
	await service.signIn(page);
	await page.goto(`/serie/${BAKERY}`);
	await page.getByRole('tab', { name: 'Volumi' }).click();
	await page.getByRole('button', { name: /^Volume 1/ }).click();
	await page.getByRole('button', { name: 'Vedi il volume' }).click();
	for (const end of ['Il tuo amico riceverà', 'Il tuo amico ha già questo volume']) {
		await page.getByRole('button', { name: 'Regala' }).click();
		await giveToMarta(page);
		await page.getByRole('button', { name: 'Conferma e paga' }).click();
		await expect(page.getByText(end)).toBeVisible();
		await fromPhone(page, 'back');
	}
});

test('volumes that can’t be bought are marked, and the selection is kept', async ({
	page,
	service
}) => {
	await service.signIn(page);
	const { recap, pay } = await chooseVolumes(page, [3, 4]);
	await pay.click();
	await expect(page.getByText('Hai già alcuni di questi volumi')).toBeVisible();
	await recap.getByRole('button', { name: /^Riepilogo/ }).click();
	const list = page.getByRole('dialog', { name: 'Riepilogo' });
	await list.getByRole('button', { name: /La panetteria/ }).click();
	const volumes = list.getByRole('listitem').getByRole('listitem');
	await expect(volumes.filter({ hasText: 'Ce l’hai già' })).toHaveCount(1);
	await list.getByRole('button', { name: 'Rimuovi: Volume 3' }).click();
	await page.goBack();
	await expect(recap).toContainText('Vol. 4');
	await deployNewVersion(page);
	await pay.click();
	await expect(page.getByRole('dialog', { name: 'Acquisto riuscito!' })).toBeVisible();
});

test('buying missing coins returns to the purchase, also after a lost connection', async ({
	page,
	service
}) => {
	test.slow();
	await service.signIn(page, 'nuovo@example.com');
	await page.goto('/home');
	const { recap, pay } = await chooseVolumes(page, [4]);
	await expect(pay).toBeEnabled();
	await page.context().setOffline(true);
	// The pay button is disabled while the offline page covers it. A tap on that page must not start a
	// payment.
	const hidden = page.getByText('Conferma e paga').filter({ visible: false });
	await expect(hidden).toBeDisabled();
	await page.context().setOffline(false);
	await expect(recap).toContainText('Vol. 4');
	await deployNewVersion(page);
	await service.answer({ path: BUY, status: 402, body: 'BUY_VOLUME.LOW_BALANCE' });
	await service.answer({ path: '/wallets', patch: { total: 600 }, times: 9 });
	await pay.click();
	const lack = page.getByText('Ti mancano');
	await expect(lack).toHaveText('Ti mancano 50 VovUrid');
	await service.recover();
	await service.callAs('nuovo', 'POST', '/payments/checkCode', { code: 'REGALO1000' });
	await page.getByRole('button', { name: 'Riscatta' }).click();
	await page.getByRole('textbox', { name: 'Inserisci un codice' }).fill('LETTORE24');
	await page.getByRole('button', { name: 'Applica', exact: true }).click();
	const bonus = page.getByText('100 VovUrid Extra');
	await expect(bonus).toBeVisible();
	await expect(lack).toBeHidden();
	await loseNetwork(page);
	await expect(bonus).toBeVisible();
	await page.goBack();
	await expect(recap).toContainText('Vol. 4');
	await recap.getByRole('button', { name: 'Portafoglio' }).click();
	// The packages that Back has closed may still be in their closing animation.
	await expect(page.getByRole('button', { name: /^Esploratore/ }).last()).toBeVisible();
});

for (const { what, rule, outcome } of [
	{ what: 'made', rule: { lost: true }, outcome: 'Acquisto riuscito!' },
	// `times` includes the browser's own retries after a broken connection.
	{ what: 'not made', rule: { status: 0, times: 9 }, outcome: 'Ci vuole più del previsto' }
]) {
	test(`a purchase that was ${what} but got no response shows the correct result`, async ({
		page,
		service
	}) => {
		await service.signIn(page);
		const { pay } = await chooseVolumes(page, [4]);
		await service.answer({ path: BUY, ...rule });
		await pay.click();
		await expect(page.getByRole('dialog', { name: outcome })).toBeVisible();
		await expect(pay).toHaveCount(0);
	});
}

test('the result of a purchase is determined after a lost connection is back', async ({
	page,
	service
}) => {
	await service.signIn(page);
	const { serie, pay } = await chooseVolumes(page, [4]);
	await service.answer({ path: BUY, held: true, lost: true });
	await pay.click();
	await expect.poll(() => service.requests(BUY)).not.toHaveLength(0);
	await page.context().setOffline(true);
	await service.release();
	const late = page.getByRole('dialog', { name: 'Ci vuole più del previsto' });
	await expect(late).toBeVisible();
	await page.context().setOffline(false);
	const result = page.getByRole('dialog', { name: 'Acquisto riuscito!' });
	await result.getByRole('button', { name: 'Chiudi' }).click();
	await expect(serie.getByRole('button', { name: /^Volume 4.*Acquistato/ })).toBeVisible();
});

test('a reload during a purchase still shows its result', async ({ page, service }) => {
	await service.signIn(page);
	const { pay } = await chooseVolumes(page, [4]);
	await service.answer({ path: BUY, held: true });
	const sent = page.waitForRequest(/buy\/volumes/);
	await pay.click();
	await sent;
	await page.reload();
	await service.release();
	const result = page.getByRole('dialog', { name: 'Acquisto riuscito!' });
	await expect(result).toBeVisible();
});

test('a purchase is stopped if the price has changed', async ({ page, service }) => {
	await service.signIn(page);
	const { recap, pay } = await chooseVolumes(page, [4]);
	const dearer = { 'volumes.3.price': { price: 7.1 } };
	await service.answer({ path: `/${BAKERY}/volumes`, patch: dearer, times: 9 });
	await pay.click();
	const notice = page.getByText('Il totale è cambiato');
	await expect(notice).toBeVisible();
	const [told, button] = [await notice.boundingBox(), await pay.boundingBox()];
	expect(told!.y + told!.height).toBeLessThan(button!.y);
	await expect(recap).toContainText('710');
	expect(await service.requests(BUY)).toHaveLength(0);
});

test('signing in between the tap and the payment doesn’t buy anything', async ({
	page,
	service
}) => {
	await service.signIn(page);
	const { pay } = await chooseVolumes(page, [4]);
	const signedIn = Promise.withResolvers<void>();
	await page.route(`**/${BAKERY}/volumes`, async (route) => {
		await signedIn.promise;
		await route.continue();
	});
	const prices = page.waitForRequest(/\/volumes$/);
	await pay.click();
	const tab = await page.context().newPage();
	await service.signIn(tab, 'abbonato@example.com');
	await tab.goto('/menu');
	await expect(pay).toHaveCount(0);
	signedIn.resolve();
	await untilAnswered(page, prices);
	expect(await service.requests(BUY)).toHaveLength(0);
});

test('an error with status 200 is treated as a failure', async ({ page, service }) => {
	await service.signIn(page);
	const { serie, pay } = await chooseVolumes(page, [4]);
	await service.answer({ path: BUY, ...faults['answered with an error and status 200'] });
	await pay.click();
	await expect(page.getByText('Acquisto non riuscito')).toBeVisible();
	await expect(serie.getByRole('button', { name: /^Volume 4.*Acquistato/ })).toHaveCount(0);
});

test('volumes that are no longer sold are marked and not paid for', async ({ page, service }) => {
	await service.signIn(page);
	const { pay } = await chooseVolumes(page, [4, 5]);
	const unsold = { 'volumes.3.purchasable': false };
	await service.answer({ path: `/${BAKERY}/volumes`, patch: unsold, times: 9 });
	await pay.click();
	await expect(page.getByText('Questo volume non è acquistabile')).toBeVisible();
	expect(await service.requests(BUY)).toHaveLength(0);
});
