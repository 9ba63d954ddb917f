import type { Page } from 'playwright/test';
import {
	expect,
	fromPhone,
	loseAnswer,
	openSerie,
	pauseBetweenTaps,
	signInByForm,
	signOut,
	test,
	untilAnswered
} from './app.ts';
import { giveEmail, giveName, givePassword, tap, typeCode } from './newcomer.ts';

const PHOTO = 'static/images/placeholders/placeholder-avatar.webp';

test.describe('on a new device', () => {
	test.use({ newDevice: true });

	test('the introduction opens the home page and is displayed once', async ({ page }) => {
		await page.goto('/');
		await expect(page).toHaveURL('/onboarding');
		// A popup opened by a deep link must close without closing the registration.
		await fromPhone(page, 'link', { url: 'https://vorlan.example/serie/capitan-ritardo' });
		const serie = page.getByRole('dialog', { name: 'Capitan Ritardo' });
		await expect(serie).toBeVisible();
		await fromPhone(page, 'back');
		await expect(serie).toBeHidden();
		await page.getByRole('slider').press('ArrowRight');
		await tap(page, 'Vai alla home');
		await expect(page).toHaveURL('/home');
		await page.reload();
		await expect(page.getByText('Scopri la serie').first()).toBeVisible();
		await expect(page).toHaveURL('/home');
		const gift = page.getByRole('dialog', { name: 'Un regalo per te' });
		await gift.getByRole('button', { name: 'Registrati' }).click();
		await expect(page).toHaveURL('/register');
	});
});

test('a new user registers from a series and can read it', async ({ page, service }) => {
	test.slow();
	const serie = await openSerie(page, 'capitan-ritardo', 'Capitan Ritardo');
	await serie.getByRole('button', { name: 'Leggi' }).first().click();
	await tap(page, 'Crea account');
	await expect(page.getByText('200 VovUrid in regalo')).toBeVisible();
	// Simulates a browser that repeats a request after a broken connection.
	await page.evaluate(() => {
		const { fetch } = window;
		window.fetch = async (...call) => {
			if (String(call[0]).endsWith('/authentications/register')) await fetch(...call);
			return fetch(...call);
		};
	});
	await giveEmail(page);
	await page.locator('input[type=file]').setInputFiles(PHOTO);
	await givePassword(page);
	await page.locator('#newsLetter').check();
	await giveName(page);
	await typeCode(page, '123 456');
	await tap(page, 'Avanti');

	await expect(page).toHaveURL('/welcome');
	await expect
		.poll(() => service.callAs('nova', 'GET', '/users'))
		.toMatchObject({
			birthday: '1999-03-14',
			profileImage: expect.stringContaining('placeholder-avatar'),
			settings: { newsletter: true }
		});
	await tap(page, 'Ottimo!');
	await expect(page.getByRole('heading', { name: 'nova_99!' })).toBeVisible();
	await tap(page, 'Inizia');
	await expect(page.getByRole('heading', { name: 'Cosa ti piace leggere?' })).toBeVisible();
	await page.goBack();
	await tap(page, 'Inizia');
	// The next step must not wait for the response.
	await service.answer({ path: '/home/user/preferences', held: true });
	for (const choice of ['Manga', 'Avventura', 'Passaparola']) {
		await tap(page, choice);
		await pauseBetweenTaps(page);
		// A double tap must not skip a step.
		await page.getByRole('button', { name: 'Avanti' }).dblclick();
	}
	await tap(page, 'No grazie, riprendi da dove eri');

	await expect(serie).toBeVisible();
	const [sent] = await service.requests('/home/user/preferences');
	expect(sent?.body).toMatchObject({
		categories: [expect.any(String)],
		genres: [expect.any(String)],
		vorlanDiscoverySource: ['Friends'],
		vorlanExpectedUse: []
	});
	await serie.getByRole('button', { name: 'Leggi' }).first().click();
	await expect(page).toHaveURL(/capitan-ritardo.*reader/);
	await expect(page.getByText('Vol. 1 · Cap. 1')).toBeVisible();

	// The home page must update its suggestions when the answers of the survey are saved.
	await page.goBack();
	await expect(serie).toBeVisible();
	await page.keyboard.press('Escape');
	await expect(serie).toBeHidden();
	await page.getByText('Home', { exact: true }).click();
	const suggested = page.locator('[data-kind=carouselPlaceholder]').nth(1);
	await suggested.evaluate((row) => row.scrollIntoView({ block: 'center' }));
	await expect(suggested.locator('img').first()).toBeVisible();
	const renewal = page.waitForRequest(/recommendation.vorlan/);
	await service.release();
	await untilAnswered(page, renewal);
	await expect(suggested.locator('img').first()).toBeVisible();
});

