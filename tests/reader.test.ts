import type { Page } from 'playwright/test';
import {
	expect,
	fromPhone,
	giveToMarta,
	leaveApp,
	openSerie,
	returnToApp,
	settle,
	signInByForm,
	signOut,
	skipGuide,
	test,
	untilAnswered,
	type Service
} from './app.ts';
import { SERVICE_PORT } from './ports.ts';

async function read(page: Page, place: string) {
	await skipGuide(page);
	await page.goto(`/serie/${place}/reader`);
}

const pages = (page: Page) => page.locator('#readerContainer');
const slider = (page: Page) => page.getByRole('slider');
const place = (page: Page, address: string) =>
	expect(page).toHaveURL(new RegExp(`/serie/${address}/reader$`));

async function showControls(page: Page) {
	await pages(page).click({ position: { x: 195, y: 300 } });
	await expect(slider(page)).toBeVisible();
}

async function hideControls(page: Page) {
	await pages(page).click({ position: { x: 195, y: 300 } });
	await expect(slider(page)).toBeHidden();
}

const tapSide = (page: Page, side: 'left' | 'right') =>
	pages(page).click({ position: { x: side === 'left' ? 20 : 370, y: 400 } });

test('reading continues in the next chapter, and the position is saved', async ({
	page,
	service
}) => {
	await service.signIn(page);
	await read(page, 'capitan-ritardo/1/1/5');
	await settle(page);
	for (const next of [6, 7, 8]) {
		await tapSide(page, 'right');
		await place(page, `capitan-ritardo/1/1/${next}`);
	}
	// The next chapter must open even if saving the position takes long.
	await service.answer({ path: '/capitan-ritardo/progress', delay: 5000, times: 9 });
	await tapSide(page, 'right');
	await place(page, 'capitan-ritardo/1/2/1');
	await expect(page.getByText('Vol. 1 · Cap. 2')).toBeVisible();

	await settle(page);
	await showControls(page);
	await page.getByRole('button', { name: 'Capitoli e volumi' }).click();
	await page.getByRole('button', { name: /^3/ }).click();
	await place(page, 'capitan-ritardo/1/3/1');
	// `lastRead` is the current position, `progress` the furthest one.
	const saves = await service.requests('/capitan-ritardo/progress');
	expect(saves.map(({ body }) => body)).toContainEqual(
		expect.objectContaining({
			lastRead: { volume: 1, chapter: 1, page: 8 },
			progress: { volume: 1, chapter: 2, page: 4 }
		})
	);
});

test('double-page mode displays two pages, except extra pages', async ({ page, service }) => {
	await service.signIn(page);
	await read(page, 'capitan-ritardo/1/2/1');
	await settle(page);
	await showControls(page);
	await page.getByRole('button', { name: 'Due pagine affiancate' }).click();
	await hideControls(page);
	for (const next of [2, 4, 5, 7]) {
		await tapSide(page, 'right');
		await place(page, `capitan-ritardo/1/2/${next}`);
	}
	// The layout must be saved, so that the series opens with it the next time.
	await expect
		.poll(async () => (await service.requests('/capitan-ritardo/reader')).at(-1)?.body)
		.toMatchObject({ readerSettings: { layout: 'double' } });
	await page.reload();
	await settle(page);
	await tapSide(page, 'left');
	await place(page, 'capitan-ritardo/1/2/5');
});

test('manga pages turn from right to left', async ({ page, service }) => {
	// Tests turning pages without animations, unlike the other tests.
	await page.emulateMedia({ reducedMotion: 'reduce' });
	await service.signIn(page, 'nuovo@example.com');
	await read(page, 'il-robot-che-temeva-i-temporali/1/1/1');
	await settle(page);
	await tapSide(page, 'left');
	await place(page, 'il-robot-che-temeva-i-temporali/1/1/2');
	await page.keyboard.press('ArrowLeft');
	await place(page, 'il-robot-che-temeva-i-temporali/1/1/3');
	await page.keyboard.press('ArrowRight');
	await place(page, 'il-robot-che-temeva-i-temporali/1/1/2');
});

