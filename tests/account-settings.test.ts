import type { Page, Route } from 'playwright/test';
import {
	expect,
	faults,
	loseAnswer,
	pauseBetweenTaps,
	signInByForm,
	signOut,
	test
} from './app.ts';

const CODE = '123456';

async function openDeletion(page: Page) {
	await page.goto('/settings');
	await page.getByRole('button', { name: 'Elimina account' }).click();
	return page.getByRole('dialog', { name: 'Elimina account' });
}

test('deleting the account signs the user out and removes their data from the device', async ({
	page,
	service
}) => {
	await service.signIn(page);
	const popup = await openDeletion(page);
	await expect(popup.getByText('Serie lette')).toBeVisible();
	await popup.getByRole('button', { name: 'Prosegui' }).click();

	const code = popup.getByLabel('Inserisci il codice');
	const confirm = popup.getByRole('button', { name: 'Elimina', exact: true });
	await code.fill('654321');
	await pauseBetweenTaps(page);
	await confirm.click();
	await expect(popup).toContainText('Il codice non è corretto');
	await expect(code).toHaveValue('654321');
	await code.fill(CODE);
	await pauseBetweenTaps(page);
	await confirm.click();
	await expect(popup).toContainText('Account eliminato');

	// After the deletion, closing the popup in any way signs the user out.
	await page.goBack();
	await expect(page).toHaveURL('/home');
	const kept = () => page.evaluate(() => JSON.stringify(localStorage));
	await expect.poll(kept).not.toMatch(/lettore|"CapacitorStorage.logged"/);
	await page.goto('/menu');
	await expect(page.getByRole('button', { name: 'Registrati' })).toBeVisible();
});

test('a deletion whose response was lost is reported, also after a reload', async ({
	page,
	context,
	service
}) => {
	await service.signIn(page);
	const popup = await openDeletion(page);
	const confirm = async () => {
		await popup.getByRole('button', { name: 'Prosegui' }).click();
		await popup.getByLabel('Inserisci il codice').fill(CODE);
		await pauseBetweenTaps(page);
		await popup.getByRole('button', { name: 'Elimina', exact: true }).click();
	};
	// The connection is lost before the request arrives, so the account must still exist when the user
	// cancels.
	const breakOff = (route: Route) => context.setOffline(true).then(() => route.abort());
	await page.route('**/users/delete', breakOff, { times: 1 });
	await confirm();
	await expect(page.getByRole('heading', { name: 'Sei offline' })).toBeVisible();
	await context.setOffline(false);
	await expect(popup.getByRole('alert')).toBeVisible();
	await popup.getByRole('button', { name: 'Annulla' }).click();

	await openDeletion(page);
	await page.route('**/users/delete', (route) => route.abort(), { times: 1 });
	await service.answer({ path: '/register/check', ...faults.refused });
	await confirm();
	await expect(popup.getByRole('alert')).toBeVisible();
	await popup.getByRole('button', { name: 'Annulla' }).click();
	await expect(popup).toBeHidden();

	await openDeletion(page);
	await loseAnswer(page, '/users/delete');
	await confirm();
	await expect(popup).toContainText('Account eliminato');
	await page.reload();
	await expect(page.getByRole('button', { name: 'Aggiornamenti' })).toBeVisible();
	expect(await page.evaluate(() => JSON.stringify(localStorage))).not.toMatch(
		/lettore|"CapacitorStorage.logged"/
	);
});

test('leaving a form during its request doesn’t navigate again when the response arrives', async ({
	page,
	service
}) => {
	await service.signIn(page);
	await page.goto('/menu');
	await page.goto('/settings/security');
	await page.getByRole('button', { name: 'Cambia password' }).click();
	const current = page.getByLabel('Password attuale');
	const save = page.getByRole('button', { name: 'Salva' });
	await current.fill('Fumetti122');
	await page.locator('input[name=new-password]').fill('Fumetti124');
	await page.getByLabel('Conferma nuova password').fill('Fumetti124');
	await save.click();
	await expect(current).toHaveAccessibleDescription('La password attuale non è corretta');
	await current.fill('Fumetti123');
	await pauseBetweenTaps(page);
	await service.answer({ path: '/password', held: true });
	await save.click();
	await page.goBack();
	await expect(page).toHaveURL('/settings/security');
	await service.release();
	await expect(page.getByText('Password modificata')).toBeVisible();
	await expect(page).toHaveURL('/settings/security');
});

