import type { Page } from 'playwright/test';
import {
	expect,
	fromPhone,
	openSerie,
	pauseBetweenTaps,
	signInByForm,
	skipGuide,
	test
} from './app.ts';

const sheet = (page: Page, name: string | RegExp) => page.getByRole('dialog', { name });

test('a card opens its series before the service responds', async ({ page, service }) => {
	await page.goto('/home');
	const card = page.getByRole('button', { name: /Principessa in prova/ }).first();
	await expect(card).toBeVisible();
	await service.answer({ path: '/series/principessa-in-prova/*', held: true, times: 9 });
	// The second tap of a double tap must not hit the popup that opens under the finger.
	await card.dblclick();
	const serie = sheet(page, 'Principessa in prova');
	await expect(serie.getByText('Informazioni')).toBeVisible();
	await expect(serie.getByRole('button', { name: /Leggi/ })).toBeHidden();
	await service.release();
	await expect(serie.getByRole('button', { name: /Leggi/ })).toBeVisible();
});

test('Back leads through tabs and stacked series in order', async ({ page }) => {
	test.slow();
	const first = await openSerie(page, 'nonna-dinamite', 'Nonna Dinamite');
	await first.getByText('Informazioni').click();
	await expect(first.getByText('Trama:')).toBeVisible();
	await page.goBack();
	await expect(first.getByText('Serie correlate')).toBeVisible();
	await first.getByRole('button', { name: /^Digitale/ }).click();
	await expect(first.getByText('Volume 1', { exact: true })).toBeVisible();
	await first.getByRole('button', { name: 'Indietro' }).click();

	const related = first.getByRole('button', { name: /Capitan Ritardo/ }).first();
	await related.scrollIntoViewIfNeeded();
	const header = first.getByRole('heading', { name: 'Nonna Dinamite' }).locator('..');
	await expect(header).toHaveCSS('opacity', '1');
	await related.click();
	const second = sheet(page, 'Capitan Ritardo');
	await second.getByText('Informazioni').click();
	await expect(second.getByText('Trama:')).toBeVisible();
	await expect(first).toBeHidden();
	await page.goBack();

	// The first series can be opened again from the second one, and must then start at the top.
	await second
		.getByRole('button', { name: /Nonna Dinamite/ })
		.first()
		.click();
	await expect(first.getByText('Informazioni')).toBeInViewport();
	await page.goBack();
	await second.getByRole('button', { name: /^Digitale/ }).click();
	// Closing a series from any of its tabs must return to the series below it, and finally to the page.
	await second.getByRole('button', { name: 'Chiudi' }).click();
	await expect(second).toBeHidden();
	await expect(first.getByText('Serie correlate')).toBeInViewport();
	await first.getByText('Informazioni').click();
	await expect(first.getByText('Trama:')).toBeVisible();
	await first.getByRole('button', { name: 'Chiudi' }).click();
	await expect(page.getByRole('dialog')).toHaveCount(0);
	await expect(page).toHaveURL('/menu');
});

test('the reader continues at the last page, and Back returns to the series', async ({
	page,
	service
}) => {
	await service.signIn(page);
	const serie = await openSerie(page, 'capitan-ritardo', 'Capitan Ritardo');
	await serie.getByRole('button', { name: /Continua/ }).click();
	await expect(page).toHaveURL(/\/serie\/capitan-ritardo\/1\/2\/\d+\/reader/);
	await expect(serie).toBeHidden();
	await page.goBack();
	await expect(serie.getByRole('button', { name: /Continua/ })).toBeVisible();
});

test('a subscriber can read included volumes', async ({ page, service }) => {
	await service.signIn(page, 'abbonato@example.com');
	const serie = await openSerie(page, 'capitan-ritardo', 'Capitan Ritardo');
	await serie.getByRole('button', { name: /Vol\. 2/ }).click();
	await expect(page).toHaveURL('/serie/capitan-ritardo/2/4/1/reader');

	const latest = await openSerie(page, 'club-di-nuoto-per-fantasmi', 'Club di nuoto per fantasmi');
	await latest.getByRole('button', { name: 'Cap. 15' }).click();
	await expect(page).toHaveURL('/serie/club-di-nuoto-per-fantasmi/9999/15/1/reader');
});