test('registration errors appear at their fields and keep the input', async ({ page, service }) => {
	await page.goto('/register');
	await giveEmail(page, 'lettore@example.com');
	await expect(page.getByText('Questa email è già registrata')).toBeVisible();

	await service.answer({ path: '/register/check', status: 0, times: 9 });
	await giveEmail(page);
	await expect(page.getByText('Controlla la connessione')).toBeVisible();
	await service.recover();
	await tap(page, 'Registrati');
	await givePassword(page);

	await giveName(page, 'marta_vignette');
	await expect(page.getByText('Questo nome utente è già preso')).toBeVisible();
	await page.getByLabel('Nome utente').fill('nova_99');

	// Another user has registered with this address in the meantime.
	const taken = { status: 409, body: 'AUTH_ERROR.EMAIL_ALREADY_IN_USE' };
	await service.answer({ method: 'POST', path: '/authentications/register', ...taken });
	await tap(page, 'Conferma');
	await tap(page, 'Cambia email');
	await expect(page.getByLabel('Email')).toHaveValue('nova@example.com');
	await giveEmail(page, 'nova2@example.com');
	await page.setViewportSize({ width: 1024, height: 768 });
	await expect(page.locator('input[name=new-password]')).toHaveValue('Fumetti1');
	await tap(page, 'Avanti');
	await expect(page.getByLabel('Nome utente')).toHaveValue('nova_99');
	await expect(page.locator('#termsCheck')).toBeChecked();
});

test('a rejected form scrolls to its first error', async ({ page }) => {
	await page.setViewportSize({ width: 375, height: 400 });
	await page.goto('/register');
	await giveEmail(page);
	await givePassword(page, 'debole');
	await expect(page.locator('input[name=new-password]')).toBeInViewport({ ratio: 1 });
});

test('registration continues with the code after a restart', async ({ page, service }) => {
	await page.goto('/register');
	await service.answer({ path: '/upload', status: 500 });
	await giveEmail(page);
	await page.locator('input[type=file]').setInputFiles(PHOTO);
	await givePassword(page);
	await page.locator('#newsLetter').check();
	await giveName(page);
	await expect(page.getByText('la foto non si è caricata')).toBeVisible();

	await page.goto('/menu');
	await tap(page, 'Registrati');
	await typeCode(page, '000000');
	await tap(page, 'Avanti');
	await expect(page.getByText('Il codice non è corretto')).toBeVisible();
	await tap(page, 'Chiedi un nuovo codice');
	await expect(page.getByText('Ti abbiamo inviato un nuovo codice')).toBeVisible();
	await expect(page.getByRole('textbox', { name: 'Codice 1/6' })).toHaveValue('');
	await expect(page.getByText('Il codice non è corretto')).toBeHidden();
	await pauseBetweenTaps(page);
	await tap(page, 'Chiedi un nuovo codice');
	await expect(page.getByText('Aspetta un minuto')).toBeVisible();
	expect(await service.requests('/verifyEmail')).toHaveLength(1);

	// The code can be pasted into any of the boxes, even with spaces.
	await page.getByRole('textbox', { name: 'Codice 4/6' }).evaluate((box) => {
		const clipboardData = new DataTransfer();
		clipboardData.setData('text', ' 123 456 ');
		box.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true }));
	});
	await loseAnswer(page, '/confirmEmail');
	await tap(page, 'Avanti');
	await expect(page.getByText('Controlla la connessione')).toBeVisible();
	await pauseBetweenTaps(page);
	await tap(page, 'Avanti');
	await tap(page, 'Accedi');
	await signInByForm(page, 'nova@example.com', 'Fumetti1');
	await expect(page).toHaveURL('/welcome');
	await expect(page.getByText('Il tuo regalo di benvenuto è arrivato')).toBeVisible();
	await expect
		.poll(() => service.callAs('nova', 'GET', '/users'))
		.toMatchObject({ settings: { newsletter: true, showLatestReviews: true } });
	// After the address is confirmed, the link in the e-mail must only open the home page.
	await page.goto('/register/verifyEmail?email=nova%40example.com&code=123456&autosend=1');
	await expect(page).toHaveURL('/home');
});