test('a preview ends with offers to add the series and buy the volume', async ({
	page,
	service
}) => {
	await service.signIn(page, 'nuovo@example.com');
	await read(page, 'il-robot-che-temeva-i-temporali/1/1/4');
	await settle(page);
	await tapSide(page, 'left');
	await expect(page.getByText('Ti è piaciuto l’inizio?')).toBeInViewport();
	await page.getByRole('button', { name: 'Aggiungi' }).click();
	await expect(page.getByText('Vuoi leggere questo volume?')).toBeVisible();
	await expect(page.getByText('Ti è piaciuto l’inizio?')).toBeHidden();
	await expect
		.poll(async () => (await service.requests('/progress')).at(-1)?.body)
		.toMatchObject({ lastRead: { volume: 1, chapter: 1, page: 4 } });
});

test('adding a locked chapter to the wishlist doesn’t mark it as read', async ({
	page,
	service
}) => {
	await service.signIn(page, 'nuovo@example.com');
	await read(page, 'nonna-dinamite/1/2/1');
	await page.getByRole('button', { name: 'Wishlist' }).click();
	await expect(page.getByText('Aggiunto alla wishlist')).toBeVisible();
	const serie = await openSerie(page, 'nonna-dinamite', 'Nonna Dinamite');
	await expect(serie.getByText('Da leggere')).toBeVisible();
	await expect(serie.getByRole('button', { name: 'Leggi l’anteprima' })).toBeVisible();

	await page.goBack();
	await expect(serie).toBeHidden();
	// The previous page must also open from a locked chapter.
	await page.keyboard.press('ArrowLeft');
	await place(page, 'nonna-dinamite/1/1/6');
});

test('buying a gift from a locked chapter doesn’t reload the reader', async ({ page, service }) => {
	await service.signIn(page);
	await read(page, 'la-panetteria-in-fondo-al-mare/4/1/1');
	await page.getByRole('button', { name: /^Acquista/ }).click();
	await page.getByRole('button', { name: 'Fai un regalo' }).click();
	await giveToMarta(page);
	const before = await service.requests('/chapter/');
	await page.getByRole('button', { name: 'Conferma e paga' }).click();
	await expect(page.getByText('Il tuo amico riceverà una notifica')).toBeVisible();
	await page.getByRole('button', { name: 'Chiudi' }).last().click();
	await expect(page.getByRole('dialog')).toBeHidden();
	expect(await service.requests('/chapter/')).toEqual(before);
});

test('the end of a chapter offers to add a new series to the library', async ({
	page,
	service
}) => {
	await service.signIn(page, 'nuovo@example.com');
	await read(page, 'capitan-ritardo/1/1/8');
	await settle(page);
	await tapSide(page, 'right');
	await expect(page.getByText('Aggiungi la serie in libreria')).toBeInViewport();
	await page.getByRole('button', { name: 'Aggiungi' }).click();
	await expect
		.poll(async () => (await service.requests('/capitan-ritardo/progress')).at(-1)?.body)
		.toMatchObject({ lastRead: { volume: 1, chapter: 1, page: 8 } });
	await tapSide(page, 'right');
	await place(page, 'capitan-ritardo/1/2/1');
});

test('a single-page chapter counts as read, and a chapter that fails to load can be left', async ({
	page,
	service
}) => {
	await service.signIn(page);
	// The response contains fewer pages than the series' record announces.
	await service.answer({
		path: '/chapter/3',
		patch: { pages: [`http://localhost:${SERVICE_PORT}/pages/capitan-ritardo/1/3/1`] }
	});
	await service.answer({ path: '/chapter/4', unanswered: true });
	await page.goto('/menu');
	await read(page, 'capitan-ritardo/1/3/1');
	await settle(page);
	await page.waitForTimeout(1000);
	await tapSide(page, 'right');
	await page.getByRole('button', { name: 'Indietro' }).click();
	await expect(page).toHaveURL('/menu');
	await expect
		.poll(async () => (await service.requests('/capitan-ritardo/progress')).at(-1)?.body)
		.toMatchObject({ progress: { volume: 1, chapter: 3, page: 1 } });
});

