import type { Page } from 'playwright/test';
import { expect, fromPhone, installApp, signInByForm, signOut, test, type Service } from './app.ts';

const form = (page: Page) => page.getByRole('dialog', { name: 'Benvenuto su Vorlan' });

/** Opens the sign-in popup, as controls do that require an account. */
async function openLoginPopup(page: Page) {
	await page.evaluate(() => {
		const key = 'sveltekit:metadata';
		const entry = history.state[key];
		const state = '[{"showPopupLogin":1},true]';
		const next = { ...entry, historyIndex: entry.historyIndex + 1, pageUrl: location.href, state };
		history.pushState({ [key]: next }, '');
		dispatchEvent(new PopStateEvent('popstate', { state: history.state }));
	});
	await expect(form(page)).toBeVisible();
}

test('a session survives a restart, and the next user sees none of its data', async ({ page }) => {
	await page.goto('/menu');
	await page.getByRole('button', { name: 'Accedi' }).click();
	await signInByForm(page, 'lettore@example.com');
	await expect(page).toHaveURL('/home');
	// The sign-in page must have been removed from the history.
	await page.goBack();
	await expect(page).toHaveURL('/menu');
	await page.reload();
	await expect(page.getByText('Logout')).toBeVisible();
	// Any web page can contain a link to /logout, so it must not sign the user out.
	await page.goto('/logout');
	await expect(page).toHaveURL('/home');

	await signOut(page);
	const kept = () => page.evaluate(() => JSON.stringify(localStorage));
	await expect.poll(kept).not.toMatch(/lettore|"CapacitorStorage.logged"/);
	await page.goto('/login');
	await signInByForm(page, 'marta_vignette@example.com');
	await expect(page).toHaveURL('/home');
	await expect(page.getByRole('button', { name: /^Portafoglio: \d/ })).toBeVisible();
	await expect(page.locator('body')).not.toContainText('lettore');
});

test('signing in from the profile menu returns to the page, and Back doesn’t reopen the menu', async ({
	page
}) => {
	await page.goto('/serie/capitan-ritardo');
	await page.locator('header').getByRole('button', { name: 'Profilo' }).click();
	await page.getByRole('dialog').getByRole('button', { name: 'Accedi' }).click();
	await signInByForm(page, 'lettore@example.com');
	await expect(page).toHaveURL('/serie/capitan-ritardo');
	await page.goBack();
	await expect(page).toHaveURL('about:blank');
});

test('signing out doesn’t wait for the service and works if the app is closed immediately', async ({
	page,
	context,
	service
}) => {
	await service.signIn(page);
	await service.answer({ path: '/sessions/logout', delay: 20_000 });
	await page.goto('/menu');
	await page.getByText('Logout').click();
	const left = new Promise<unknown>((leave) => page.route('**/home', leave));
	await page.getByRole('button', { name: 'Esci' }).click({ noWaitAfter: true });
	await left;
	await page.close();

	const next = await context.newPage();
	await next.goto('/menu');
	await expect(next.getByRole('button', { name: 'Accedi' })).toBeVisible();
	await expect.poll(() => service.requests('/sessions/logout')).toHaveLength(1);
});

test('sign-in and sign-out work without browser storage', async ({ page, service }) => {
	await page.addInitScript(() => {
		const get = () => {
			throw new DOMException('The operation is insecure.', 'SecurityError');
		};
		for (const name of ['sessionStorage', 'localStorage', 'indexedDB'])
			Object.defineProperty(window, name, { get });
	});
	await page.goto('/login');
	await signInByForm(page);
	await expect(page).toHaveURL('/home');
	await page.getByText('Menù').click();
	await page.getByText('Logout').click();
	await page.getByRole('button', { name: 'Esci' }).click();
	await expect.poll(() => service.requests('/sessions/logout')).toHaveLength(1);
	// Without storage, the introduction is displayed again.
	await expect(page).toHaveURL('/onboarding');
	await page.goto('/menu');
	await expect(page.getByRole('button', { name: 'Accedi' })).toBeVisible();
});

test('sign-in works if IndexedDB doesn’t respond', async ({ page }) => {
	await page.addInitScript(() => {
		indexedDB.open = () => ({}) as IDBOpenDBRequest;
	});
	await page.goto('/login');
	await signInByForm(page);
	await expect(page).toHaveURL('/home');
});

test('a failed sign-in shows the reason and keeps the input', async ({ page, service }) => {
	const email = 'lettore@example.com';
	// The value "below" (previous page) is only accepted from the app itself.
	await page.goto('/login?returnTo=below');
	await signInByForm(page, email, 'sbagliata');
	await expect(form(page).getByRole('alert')).toContainText('Email o password errate');
	await expect(form(page).locator('input[name=password]')).toHaveValue('sbagliata');

	await service.answer({ path: '/authentications/login', status: 0, times: 10 });
	await signInByForm(page, email);
	await expect(form(page).getByRole('alert')).toContainText('Controlla la connessione');
	await expect(form(page).getByLabel('Email')).toHaveValue(email);
	await service.recover();
	await form(page).getByRole('button', { name: 'Accedi' }).click();
	await expect(page).toHaveURL('/home');
});