test('a password can be reset, and signing in returns to the original page', async ({ page }) => {
	await page.goto('/menu');
	await page.goto('/cart');
	await expect(page).toHaveURL('/login?returnTo=%2Fcart');
	await tap(page, 'Password dimenticata?');
	const form = page.getByRole('dialog', { name: 'Dimenticato la password?' });
	await form.getByLabel('Email').fill('Lettore@example.com ');
	await tap(page, 'Invia email');
	await expect(page.getByText('Inviato a lettore@example.com')).toBeVisible();
	await pauseBetweenTaps(page);
	// Phones discard the page while the user looks up the code in another app.
	await page.reload();
	await page.locator('input[name=new-password]').fill('Nuova12');
	await page.locator('input[name=confirm-password]').fill('Nuova123');
	await page.locator('input[name=code]').fill('111111');
	await tap(page, 'Reset password');
	await expect(page.getByText('Le due password non corrispondono')).toBeVisible();
	await page.locator('input[name=new-password]').fill('Nuova123');
	await expect(page.getByText('Le due password non corrispondono')).toBeHidden();
	await tap(page, 'Reset password');
	await expect(page.getByText('Codice non corretto')).toBeVisible();
	await page.locator('input[name=code]').fill('123456');
	await loseAnswer(page, '/recovery/newPassword');
	await pauseBetweenTaps(page);
	await tap(page, 'Reset password');
	await expect(page.getByText('Controlla la connessione')).toBeVisible();
	// The second attempt must succeed, because only the response to the first one was lost.
	await pauseBetweenTaps(page);
	await tap(page, 'Reset password');
	await tap(page, 'Torna al login');
	await expect(page.getByText('Password cambiata')).toBeHidden();
	await signInByForm(page, 'lettore@example.com', 'Nuova123');
	await expect(page).toHaveURL('/cart');
	await page.goBack();
	await expect(page).toHaveURL('/menu');
});

test('the link in the e-mail sets a new password, also if the session has expired', async ({
	page,
	service
}) => {
	await service.signIn(page);
	await service.reset({ keepSessions: false });
	const email = 'lettore@example.com';
	await service.callAs('lettore', 'POST', '/authentications/recovery', { email });
	const expired = page.waitForResponse((response) => response.status() === 401);
	await page.goto('/forgot-password?code=123456');
	await expired;
	await page.locator('input[name=new-password]').fill('Nuova123');
	await page.locator('input[name=confirm-password]').fill('Nuova123');
	await tap(page, 'Reset password');
	await tap(page, 'Torna al login');
	await expect(await signInByForm(page, email, 'Nuova123')).toBeHidden();
	await expect(page).toHaveURL('/home');
});

test('the link in the e-mail continues the open form, and its code is removed from the URL', async ({
	page
}) => {
	await page.goto('/menu');
	await tap(page, 'Accedi');
	await page.getByLabel('Email').fill('lettore@example.com');
	for (const [path, address] of [
		['/login', /login\?deeplink/],
		['/cart', /login\?returnTo/]
	] as const) {
		await fromPhone(page, 'link', { url: `https://x.example${path}` });
		await expect(page).toHaveURL(address);
		await expect(page.getByLabel('Email')).toHaveValue('lettore@example.com');
	}
	await tap(page, 'Password dimenticata?');
	await tap(page, 'Invia email');
	await fromPhone(page, 'link', { url: 'https://x.example/forgot-password?code=123456' });
	await expect(page.locator('input[name=code]')).toHaveValue('123456');
	expect(page.url()).not.toContain('123456');
	await expect(page.getByText('Inviato a lettore@example.com')).toBeVisible();
	// Back must lead to the sign-in page, and then to the page before it.
	await fromPhone(page, 'back');
	await expect(page).toHaveURL(/login/);
	await expect(page.getByLabel('Email')).toHaveValue('lettore@example.com');
	await fromPhone(page, 'back');
	await expect(page).toHaveURL('/menu');
});