test('following a series at its end is saved when the reader or the app is closed', async ({
	page,
	service
}) => {
	await service.signIn(page);
	await service.answer({
		path: '/series/la-spadaccina-miope',
		patch: { status: 'ongoing' },
		times: 9
	});
	await read(page, 'la-spadaccina-miope/12/50/16');
	await expect(page.getByRole('img', { name: 'Pagina 16 di 16' })).toBeVisible();
	await page.keyboard.press('ArrowLeft');
	await page.getByText('Avvisami quando esce il prossimo').click();
	expect(await service.requests('/series/follow')).toEqual([]);
	const asked = expect.poll(async () =>
		(await service.requests('/series/follow')).map(({ body }) => body)
	);
	await service.answer({ path: '/series/follow', held: true });
	await leaveApp(page);
	await asked.toMatchObject([{ action: 'follow' }]);
	// The switch can be changed back while the request is pending.
	await returnToApp(page);
	await page.getByText('Avvisami quando esce il prossimo').click();
	await leaveApp(page);
	await service.release();
	await asked.toMatchObject([{ action: 'follow' }, { action: 'unfollow' }]);

	await returnToApp(page);
	await page.getByText('Avvisami quando esce il prossimo').click();
	await fromPhone(page, 'push-tapped', { type: 'internal', url: 'menu' });
	await asked.toMatchObject([{}, {}, { action: 'follow' }]);
});

test('scrolling a webtoon updates the URL, and its end leads to the next chapter', async ({
	page,
	service
}) => {
	await service.signIn(page, 'nuovo@example.com');
	await read(page, 'cuore-a-bassa-batteria/1/1/1');
	await settle(page);
	await page.mouse.move(195, 400);
	await expect(async () => {
		await page.mouse.wheel(0, 900);
		expect(page.url()).toMatch(/1\/1\/[34]\/reader$/);
	}).toPass();
	await page.getByText('Hai concluso il capitolo').tap();
	const double = page.getByRole('button', { name: 'Due pagine affiancate' });
	await double.click();
	// Opens the panel at the end, which covers double pages.
	await page.keyboard.press('ArrowRight');
	await expect(page.getByText('Hai concluso il capitolo')).toBeVisible();
	await double.click();
	// The pages must be in one column again, which ends with a button, and the toolbars must disappear.
	await page.keyboard.press('Escape');
	await page.getByRole('button', { name: /al capitolo successivo$/ }).click();
	await place(page, 'cuore-a-bassa-batteria/2/2/1');
});

test('the reading session can be taken over from another device', async ({ page, service }) => {
	// This test starts the app many times.
	test.slow();
	await service.signIn(page);
	await service.readElsewhere();
	await read(page, 'capitan-ritardo/1/1/3');
	const readHere = page.getByRole('button', { name: 'Leggi qui' });
	await service.answer({
		path: '/reset/reader',
		status: 429,
		body: 'SESSION_ERROR.TOO_MANY_RESET'
	});
	await readHere.click();
	const refusal = page.getByRole('dialog', { name: 'Lettura non disponibile' });
	await refusal.getByRole('button', { name: 'Chiudi' }).click();
	await expect(refusal).toBeHidden();
	await readHere.click();
	await settle(page);
	await place(page, 'capitan-ritardo/1/1/3');

	// Taking over the reading session for a download must also unlock the open chapter.
	await service.readElsewhere();
	await page.reload();
	await page.getByRole('button', { name: 'Capitoli e volumi' }).click();
	await page.getByRole('button', { name: 'Scarica: Capitolo 2' }).click();
	await page.getByRole('dialog').last().getByRole('button', { name: 'Leggi qui' }).click();
	await expect(pages(page)).toBeVisible();

	// Another user on the same device must not count as another device.
	for (const email of ['nuovo@example.com', 'lettore@example.com']) {
		await signOut(page);
		await page.goto('/login');
		await signInByForm(page, email);
		await expect(page).toHaveURL(/home|welcome/);
		await read(page, 'capitan-ritardo/1/1/3');
		await expect(pages(page)).toBeVisible();
	}
});

test('offline reading progress is sent when the device is online again', async ({
	page,
	service,
	context
}) => {
	await service.signIn(page);
	await page.goto('/menu');
	const guide = page.getByRole('dialog', { name: 'Come si legge' });
	await expect(async () => {
		await fromPhone(page, 'link', { url: 'https://x.example/serie/capitan-ritardo/1/1/4/reader' });
		await expect(guide).toBeVisible({ timeout: 3000 });
	}).toPass();
	await guide.getByRole('button').click();
	await settle(page);
	await context.setOffline(true);
	await tapSide(page, 'right');
	await place(page, 'capitan-ritardo/1/1/5');
	await tapSide(page, 'right');
	await place(page, 'capitan-ritardo/1/1/6');
	// The next chapter can't be loaded, so the current one must remain.
	await showControls(page);
	await page.getByRole('button', { name: 'Capitolo successivo', exact: true }).click();
	await expect(page.getByText('Capitolo non scaricato')).toBeVisible();
	await place(page, 'capitan-ritardo/1/1/6');
	await page.goBack();
	await expect(page).toHaveURL('/menu');
	expect(await service.requests('/capitan-ritardo/progress')).toHaveLength(0);
	await context.setOffline(false);
	await expect
		.poll(async () => (await service.requests('/capitan-ritardo/progress')).at(-1)?.body)
		.toMatchObject({ lastRead: { volume: 1, chapter: 1, page: 6 } });

	await page.goto('/serie/capitan-ritardo/1/1/6/reader');
	await settle(page);
	await expect(guide).toBeHidden();
});