test('a bought series that is no longer listed opens from the library', async ({
	page,
	service
}) => {
	const name = 'notte-fonda-a-settecani';
	const call = <T>(...request: [method: string, path: string, body?: object]) =>
		service.callAs<T>('lettore', ...request);
	const { volumes } = await call<{ volumes: { _id: string }[] }>('GET', `/series/${name}`);
	await call('POST', '/payments/buy/volumes', { volumeIds: [volumes[0]!._id], coupon: '' });
	await service.signIn(page);
	await page.goto('/library/serie');
	await page.getByPlaceholder('Cerca una serie').fill('Settecani');
	await page.locator('section li').getByText('Notte fonda a Settecani').first().click();
	await expect(
		sheet(page, 'Notte fonda a Settecani').getByRole('button', { name: /Vol\. 1/ })
	).toBeVisible();
});

test('a deep link opens the series, also with an older service', async ({ page, service }) => {
	const newer = '/main/v1/series/nonna-dinamite/popup/v3';
	await service.answer({ path: newer, status: 404, body: `Route GET:${newer} not found` });
	const serie = await openSerie(page, 'nonna-dinamite', 'Nonna Dinamite');
	await expect(serie.getByRole('button', { name: /Leggi/ })).toBeVisible();
});

test('a guest signs in and returns to the series', async ({ page }) => {
	const serie = await openSerie(page, 'nonna-dinamite', 'Nonna Dinamite');
	const locked = serie.getByRole('button', { name: /Vol\. 2/ });
	await locked.click();
	await page.getByRole('button', { name: 'Crea account' }).click();
	await expect(page).toHaveURL('/register');
	// Back reopens both popups in the same order. Escape must only close the upper one.
	await page.goBack();
	await expect(sheet(page, 'Benvenuto su Vorlan')).toBeFocused();
	await page.keyboard.press('Escape');
	await expect(sheet(page, 'Benvenuto su Vorlan')).toBeHidden();
	await expect(serie).toBeFocused();
	await locked.click();
	await expect(await signInByForm(page)).toBeHidden();
	await expect(locked).toBeVisible();
	await expect(page).toHaveURL('/menu');
});

test('a double tap counts once, and a later tap reverts the first', async ({ page, service }) => {
	await service.signIn(page);
	const serie = await openSerie(
		page,
		'il-robot-che-temeva-i-temporali',
		'Il robot che temeva i temporali'
	);
	const follow = serie.getByRole('button', { name: 'Segui' });
	const sent = async () =>
		(await service.requests('/calendar/interests'))
			.map(({ method }) => method)
			.filter((method) => method !== 'GET');
	await expect(follow.locator('[data-icon=notification_add]')).toBeVisible();
	await service.answer({ method: 'POST', path: '/calendar/interests', status: 500, held: true });
	await follow.click();
	await expect(follow.locator('[data-icon=notifications_active]')).toBeVisible();
	await pauseBetweenTaps(page);
	await follow.click();
	await expect(follow.locator('[data-icon=notification_add]')).toBeVisible();
	await service.release();
	// The second tap must not follow the series, although the first request has failed.
	await expect.poll(sent).toEqual(['POST', 'DELETE']);
	await expect(follow.locator('[data-icon=notification_add]')).toBeVisible();

	// The second tap of a double tap must not revert the first, even if the response is fast.
	await serie.getByText('Segui', { exact: true }).dblclick();
	await pauseBetweenTaps(page);
	await expect(follow.locator('[data-icon=notifications_active]')).toBeVisible();
	expect(await sent()).toEqual(['POST', 'DELETE', 'POST']);
});

test('a series can be added to the library, given a status, and removed', async ({
	page,
	service
}) => {
	await service.signIn(page);
	const serie = await openSerie(page, 'quando-il-lago-gelo', 'Quando il lago gelò');
	await serie.getByRole('button', { name: 'Libreria' }).click();
	const digital = page.getByRole('switch', { name: 'Digitale' });
	await digital.click();
	await expect(digital).toBeChecked();
	const follow = page.getByRole('switch', { name: 'Segui' });
	await follow.click();
	await expect(follow).toBeChecked();
	await page.keyboard.press('Escape');
	await service.answer({ method: 'PUT', path: '/library/quando-il-lago-gelo', held: true });
	await serie.getByRole('button', { name: 'Da leggere' }).click();
	await page.getByRole('button', { name: 'Completa' }).click();
	// Another status can be chosen while the first is being saved.
	await serie.getByRole('button', { name: 'Completa' }).click();
	await page.getByRole('button', { name: 'In pausa' }).click();
	await expect(serie.getByRole('button', { name: 'In pausa' })).toBeVisible();
	await service.release();

	await serie.getByRole('button', { name: 'Libreria' }).click();
	await digital.click();
	await page.getByRole('button', { name: 'Rimuovi' }).click();
	await expect(digital).not.toBeChecked();
	await page.keyboard.press('Escape');
	await expect(serie.getByRole('button', { name: 'In pausa' })).toBeHidden();
});

