import type { Locator, Page } from 'playwright/test';
import {
	deployNewVersion,
	expect,
	fromPhone,
	installApp,
	leaveApp,
	loseNetwork,
	openPass,
	openSerie,
	returnToApp,
	test,
	untilAnswered
} from './app.ts';

const tab = 'Libreria';

test('the app opens the home page, and Back can leave it', async ({ page }) => {
	await page.goto('about:blank');
	await page.goto('/');
	await expect(page.getByText(tab)).toBeVisible();
	await expect(page).toHaveURL('/home');
	await page.goBack();
	await expect(page).toHaveURL('about:blank');
});

for (const [state, answer] of [
	['refuses every request', { status: 503, body: 'down' }],
	['breaks every connection', { status: 0 }],
	['never responds', { unanswered: true }]
] as const) {
	test(`the app starts while the service ${state}`, async ({ page, service }) => {
		await service.signIn(page);
		await service.answer({ path: '/', times: 1000, ...answer });
		await page.goto('/');
		await expect(page.getByText(tab)).toBeVisible({ timeout: 10_000 });
		await page.getByText(tab).click();
		await expect(page).toHaveURL('/library');
	});
}

test('the offline page disappears when the device is online again', async ({
	page,
	service,
	context
}) => {
	await service.signIn(page);
	await page.clock.install();
	await page.goto('/settings');
	await expect(page.getByText(tab)).toBeVisible();
	// Waits until the app has preloaded the code that it needs offline, a few seconds after the start.
	await page.clock.fastForward(4000);
	await page.waitForTimeout(1000);
	await context.setOffline(true);
	await expect(page.getByRole('heading', { name: 'Sei offline' })).toBeVisible();
	await expect(page.getByText(tab)).toBeHidden();
	await page.getByRole('button', { name: 'Download' }).click();
	await expect(page).toHaveURL('/download');
	await page.goBack();
	await expect(page).toHaveURL('/offline');
	for (const offline of [false, true, false, true, false]) await context.setOffline(offline);
	await expect(page).toHaveURL('/settings');
	await expect(page.getByText(tab)).toBeVisible();
});

test('a draft survives a lost connection, and a reload leaves no empty history entry', async ({
	page,
	service
}) => {
	test.slow();
	await service.signIn(page);
	await page.goto('/menu');
	await page.getByText('Social').click();
	const editor = page.getByRole('dialog', { name: 'Scrivi su' });
	const title = editor.getByLabel('Titolo del post');
	await page.getByRole('button', { name: 'Nuovo post' }).click();
	await page.getByRole('button', { name: 'Bacheca di una serie' }).click();
	await page.getByPlaceholder('Cerca una serie').fill('nonna dinamite');
	await page
		.getByRole('dialog')
		.getByRole('button', { name: /Nonna Dinamite/ })
		.first()
		.click();
	await title.fill('Che bomba');
	await loseNetwork(page);
	await expect(title).toHaveValue('Che bomba');
	await expect(editor).toContainText('Nonna Dinamite');

	await page.reload();
	await expect(page.getByRole('button', { name: 'Nuovo post' })).toBeVisible();
	await expect(editor).toBeHidden();
	await page.goBack();
	await expect(page).toHaveURL('/menu');
});

test('failed content is reloaded when the device is online again', async ({
	page,
	service,
	context
}) => {
	await installApp(context);
	await service.signIn(page);
	await context.setOffline(true);
	await page.goto('/home');
	await expect(page.getByText('Controlla la connessione e riprova').first()).toBeVisible();
	await context.setOffline(false);
	const reading = page.getByRole('button', { name: /^Opzioni: / }).first();
	await expect(reading).toBeVisible();
});

test('the home page opens again after its files couldn’t be loaded', async ({ page }) => {
	await page.goto('/menu');
	await expect(page.getByText(tab)).toBeVisible();
	const files = '**/_app/immutable/**';
	await page.route(files, (route) => route.abort());
	await page.getByRole('button', { name: 'Home' }).click();
	const retry = page.getByRole('button', { name: 'Torna alla home' });
	await expect(retry).toBeVisible();
	await page.unroute(files);
	await retry.click();
	await expect(page.getByText('Popolarità')).toBeVisible();
});