/** Saves a position in "Capitan Ritardo", like another device of the user. */
function readElsewhere(service: Service, chapter: number, page: number) {
	const place = { volume: 1, chapter, page };
	const date = { lastRead: new Date().toISOString() };
	const body = { lastRead: place, progress: place, date };
	return service.callAs('lettore', 'PUT', '/users/library/capitan-ritardo/progress', body);
}

test('an open reader continues at the position of another device when the app returns', async ({
	page,
	service
}) => {
	await service.signIn(page);
	await read(page, 'capitan-ritardo/1/1/4');
	await settle(page);
	await tapSide(page, 'right');
	await place(page, 'capitan-ritardo/1/1/5');
	// Opening another app for a moment must not change the page.
	await leaveApp(page);
	const asked = page.waitForRequest(/library\/series\/capitan-ritardo$/);
	await returnToApp(page);
	await untilAnswered(page, asked);
	await place(page, 'capitan-ritardo/1/1/5');

	await leaveApp(page);
	await readElsewhere(service, 2, 5);
	await service.answer({ method: 'GET', path: '/library/series/capitan-ritardo', held: true });
	await returnToApp(page);
	// A page turned before the response arrives must not replace the other device's position.
	await page.keyboard.press('ArrowRight');
	await place(page, 'capitan-ritardo/1/1/6');
	await service.release();
	await place(page, 'capitan-ritardo/1/2/5');
	await settle(page);
	await tapSide(page, 'right');
	await place(page, 'capitan-ritardo/1/2/6');
	await leaveApp(page);
	await expect
		.poll(async () => (await service.requests('/capitan-ritardo/progress')).at(-1)?.body)
		.toMatchObject({ lastRead: { chapter: 2, page: 6 } });
});

test('reading continues at the position of another device, which older progress doesn’t overwrite', async ({
	page,
	service
}) => {
	await service.signIn(page);
	await skipGuide(page);
	await page.goto('/home');
	const card = page.locator('#collectionContainer button', { hasText: 'Capitan Ritardo' }).first();
	await expect(card).toContainText('Cap. 2');
	await leaveApp(page);
	await readElsewhere(service, 3, 1);
	await returnToApp(page);
	await expect(card).toContainText('Cap. 3');
	// The card must open the latest position, even if the home page hasn't loaded it yet.
	await readElsewhere(service, 1, 6);
	await card.click();
	await place(page, 'capitan-ritardo/1/1/6');

	await settle(page);
	// Holds the request for the library record, which the app loads before it saves a position.
	await service.answer({ method: 'GET', path: '/library/series/capitan-ritardo', held: true });
	const asked = page.waitForRequest(/library\/series\/capitan-ritardo$/);
	await tapSide(page, 'right');
	await place(page, 'capitan-ritardo/1/1/7');
	await tapSide(page, 'right');
	await place(page, 'capitan-ritardo/1/1/8');
	await readElsewhere(service, 2, 5);
	await page.goBack();
	await asked;
	await service.release();
	await untilAnswered(page, asked);
	await expect(card).toContainText('Cap. 2');
	const record = '/users/lettore/library/series/capitan-ritardo';
	expect(await service.callAs('lettore', 'GET', record)).toMatchObject({
		lastRead: { chapter: '2', page: 5 }
	});
});

test('keys pressed in a popup don’t turn pages', async ({ page, service }) => {
	await service.signIn(page, 'abbonato@example.com');
	await read(page, 'capitan-ritardo/1/2/3');
	await settle(page);
	await fromPhone(page, 'link', { url: 'https://x.example/serie/nonna-dinamite' });
	const serie = page.getByRole('dialog', { name: 'Nonna Dinamite' });
	await expect(serie).toBeVisible();
	await page.keyboard.type('dad');
	await page.keyboard.press('ArrowRight');
	await page.keyboard.press('Escape');
	await expect(serie).toBeHidden();
	await place(page, 'capitan-ritardo/1/2/3');
	await page.keyboard.type('d');
	await place(page, 'capitan-ritardo/1/2/4');
	// Publishers are paid for the pages that subscribers read.
	await leaveApp(page);
	await expect
		.poll(async () => (await service.requests('/readWithChecks')).at(-1)?.body)
		.toMatchObject({ monthlyReadings: expect.arrayContaining([expect.any(String)]) });
});