test('a vote is displayed after it was saved, and can be removed', async ({ page, service }) => {
	await service.signIn(page);
	const serie = await openSerie(page, 'quando-il-lago-gelo', 'Quando il lago gelò');
	const vote = async (value: string) => {
		const popup = page.getByRole('dialog', { name: 'Che voto le dai?' });
		// The previous popup may still be playing its closing animation.
		await expect(popup).toHaveCount(0);
		await serie.getByRole('button', { name: /^Voto/ }).click();
		await popup.getByRole('slider').fill(value);
		await popup.getByRole('button', { name: 'Vota' }).click();
	};
	await service.answer({ method: 'POST', path: '/reviews', status: 500 });
	await vote('8');
	await expect(page.getByText('Si è verificato un errore')).toBeVisible();
	await expect(serie.getByRole('button', { name: 'Voto', exact: true })).toBeVisible();
	await vote('8');
	await expect(serie.getByRole('button', { name: 'Voto: 8' })).toBeVisible();
	await vote('0');
	await pauseBetweenTaps(page);
	await page.getByRole('button', { name: 'Cancella voto' }).click();
	await expect(serie.getByRole('button', { name: 'Voto', exact: true })).toBeVisible();
	await expect(page.getByRole('dialog')).toHaveCount(1);
});

test('a series that fails to load shows an error and closes', async ({ page, service }) => {
	await openSerie(page, 'capitan-ritardo', 'Capitan Ritardo');
	await page.keyboard.press('Escape');
	await expect(page.getByRole('dialog')).toHaveCount(0);
	await service.answer({ path: '/series/nonna-dinamite/popup', status: 500 });
	await fromPhone(page, 'link', { url: 'https://x.example/serie/nonna-dinamite' });
	await expect(page.getByText('Si è verificato un errore')).toBeVisible();
	await expect(page.getByRole('dialog')).toHaveCount(0);
	await expect(page).toHaveURL('/menu');
});

test('the reading position updates the series and the home page immediately', async ({
	page,
	service
}) => {
	test.slow();
	await service.signIn(page);
	await skipGuide(page);
	await page.goto('/home');
	const card = (chapter: string) =>
		page.getByRole('button', { name: new RegExp(`Capitan Ritardo.*${chapter}`) });
	await expect(card('Cap. 2')).toBeVisible();
	const serie = await openSerie(page, 'capitan-ritardo', 'Capitan Ritardo');
	await serie.getByRole('button', { name: /Continua/ }).click();
	await service.answer({ path: '/capitan-ritardo/progress', delay: 9000, times: 9 });
	await expect(page.locator('#readerContainer canvas:visible').first()).toBeVisible();
	await expect(async () => {
		await page.keyboard.press('ArrowRight');
		expect(page.url()).toContain('/1/3/2/reader');
	}).toPass();

	await page.goBack();
	await expect(serie.getByRole('button', { name: 'Continua Cap. 3' })).toBeVisible();
	await serie.getByRole('button', { name: /Continua/ }).click();
	await expect(page).toHaveURL('/serie/capitan-ritardo/1/3/2/reader');
	await expect(serie).toBeHidden();
	await expect(page.locator('#readerContainer canvas:visible').first()).toBeVisible();
	await page.goBack();
	await serie.getByRole('button', { name: 'Chiudi' }).click();
	await expect(card('Cap. 3')).toBeVisible();
});

test('a series that failed in the background is loaded again after Back', async ({
	page,
	service
}) => {
	await service.signIn(page);
	await skipGuide(page);
	await service.answer({ path: '/capitan-ritardo/popup/v3', held: true, status: 500 });
	await page.goto('/home');
	const serie = await openSerie(page, 'capitan-ritardo', 'Capitan Ritardo');
	const details = page.waitForResponse(/popup\/v3/);
	await serie
		.getByRole('button', { name: /^Continua/ })
		.first()
		.click();
	await expect(page).toHaveURL(/reader/);
	await service.release();
	await details;
	const again = page.waitForResponse(/popup\/v3/);
	await page.goBack();
	expect((await again).ok()).toBe(true);
	await expect(serie).toBeVisible();
});