test('signing in with an unverified address asks for the code', async ({ page }) => {
	await page.goto('/login');
	await signInByForm(page, 'ultimo_banco@example.com');
	await expect(page).toHaveURL('/verify-account');
	const boxes = page.getByRole('textbox');
	await boxes.first().click();
	await page.keyboard.type('000000');
	await page.getByRole('button', { name: 'Avanti' }).click();
	await expect(page.getByRole('alert').first()).toHaveText('Il codice non è corretto');
	await boxes.last().click();
	for (let digit = 0; digit < 6; digit++) await page.keyboard.press('Backspace');
	await page.keyboard.type('123456');
	await page.getByRole('button', { name: 'Avanti' }).click();
	await expect(page).toHaveURL('/welcome');
});

const MAILED = 'email=ultimo_banco%40example.com&code=123456';

for (const link of [
	`/home?action=verifyEmail&${MAILED}`,
	`/register/verifyEmail?${MAILED}&autosend=1`
]) {
	test(`${link} doesn’t sign the user in to the sender’s account without confirmation`, async ({
		page,
		service
	}) => {
		await page.goto(link);
		await expect(page.getByText('Inviato a ultimo_banco@example.com')).toBeVisible();
		await expect(page.getByRole('textbox', { name: 'Codice 6/6' })).toHaveValue('6');
		await expect(page).toHaveURL('/register/verifyEmail?email=ultimo_banco%40example.com');
		await page.waitForLoadState('networkidle');
		expect(await service.requests('confirmEmail')).toHaveLength(0);
		await page.getByRole('button', { name: 'Avanti' }).click();
		await expect(page).toHaveURL('/welcome');
		await expect(page.getByRole('heading', { name: 'ultimo_banco!' })).toBeVisible();
	});
}

test('another account’s verification link asks a signed-in user for confirmation', async ({
	page,
	service
}) => {
	await service.signIn(page);
	await page.goto(`/menu?action=verifyEmail&${MAILED}`);
	await expect(page.getByText('Hai già effettuato l’accesso come lettore')).toBeVisible();
	expect(await service.requests('confirmEmail')).toHaveLength(0);
	await page.getByRole('button', { name: 'Avanti' }).click();
	await expect(page).toHaveURL('/welcome');
});

test('signing in over a page returns to it', async ({ page, service }) => {
	await page.goto('/menu');
	await page.getByRole('button', { name: 'Accedi' }).waitFor();
	await openLoginPopup(page);
	// The sign-in must be completed even if the popup is closed during the request.
	await service.answer({ path: '/authentications/login', held: true });
	await signInByForm(page, 'lettore@example.com');
	await page.goBack();
	await expect(form(page)).toBeHidden();
	await service.release();
	await expect(page.getByText('Logout')).toBeVisible();
	await expect(page).toHaveURL('/menu');
});

/** Opens a page after the session has expired. */
async function loseSession(page: Page, service: Service, address: string) {
	await service.signIn(page);
	await page.goto('/menu');
	await expect(page.getByText('Logout')).toBeVisible();
	await service.reset({ keepSessions: false });
	await page.goto(address);
	await expect(form(page)).toContainText('La sessione è terminata');
}

test('the next user sees no data of the previous session', async ({ page, service }) => {
	await loseSession(page, service, '/calendar');
	await signInByForm(page, 'marta_vignette@example.com');
	await expect(form(page)).toBeHidden();
	await expect(page).toHaveURL('/calendar');
	const kept = await page.evaluate(() => JSON.stringify(localStorage));
	expect(kept).toContain('marta_vignette');
	expect(kept).not.toContain('lettore');
	await page.goBack();
	await expect(page).toHaveURL('/menu');
	await expect(page.getByText('Logout')).toBeVisible();
});

test('a user with an expired session can register and returns to the page', async ({
	page,
	service
}) => {
	await loseSession(page, service, '/library/home');
	await form(page).getByLabel('Email').fill('nova@example.com');
	await form(page).getByRole('button', { name: 'Crea account' }).click();
	await expect(page).toHaveURL(/register/);
	await expect(page.getByLabel('Email')).toHaveValue('nova@example.com');
	await page.getByRole('button', { name: 'Accedi' }).click();
	await signInByForm(page, 'lettore@example.com');
	await expect(page).toHaveURL('/library/home');
	await page.goBack();
	await expect(page).toHaveURL('/menu');
});