test('the keyboard can turn pages and reach every control', async ({ page, service }) => {
	await service.signIn(page);
	await read(page, 'capitan-ritardo/1/1/3');
	await settle(page);
	await page.keyboard.press('Tab');
	await expect(slider(page)).toBeVisible();
	const next = page.getByRole('button', { name: 'Capitolo successivo', exact: true });
	await expect(async () => {
		await page.keyboard.press('Tab');
		await expect(next).toBeFocused({ timeout: 50 });
	}).toPass();
	// Moving the focus through the controls must not turn the page.
	await place(page, 'capitan-ritardo/1/1/3');
	await page.keyboard.press('Enter');
	await place(page, 'capitan-ritardo/1/2/1');
	await expect(pages(page).getByRole('img', { name: 'Pagina 1 di' })).toBeVisible();
	await page.keyboard.press('Escape');
	await expect(slider(page)).toBeHidden();
	await page.keyboard.press('Space');
	await place(page, 'capitan-ritardo/1/2/2');
	// After a click on a control, Space still turns pages.
	await page.keyboard.press('Shift+Tab');
	await page.getByRole('button', { name: 'Impostazioni di lettura' }).click();
	await page.getByRole('dialog').getByRole('button', { name: 'Chiudi' }).click();
	await expect(page.getByRole('dialog')).toBeHidden();
	await page.keyboard.press('Space');
	await place(page, 'capitan-ritardo/1/2/3');
});

test('Back returns from a series opened in the reader', async ({ page, service }) => {
	await service.signIn(page);
	await read(page, 'capitan-ritardo/1/1/3');
	await settle(page);
	await tapSide(page, 'right');
	await fromPhone(page, 'link', { url: 'https://x.example/serie/nonna-dinamite' });
	const serie = page.getByRole('dialog', { name: 'Nonna Dinamite' });
	const title = page.getByRole('heading', { level: 1 });
	await serie.getByRole('button', { name: /Leggi/ }).click();
	await place(page, 'nonna-dinamite/1/1/1');
	await expect(title).toHaveText('Nonna Dinamite');
	await expect(serie).toBeHidden();
	await page.goBack();
	await expect(serie).toBeVisible();
	await page.goBack();
	await expect(serie).toBeHidden();
	await place(page, 'capitan-ritardo/1/1/4');
	await settle(page);
	await showControls(page);
	await expect(title).toHaveText('Capitan Ritardo');
	await slider(page).fill('6');
	await place(page, 'capitan-ritardo/1/1/7');
	await page.getByRole('button', { name: 'Commenti' }).click();
	await expect(page.getByRole('dialog', { name: 'Commenti al volume' })).toBeVisible();
});

test('two quick Back presses leave a reader that has just opened', async ({ page, service }) => {
	await service.signIn(page);
	await skipGuide(page);
	await page.goto('/home');
	const serie = await openSerie(page, 'capitan-ritardo', 'Capitan Ritardo');
	// Goes back a second time before the series page is displayed again.
	await page.evaluate(() => {
		const timer = setInterval(() => {
			if (!location.pathname.endsWith('/reader')) return;
			clearInterval(timer);
			history.back();
			setTimeout(() => history.back());
		});
	});
	await serie.getByRole('button', { name: 'Continua' }).click();
	await expect(serie).toHaveCount(0);
	await expect(pages(page)).toHaveCount(0);
	await expect(page.locator('[data-kind=carouselRanking]').first()).toBeVisible();
	await expect(page).toHaveURL('/home');
});

test('a guest signs in and continues at the opened page', async ({ page }) => {
	await read(page, 'la-panetteria-in-fondo-al-mare/1/1/2');
	await signInByForm(page);
	await place(page, 'la-panetteria-in-fondo-al-mare/1/1/2');
	await settle(page);
});