test('closing the popup during the deletion still signs the user out', async ({
	page,
	service
}) => {
	await service.signIn(page);
	const popup = await openDeletion(page);
	await popup.getByRole('button', { name: 'Prosegui' }).click();
	await popup.getByLabel('Inserisci il codice').fill(CODE);
	await pauseBetweenTaps(page);
	await service.answer({ path: '/users/delete', held: true });
	await popup.getByRole('button', { name: 'Elimina', exact: true }).click();
	await page.goBack();
	await expect(popup).toBeHidden();
	await service.release();
	await expect(page).toHaveURL('/home');
});

test('a user without a password creates one, changes the e-mail address and signs in with both', async ({
	page,
	service
}) => {
	test.slow();
	await service.signIn(page, 'ondina@example.com');
	await page.goto('/settings/security');
	await page.getByRole('button', { name: 'Crea una password' }).click();
	await page.locator('input[name=new-password]').fill('Onda 123');
	await page.getByLabel('Conferma nuova password').fill('Onda123');
	await page.getByRole('button', { name: 'Salva' }).click();
	await expect(page.getByRole('button', { name: 'Cambia password' })).toBeVisible();

	await page.goto('/settings/modify-profile');
	await page.getByRole('button', { name: 'ondina@example.com' }).click();
	const popup = page.getByRole('dialog', { name: /email/ });
	await popup.getByLabel('Nuova email').fill('Onda @Example.com');
	await popup.getByRole('button', { name: 'Cambia' }).click();
	const [current, next] = [popup.getByLabel('attuale'), popup.getByLabel('nuova')];
	await expect(current).toBeVisible();
	// Phones discard the page while the user looks up the codes in another app.
	await page.reload();
	const verify = popup.getByRole('button', { name: 'Verifica' });
	await current.fill(CODE);
	await next.fill('654321');
	await page.mouse.click(5, 5);
	await pauseBetweenTaps(page);
	await verify.click();
	await expect(popup.getByRole('alert')).toContainText('Uno dei codici non è corretto');
	await expect(current).toHaveValue(CODE);
	await popup.getByRole('button', { name: 'Invia di nuovo i codici' }).click();
	await expect(current).toHaveValue('');
	await expect(next).toHaveValue('');
	await expect(popup.getByRole('alert')).toBeHidden();
	await current.fill(CODE);
	// Copied codes often contain spaces.
	await next.fill('123 456 ');
	await pauseBetweenTaps(page);
	await verify.click();
	await expect(popup).toContainText('Email verificata');
	await popup.getByRole('button', { name: 'Chiudi' }).click();
	await expect(page.getByText('onda@example.com')).toBeVisible();

	await signOut(page);
	await page.goto('/login');
	await signInByForm(page, 'onda@example.com', 'Onda 123');
	await expect(page).toHaveURL('/home');
});

test('the only sign-in method can’t be removed', async ({ page, service }) => {
	await service.signIn(page, 'ondina@example.com');
	await page.goto('/settings/sync-account');
	const part = page.getByRole('button', { name: 'Scollega Google' });
	await part.click();
	await expect(page.getByText('È il tuo unico modo di accedere')).toBeVisible();
	await expect(part).toBeVisible();

	await page.getByRole('button', { name: 'Collega Facebook' }).click();
	await page.getByRole('button', { name: 'Accedi' }).click();
	await expect(page.getByRole('button', { name: 'Scollega Facebook' })).toBeVisible();
	await part.click();
	await expect(page.getByRole('button', { name: 'Collega Google' })).toBeVisible();
});

test('the partner’s account is linked after the correct password was entered', async ({
	page,
	service
}) => {
	await service.signIn(page, 'ondina@example.com');
	await page.goto('/settings/sync-account');
	await page.getByRole('button', { name: 'Collega Mirovale' }).click();
	const popup = page.getByRole('dialog');
	const email = popup.getByLabel('Email');
	await email.fill('onda@mirovale.example');
	await popup.locator('input[name=password]').fill('sbagliata');
	await pauseBetweenTaps(page);
	await popup.getByRole('button', { name: 'Accedi' }).click();
	await expect(popup).toContainText('Email o password errate');
	await expect(email).toHaveValue('onda@mirovale.example');
	await popup.locator('input[name=password]').fill('Fumetti123');
	await pauseBetweenTaps(page);
	await loseAnswer(page, '/users/mirovale/link');
	await popup.getByRole('button', { name: 'Accedi' }).click();
	await expect(popup).toContainText('Account Mirovale collegato!');
	await popup.getByRole('button', { name: 'Chiudi' }).click();
	await expect(page.getByRole('button', { name: 'Collegato' })).toBeDisabled();
});