test('the sign-in popup of an expired session reappears after a navigation until it is closed', async ({
	page,
	context,
	service
}) => {
	test.slow();
	await installApp(context);
	await loseSession(page, service, '/support/report');
	await fromPhone(page, 'link', { url: 'https://x.example/serie/capitan-ritardo' });
	const serie = page.getByRole('dialog', { name: 'Capitan Ritardo' });
	// The title is only loaded after signing in.
	await expect(page.getByRole('dialog')).toHaveCount(2);
	await context.setOffline(true);
	await page.getByRole('button', { name: 'Download' }).click();
	await expect(page).toHaveURL('/download');
	// The sign-in popup must not be displayed while offline.
	await expect(form(page)).toBeHidden();
	await context.setOffline(false);
	await signInByForm(page);
	await expect(form(page)).toBeHidden();

	await page.goBack();
	await expect(serie.getByRole('button', { name: 'Continua' })).toBeVisible();
	await expect(form(page)).toBeHidden();
	await page.goBack();
	await expect(serie).toBeHidden();
	await expect(page).toHaveURL('/support/report');
	await service.answer({ path: '/wallets', status: 401, body: 'AUTH_ERROR.UNAUTHORIZED' });
	await page.goto('/menu');
	await expect(form(page)).toBeVisible();
	await page.goBack();
	await expect(page.getByRole('button', { name: 'Registrati' })).toBeVisible();
	await expect(page).toHaveURL('/menu');
});

test('a link to a series stays open below the sign-in of an expired session, and after closing it', async ({
	page,
	service
}) => {
	await loseSession(page, service, '/menu');
	await fromPhone(page, 'link', { url: 'https://x.example/serie/capitan-ritardo' });
	await expect(page.getByRole('dialog')).toHaveCount(2);
	await form(page).getByRole('button', { name: 'Chiudi' }).click();
	await expect(page).toHaveURL('/serie/capitan-ritardo');
	await expect(page.getByRole('heading', { name: 'Capitan Ritardo' })).toBeVisible();
});

test('a link to a profile opens after signing in again', async ({ page, service }) => {
	await loseSession(page, service, '/menu');
	const profile = page.waitForRequest(/sara_senpai/);
	await fromPhone(page, 'link', { url: 'https://x.example/profile/@sara_senpai' });
	await profile;
	// A loading screen would cover the form after 500 ms.
	await page.waitForTimeout(700);
	await signInByForm(page);
	await expect(page).toHaveURL(/\/profile\/@sara_senpai/);
});

test('signing in updates other browser tabs', async ({ page, context, service }) => {
	test.slow();
	await service.signIn(page);
	await page.goto('/menu');
	await expect(page.getByText('Logout')).toBeVisible();
	const other = await context.newPage();
	// Starts waiting before the sign-out, because the message is only visible briefly.
	const told = page.getByText('Sei uscito dal tuo account in un’altra scheda').waitFor();
	await signOut(other);
	await told;
	await expect(page.getByRole('button', { name: 'Accedi' })).toBeVisible();
	await other.goto('/login');
	await signInByForm(other, 'abbonato@example.com');
	await expect(page.getByText('Logout')).toBeVisible();
	await page.locator('header').getByRole('button').last().click();
	await expect(page).toHaveURL(/profile/);
	await other.reload();
	await expect(other.getByRole('button', { name: 'Notifiche' })).toBeVisible();

	// A page in the back/forward cache receives no storage events.
	await page.evaluate(() => {
		localStorage.removeItem('CapacitorStorage.logged');
		dispatchEvent(new PageTransitionEvent('pageshow', { persisted: true }));
	});
	await expect(page.getByRole('button', { name: 'Notifiche' })).toBeHidden();
});

test('users can sign in with a provider or cancel', async ({ page, service }) => {
	await page.goto('/menu');
	const signIn = page.getByRole('button', { name: 'Accedi' });
	await signIn.click();
	const google = page.getByRole('button', { name: 'Google' });
	await google.click();
	await service.answer({ path: '/login/google', delay: 20_000 });
	await page.locator('dialog').getByRole('button', { name: 'Accedi' }).click();
	await page.goBack();
	await expect(google).toBeHidden();
	await signIn.click();
	await google.click();
	await page.getByRole('button', { name: 'Annulla' }).click();
	await expect(page).toHaveURL('/login');
	await page.getByRole('button', { name: 'Mirovale' }).click();
	await signInByForm(page, 'nuovo@example.com');
	await expect(page.getByText('Account Mirovale non collegato')).toBeVisible();
	await page.getByRole('button', { name: 'Indietro' }).click();
	await google.click();
	await page.locator('dialog').getByRole('button', { name: 'Accedi' }).click();
	await expect(page).toHaveURL('/home');
});