test('a series continues at the last page before the service has saved it', async ({
	page,
	service
}) => {
	await service.signIn(page);
	await skipGuide(page);
	await service.answer({ path: '/capitan-ritardo/progress', delay: 9000, times: 9 });
	const serie = await openSerie(page, 'capitan-ritardo', 'Capitan Ritardo');
	await serie.getByRole('button', { name: 'Continua' }).click();
	await place(page, 'capitan-ritardo/1/2/4');
	await settle(page);
	expect(await service.requests('/chapter/')).toHaveLength(1);
	await tapSide(page, 'right');
	await place(page, 'capitan-ritardo/1/2/5');
	await page.goBack();
	await serie.getByRole('button', { name: 'Continua' }).click();
	await place(page, 'capitan-ritardo/1/2/5');

	// A glance at another chapter must not change the position.
	await settle(page);
	await showControls(page);
	await page.getByRole('button', { name: 'Capitolo successivo', exact: true }).click();
	await place(page, 'capitan-ritardo/1/3/1');
	await settle(page);
	await tapSide(page, 'right');
	await place(page, 'capitan-ritardo/1/3/2');
	await page.goBack();
	await serie.getByRole('button', { name: 'Continua' }).click();
	await place(page, 'capitan-ritardo/1/2/5');
});

test('the reading position is saved before the library record is loaded', async ({
	page,
	service
}) => {
	await service.signIn(page);
	const record = '/users/lettore/library/series/capitan-ritardo';
	await service.answer({ path: record, times: 2, status: 500 });
	await read(page, 'capitan-ritardo/1/1/7');
	await settle(page);
	await tapSide(page, 'right');
	await place(page, 'capitan-ritardo/1/1/8');
	await tapSide(page, 'right');
	await expect
		.poll(async () => (await service.requests('/capitan-ritardo/progress')).at(-1)?.body)
		.toMatchObject({
			lastRead: { volume: 1, chapter: 1, page: 8 },
			progress: { volume: 1, chapter: 2, page: 4 }
		});
});

test('simultaneously published chapters are only offered with a subscription', async ({
	page,
	service
}) => {
	await service.signIn(page);
	await read(page, 'club-di-nuoto-per-fantasmi/9999/15/1');
	await expect(page.getByText('Vuoi leggere questo capitolo?')).toBeVisible();
	const offers = pages(page)
		.locator('..')
		.getByRole('button', { name: /Acquista|Wishlist|Carrello/ });
	await expect(offers).toHaveCount(0);
	await page.getByRole('button', { name: 'Abbonati' }).click();
	await expect(page).toHaveURL('/collections/subscription');
});

test('subscribers aren’t asked to subscribe to the next volume', async ({ page, service }) => {
	await service.signIn(page, 'abbonato@example.com');
	await read(page, 'il-robot-che-temeva-i-temporali/9/35/1');
	await expect(page.getByRole('button', { name: /^Preordina/ })).toBeVisible();
	await expect(page.getByRole('button', { name: 'Abbonati' })).toHaveCount(0);
});

test('swipes lead to the next page and chapter, and pinching zooms, also after panning', async ({
	page,
	service,
	context
}) => {
	await service.signIn(page);
	await read(page, 'capitan-ritardo/1/1/7');
	await settle(page);
	const phone = await context.newCDPSession(page);
	const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...xs: number[]) =>
		phone.send('Input.dispatchTouchEvent', {
			type,
			touchPoints: xs.map((x, id) => ({ x, y: 400, id }))
		});
	/** Simulates a gesture with several fingers. */
	async function drag(from: number[], to: number[]) {
		await touch('touchStart', ...from);
		for (let step = 1; step <= 10; step++) {
			await touch('touchMove', ...from.map((x, finger) => x + ((to[finger]! - x) * step) / 10));
		}
	}
	const width = async (number: number) =>
		(await pages(page)
			.getByRole('img', { name: `Pagina ${number} di` })
			.boundingBox())!.width;

	await drag([150, 250], [146, 254]);
	await touch('touchEnd');
	await expect.poll(() => width(7)).toBe(390);
	await drag([330], [30]);
	await touch('touchEnd');
	await place(page, 'capitan-ritardo/1/1/8');
	await drag([330], [30]);
	await touch('touchEnd');
	await expect(page.getByText('al capitolo successivo')).toBeInViewport({ ratio: 1 });
	await drag([330], [30]);
	await touch('touchEnd');
	await place(page, 'capitan-ritardo/1/2/1');
	await settle(page);

	await drag([180], [150]);
	await drag([150, 250], [50, 350]);
	await touch('touchEnd');
	await expect.poll(() => width(1)).toBeGreaterThan(900);
});