test('only downloads are available during maintenance', async ({ page, service, context }) => {
	await service.signIn(page);
	await service.switch({ maintenance: true, version: 'DEPRECATED_VERSION' });
	await page.goto('/');
	await expect(page.getByRole('heading', { name: 'Siamo in manutenzione' })).toBeVisible();
	await expect(page).toHaveTitle('Siamo in manutenzione · Vorlan');
	// Going offline and online again must not end the maintenance mode.
	await context.setOffline(true);
	await context.setOffline(false);
	await page.getByRole('button', { name: 'Download' }).click();
	await expect(page).toHaveURL('/download');
	await expect(page.getByText(tab)).toBeHidden();
});

test('chapters and downloads open although the browser blocks site data', async ({
	page,
	service
}) => {
	await service.signIn(page);
	// As in Firefox.
	await page.addInitScript(() => {
		const blocked = () => new DOMException('The operation is insecure.', 'SecurityError');
		window.BroadcastChannel = class {
			constructor() {
				throw blocked();
			}
		} as unknown as typeof BroadcastChannel;
		navigator.locks.request = () => Promise.reject(blocked());
	});
	await page.goto('/serie/capitan-ritardo/1/1/1/reader');
	await expect(page.locator('canvas').first()).toBeVisible();
	await page.goto('/library/download');
	await expect(page.getByText('Non hai ancora scaricato volumi')).toBeVisible();
});

test('a damaged user record on the device is loaded again', async ({ page, service }) => {
	await service.signIn(page);
	await page.addInitScript(() => (localStorage['CapacitorStorage.user'] = '{"_id":"'));
	await page.goto('/serie/capitan-ritardo/1/1/1/reader');
	await expect(page.locator('canvas').first()).toBeVisible();
});

test('Back closes a popup and leaves the page', async ({ page }) => {
	await page.goto('/home');
	await page.getByText(tab).click();
	await expect(page).toHaveURL(/library/);
	await page.goto('/home');
	// A double tap must open the popup only once.
	await page.locator('header').getByRole('button').last().dblclick();
	await expect(page.getByRole('dialog')).toBeVisible();
	await page.goBack();
	await expect(page.getByRole('dialog')).toBeHidden();
	await expect(page).toHaveURL('/home');
});