test('a mistyped address can be corrected after a reload, and the link in the e-mail grants the coins', async ({
	page,
	service
}) => {
	test.slow();
	await page.goto('/register');
	await giveEmail(page, 'nava@example.com');
	await givePassword(page);
	await giveName(page);
	await expect(page.getByText('Inviato a nava@example.com')).toBeVisible();
	await typeCode(page, '000000');
	await tap(page, 'Avanti');
	await expect(page.getByText('Il codice non è corretto')).toBeVisible();
	await tap(page, 'Cambia email');
	await giveEmail(page);
	await page.locator('input[name=new-password]').fill('Fumetti1');
	await page.reload();
	await expect(page.locator('input[name=bday-year]')).toHaveValue('1999');
	expect(await page.evaluate(() => JSON.stringify({ ...sessionStorage }))).not.toContain(
		'Fumetti1'
	);
	await givePassword(page);
	await tap(page, 'Conferma');
	await expect(page.getByText('Lo hai già usato registrandoti con nava@example.com')).toBeVisible();
	await giveName(page, 'nova_100');
	await expect(page.getByText('Inviato a nova@example.com')).toBeVisible();
	await expect(page.getByRole('textbox', { name: 'Codice 1/6' })).toHaveValue('');
	await expect(page.getByText('Il codice non è corretto')).toBeHidden();

	const link = '/home?action=verifyEmail&email=nova%40example.com&code=';
	await page.goto(`${link}000000`);
	// The message only appears after the app has started and repeated the request.
	await expect(page.getByText('Il codice non è corretto')).toBeVisible();
	await service.answer({ path: '/supplies/retrieve', status: 500 });
	await page.goto(`${link}123456`);
	await expect(page.getByText('Il regalo arriva più tardi')).toBeVisible();
	await expect(page).toHaveURL('/home');
	await service.answer({ path: '/supplies/retrieve', lost: true });
	await page.reload();
	await expect(page.getByText('Il tuo regalo di benvenuto è arrivato')).toBeVisible();
	await expect(page.getByText('200 VovUrid')).toBeVisible();
	await tap(page, 'Ottimo!');
	await expect(page.locator('header').getByText('200')).toBeVisible();
});

/** Sets the mocked Google identity. */
const useGoogle = async (page: Page, identity: string) => {
	await page.getByRole('button', { name: 'Google' }).click();
	await page.locator('dialog input').fill(identity);
	await page.locator('dialog').getByRole('button', { name: 'Accedi' }).click();
};

test('a provider’s identity can be linked to an existing account', async ({ page }) => {
	await page.goto('/login');
	await useGoogle(page, 'nuovo@example.com');
	await tap(page, 'Sì, sincronizza');
	await signInByForm(page, 'nuovo@example.com', 'Sbagliata1');
	await expect(page.getByText('Email o password errate')).toBeVisible();
	await pauseBetweenTaps(page);
	await signInByForm(page, 'nuovo@example.com');
	await expect(page).toHaveURL(/home|welcome/);
	await signOut(page);
	await page.goto('/login');
	await useGoogle(page, 'nuovo@example.com');
	await expect(page).toHaveURL(/home|welcome/);
});

test('an account can be created from a provider’s identity', async ({ page, service }) => {
	await page.goto('/register');
	await page.getByLabel('Email').fill('nova@example.com');
	await useGoogle(page, 'fuori@example.com');
	// Going back must restore the input.
	await tap(page, 'Indietro');
	await expect(page.getByLabel('Email')).toHaveValue('nova@example.com');
	await useGoogle(page, 'fuori@example.com');
	await tap(page, 'Crea nuovo account');
	await tap(page, 'Hai un codice amico?');
	await page.getByPlaceholder('Codice amico').fill('LETTORE24');
	await tap(page, 'Conferma');
	await expect(page.getByText('Codice di lettore applicato')).toBeVisible();
	const username = 'fuori'.repeat(10);
	await giveName(page, username);
	await expect(page).toHaveURL('/welcome');
	const [sent] = await service.requests('/create/google');
	expect(sent?.body).toMatchObject({
		username,
		friendReferral: 'LETTORE24',
		token: 'google:fuori@example.com'
	});
});

test('a link can’t contain another user’s identity', async ({ page }) => {
	await page.goto('/login?result=sync&auth=google&token=google:altro@example.com');
	await expect(page.getByRole('button', { name: 'Crea account' })).toBeVisible();
	await expect(page.getByText('Sincronizza')).toBeHidden();
});