test('history entries contain the data that history-entry.ts reads', async ({ page }) => {
	const readEntry = () => page.evaluate(() => history.state?.['sveltekit:metadata'] ?? {});
	const home = page.getByRole('button', { name: 'Home' });
	await page.goto('/search');
	await expect(home).toBeVisible();
	const { navigationIndex, historyIndex } = await readEntry();
	await home.click();
	await page.getByRole('button', { name: 'Profilo' }).click();
	await expect(page.getByRole('dialog')).toBeVisible();
	expect(
		await readEntry(),
		'SvelteKit has changed its private history state: adapt core/history/history-entry.ts and the tests'
	).toMatchObject({
		navigationIndex: navigationIndex + 1,
		historyIndex: historyIndex + 2,
		pageUrl: expect.stringContaining('/home'),
		state: expect.stringMatching(/^\[{"\w+":1}/)
	});
});

// SvelteKit only detects new versions in production builds.
test(
	'a popup whose files a new deployment has removed reloads the app',
	{ tag: '@production' },
	async ({ page, service }) => {
		await service.signIn(page);
		const serie = await openSerie(page, 'nonna-dinamite', 'Nonna Dinamite');
		const cover = serie.getByRole('button', { name: /Vol. 2/ });
		await expect(cover).toBeVisible();
		await deployNewVersion(page);
		await Promise.all([page.waitForEvent('load'), cover.click()]);
		await openSerie(page, 'nonna-dinamite', 'Nonna Dinamite');
		await cover.click();
		await expect(page.getByRole('button', { name: /^Acquista .*239/ })).toBeVisible();
	}
);

test('keys scroll a page or popup that has just opened, and a page after a click on its tab', async ({
	page
}) => {
	const press = async (key: string, area: Locator) => {
		await page.keyboard.press(key);
		const isScrolled = () =>
			area.evaluate((root) =>
				[root, ...root.querySelectorAll('*')].some(({ scrollTop }) => scrollTop > 0)
			);
		await expect.poll(isScrolled).toBe(true);
	};
	await page.goto('/catalog/ranking');
	await expect(page.getByRole('main').getByRole('listitem').first()).toBeVisible();
	await press('PageDown', page.getByRole('main'));
	await page.goto('/community');
	await expect(page.getByRole('article').first()).toBeVisible();
	await page.getByRole('tab', { name: 'Bacheca' }).click();
	await press('PageDown', page.getByRole('main'));
	const serie = await openSerie(page, 'nonna-dinamite', 'Nonna Dinamite');
	await expect(serie.getByText('Serie correlate')).toBeAttached();
	await press('Space', serie);
	// The scroll container must not take the focus from the heading of the next view.
	await serie.getByRole('button', { name: /^Cartaceo/ }).press('Enter');
	await expect(serie.getByRole('heading', { name: 'Nonna Dinamite' }).first()).toBeFocused();
});

test('a notification opens its page and is marked as read, and Back returns to it', async ({
	page,
	service
}) => {
	await service.signIn(page);
	const known = page.waitForResponse(/\/notification$/);
	await page.goto('/home');
	await known;
	await service.callAs('petra_pixel', 'POST', '/users/friend/request/lettore');
	const bell = page.getByRole('button', { name: 'Notifiche' });
	// The blue dot announces the new version of the app.
	await expect(bell.locator('.bg-blue')).toBeVisible();
	await bell.click();
	const card = page.getByRole('article').filter({ hasText: 'petra_pixel vuole essere tuo amico' });
	const unread = card.locator('[data-unread]');
	await expect(unread).toBeVisible();
	await expect(page.getByRole('button', { name: 'Segna lette' })).toBeVisible();
	await card.getByRole('button').click();
	await expect(page).toHaveURL('/profile/@petra_pixel');
	await expect(page.getByRole('dialog')).toBeHidden();
	await service.callAs('ale_tavole', 'POST', '/users/friend/request/lettore');
	await page.goBack();
	await expect(card).toBeVisible();
	await expect(page.getByText('ale_tavole vuole essere tuo amico')).toBeVisible();
	await expect(unread).toBeHidden();
	expect(await service.requests('/notification/read')).not.toHaveLength(0);
	await service.callAs('ultimo_banco', 'POST', '/users/friend/request/lettore');
	await page.getByRole('button', { name: 'Segna lette' }).click();
	await expect(page.getByText('ultimo_banco vuole essere tuo amico')).toBeVisible();

	// The popup keeps its scroll position, whether a notification opens a series or a page.
	for (const name of [/ti consiglia una serie/, /In fumetteria/]) {
		const notification = page.getByRole('button', { name });
		await notification.click();
		await expect(notification).toBeHidden();
		await page.goBack();
		await expect(notification).toBeInViewport();
	}
});

test('deep links and push notifications are opened when the app is ready', async ({ page }) => {
	await page.goto('/');
	await expect(async () => {
		await fromPhone(page, 'link', { url: 'https://app.example/support?a=1' });
		await expect(page).toHaveURL('/support?a=1&deeplink=true', { timeout: 1500 });
	}).toPass();

	// An invalid URL in an old push notification must not restart the app.
	await page.evaluate(() => Object.assign(window, { sameRun: true }));
	await fromPhone(page, 'push-tapped', { type: 'internal', url: 'gone/for/good' });
	await expect(page.getByText('Nessun risultato')).toBeVisible();
	expect(await page.evaluate(() => 'sameRun' in window)).toBe(true);

	await fromPhone(page, 'push-tapped', { type: 'internal', url: 'settings/purchases' });
	await expect(page).toHaveURL('/login?returnTo=%2Fsettings%2Fpurchases');
});

/** Simulates a tap on a link in another app, after which the app returns to the foreground. */
async function followLink(page: Page, path: string) {
	await fromPhone(page, 'link', { url: `https://app.example${path}` });
	await page.clock.fastForward(1000);
}

test('a link opens at once on a slow start and while a page is loading, but not over a required update', async ({
	page,
	service
}) => {
	await service.signIn(page);
	await service.switch({ version: 'DEPRECATED_VERSION' });
	await service.answer({ path: '/app/status', held: true });
	await service.answer({ path: '/petra_pixel', held: true });
	await page.clock.install();
	await page.goto('/');
	const request = page.waitForRequest(/\/petra_pixel/);
	await followLink(page, '/profile/@petra_pixel');
	await request;
	// Of two links in a row, only the last one opens.
	await fromPhone(page, 'link', { url: 'https://app.example/serie/cronaca-di-un-pomodoro' });
	await followLink(page, '/serie/nonna-dinamite');
	await expect(page.getByRole('dialog', { name: 'Nonna Dinamite' })).toBeVisible();

	await service.release();
	await expect(page.getByRole('button', { name: 'Aggiorna' })).toBeVisible();
	await followLink(page, '/serie/cronaca-di-un-pomodoro');
	await page.waitForTimeout(500);
	await expect(page).toHaveURL('/home');
	expect(await service.requests('/series/cronaca-di-un-pomodoro')).toHaveLength(0);
});

test('a link that needs the network waits for it, unless the user does something else', async ({
	page,
	service,
	context
}) => {
	const serie = page.getByRole('dialog', { name: 'Nonna Dinamite' });
	await installApp(context);
	await service.signIn(page);
	await context.setOffline(true);
	await page.clock.install();
	await page.goto('/');
	await expect(page).toHaveURL('/download');
	await followLink(page, '/serie/nonna-dinamite');
	await context.setOffline(false);
	await expect(serie).toBeVisible();
	await page.goBack();
	await expect(serie).toBeHidden();

	await page.goto('/search');
	await expect(page.getByText(tab)).toBeVisible();
	await context.setOffline(true);
	await expect(page.getByRole('heading', { name: 'Sei offline' })).toBeVisible();
	await page.reload();
	await followLink(page, '/serie/nonna-dinamite');
	await context.setOffline(false);
	await expect(serie).toBeVisible();
	await expect(page).toHaveURL('/search');
	await page.goBack();
	await expect(serie).toBeHidden();

	await context.setOffline(true);
	await expect(page.getByRole('heading', { name: 'Sei offline' })).toBeVisible();
	await followLink(page, '/serie/nonna-dinamite');
	await page.getByRole('button', { name: 'Gestisci' }).click();
	await expect(page).toHaveURL('/library/download');
	await followLink(page, '/download');
	await expect(page).toHaveURL('/download?deeplink=true');
	await context.setOffline(false);
	await expect(page.getByText(tab)).toBeVisible();
	await page.waitForTimeout(500);
	await expect(serie).toBeHidden();
});

for (const returns of [true, false]) {
	test(`a user whose session has ended ${returns ? 'can sign in again' : 'can continue as a guest'}`, async ({
		page,
		service
	}) => {
		await service.signIn(page);
		await service.answer({ path: '/wallets', status: 401, body: 'AUTH_ERROR.UNAUTHORIZED' });
		await page.goto('/menu');
		const form = page.getByRole('dialog', { name: 'Benvenuto su Vorlan' });
		await expect(form).toContainText('La sessione è terminata');
		if (returns) {
			await expect(form.getByLabel('Email')).toHaveValue('lettore@example.com');
			await form.locator('input[name=password]').fill('Fumetti123');
			await form.getByRole('button', { name: 'Accedi' }).click();
		} else {
			await page.goBack();
		}
		await expect(form).toBeHidden();
		await expect(page).toHaveURL('/menu');
		await expect(page.getByText('Logout')).toBeVisible({ visible: returns });
		const kept = () => page.evaluate(() => 'CapacitorStorage.logged' in localStorage);
		await expect.poll(kept).toBe(returns);
	});
}

test('the toast of a completed challenge doesn’t cover the cart’s button, and is hidden by its popup', async ({
	page,
	service
}) => {
	const path = '/social/v1/notification';
	const list = await service.callAs<{ page: object[] }>('lettore', 'GET', path);
	const passed = { ...list.page[0], kind: 'achievement_unlocked', read: false };
	const body = { ...list, page: [passed] };
	await service.answer({ path, method: 'GET', status: 200, body, times: 3 });
	await service.signIn(page);
	await page.goto('/menu');
	const card = page.getByRole('button', { name: 'Hai superato' });
	await expect(card).toBeVisible();
	await page.getByRole('button', { name: /^Carrello/ }).click();
	// Before the toast disappears by itself.
	await page.getByRole('button', { name: 'Acquista', exact: true }).click({ timeout: 3000 });
	await expect(page.getByRole('button', { name: 'Fai un regalo' })).toBeVisible();
	await expect(card).toBeHidden();
	await page.keyboard.press('Escape');
	await expect(page.getByRole('dialog')).toBeHidden();
});

test('the app shows the current day when it returns the next morning', async ({
	page,
	service
}) => {
	const now = new Date();
	const timeOf = (day: number, hour: number) =>
		new Date(Date.UTC(now.getUTCFullYear(), now.getUTCMonth() + 1, day, hour));
	const lastEvening = timeOf(0, 20);
	const morning = timeOf(1, 7);
	const sleep = async () => {
		await leaveApp(page);
		await page.clock.setSystemTime(morning);
		await returnToApp(page);
	};
	await service.signIn(page);
	await service.setClock(lastEvening.toISOString());
	await service.setSeason('running');
	await page.clock.install({ time: lastEvening });

	await page.goto('/home');
	await expect(page.locator('[data-kind] img').first()).toBeVisible();
	await sleep();
	await expect.poll(() => service.requests('/collections/home/rows?limit=3')).toHaveLength(2);

	await page.clock.setSystemTime(lastEvening);
	const pass = await openPass(page);
	await expect(pass.getByText(/^[123]h : /).first()).toBeVisible();
	await sleep();
	await expect(pass.getByText(/^1[4-7]h : /).first()).toBeVisible();

	await page.clock.setSystemTime(lastEvening);
	await page.goto('/calendar');
	const month = page.locator('main').getByRole('button', { name: /^[A-Z][a-z]{2}$/ });
	await expect(page.locator('#calendarDayContainer [id^="20"]').first()).toBeVisible();
	const before = (await month.textContent())!;
	await sleep();
	await expect(month).not.toHaveText(before);

	await page.clock.setSystemTime(lastEvening);
	await page.reload();
	await expect(month).toHaveText(before);
	await expect(page.locator('#calendarDayContainer [id^="20"]').first()).toBeVisible();
	await page.getByText('Menù').click();
	await expect(page).toHaveURL('/menu');
	await sleep();
	await page.goBack();
	await expect(month).not.toHaveText(before);

	// The list doesn't jump if the user has scrolled during the request.
	for (const scrolls of [true, false]) {
		await page.clock.setSystemTime(lastEvening);
		await page.reload();
		await expect(month).toHaveText(before);
		await expect(page.locator('#calendarDayContainer [id^="20"]').first()).toBeVisible();
		await service.answer({ path: '/calendar/details', held: true });
		const request = page.waitForRequest(/calendar\/details/);
		await sleep();
		await request;
		if (scrolls) {
			await page.locator('#calendarDayContainer').evaluate((list) => list.scrollBy(0, -300));
		} else await page.getByRole('tab', { name: 'Cartaceo' }).click();
		await service.release();
		await untilAnswered(page, request);
		if (scrolls) await expect(month).toHaveText(before);
		else await expect(month).not.toHaveText(before);
	}
});
