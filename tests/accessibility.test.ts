/** Runs an accessibility checker on every screen. */
import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import type { AxeResults, RunOptions } from 'axe-core';
import type { Page } from 'playwright/test';
import { expect, test } from './app.ts';
import { openScreen, SCREENS, SERIE } from './screens.ts';
import { findLayoutErrors } from './layout.ts';

// The checker measures contrast, which changes while an element fades in.
test.use({ reducedMotion: 'reduce' });

const checker = readFileSync(createRequire(import.meta.url).resolve('axe-core/axe.min.js'), 'utf8');

for (const [name, screen] of Object.entries(SCREENS)) {
	test(`${name}: no accessibility violations`, async ({ page, service }) => {
		await openScreen(screen, page, service);
		await expect(page.getByText(screen.shown).first()).toBeVisible();
		await page.evaluate(checker);
		const violations = await page.evaluate(async () => {
			const { axe } = window as unknown as {
				axe: { run: (options: RunOptions) => Promise<AxeResults> };
			};
			return (await axe.run({ resultTypes: ['violations'] })).violations;
		});
		const found = violations.flatMap(({ id, nodes }) =>
			nodes.map(({ target, any }) => `${id}: ${target.join(' ')} ${any[0]?.message ?? ''}`)
		);
		expect([...found, ...(await findLayoutErrors(page))]).toEqual([]);
	});
}

test('the tab bar never covers the focused element', async ({ page, service }) => {
	await service.signIn(page);
	for (const [address, shown] of [
		['/community', 'Che state leggendo questa settimana?'],
		['/calendar?tab=extra', 'Inchiostro e sale'],
		['/settings', 'Elimina account']
	] as const) {
		await page.goto(address);
		await expect(page.getByText(shown).first()).toBeAttached();
		const covered = new Set<string>();
		for (let stop = 0; stop < 45; stop++) {
			await page.keyboard.press('Tab');
			covered.add(
				await page.evaluate(() => {
					const focused = document.activeElement!;
					const end = document.querySelector('footer')!.getBoundingClientRect().top;
					const isCovered = focused.getBoundingClientRect().bottom > end + 1;
					return focused.closest('main') && isCovered ? focused.textContent : '';
				})
			);
		}
		expect([...covered]).toEqual(['']);
	}
});

/** Presses Tab until a control with this name has the focus, then presses Enter. */
async function press(page: Page, name: string) {
	await expect(async () => {
		await page.keyboard.press('Tab');
		const text = await page.evaluate(() => {
			const focused = document.activeElement!;
			return focused.matches('button, a') ? (focused.ariaLabel ?? focused.textContent) : '';
		});
		expect(text?.replace(/\s+/g, ' ')).toContain(name);
	}).toPass({ intervals: [0] });
	await page.keyboard.press('Enter');
}

test('the keyboard is sufficient to sign in, read notifications and sign out', async ({ page }) => {
	test.slow();
	await page.goto('/menu');
	await expect(page.getByRole('button', { name: 'Registrati' })).toBeVisible();
	await press(page, 'Accedi');
	await expect(page.getByRole('dialog')).toBeVisible();
	for (const [field, text] of [
		['email', 'lettore@example.com'],
		['password', 'Fumetti123']
	]) {
		while (!(await page.locator(`input[name=${field}]:focus`).count()))
			await page.keyboard.press('Tab');
		await page.keyboard.type(text!);
	}
	await page.keyboard.press('Enter');
	await expect(page).toHaveURL('/home');

	await press(page, 'Notifiche');
	// The previous popup may still be playing its closing animation.
	const popup = page.locator('[role=dialog]:not([inert])', { hasText: 'Notifiche' });
	await expect(popup.getByText('miele_e_mecha').first()).toBeVisible();
	await press(page, 'miele_e_mecha');
	await expect(page).toHaveURL('/profile/@miele_e_mecha');
	await page.goBack();
	await expect(popup).toBeVisible();
	await page.keyboard.press('Escape');
	await expect(popup).toBeHidden();

	await press(page, 'Menù');
	await expect(page).toHaveURL('/menu');
	await press(page, 'Logout');
	await press(page, 'Esci');
	await expect(page).toHaveURL('/home');
});

test('the keyboard is sufficient to read a chapter, buy a volume and send a comment', async ({
	page,
	service
}) => {
	test.slow();
	const dialog = (name: string) => page.getByRole('dialog', { name });
	await service.signIn(page);
	await page.goto(SERIE);
	await press(page, 'Continua a leggere');
	await expect(dialog('Come si legge')).toBeFocused();
	await press(page, 'Ho capito');
	// Screen readers must announce the page number, but not the whole page.
	const told = page.getByRole('status').filter({ hasText: 'Pagina' });
	const number = Number((await told.textContent())!.match(/Pagina (\d+)/)![1]);
	// The series is read from right to left.
	await page.keyboard.press('ArrowLeft');
	await expect(told).toContainText(`Pagina ${number + 1} di`);
	await press(page, 'Indietro');

	await press(page, 'Acquista');
	await expect(dialog('Acquista')).toBeFocused();
	await press(page, 'Volume 4');
	await press(page, 'Prosegui');
	// The button is disabled for a moment, so that users can read what they are about to pay.
	await expect(page.getByRole('button', { name: 'Conferma e paga' })).toBeEnabled();
	await press(page, 'Conferma e paga');
	await expect(dialog('Acquisto riuscito!')).toBeFocused();
	await page.keyboard.press('Escape');
	await expect(page.getByRole('button', { name: 'Acquista', exact: true })).toBeFocused();

	await page.goto(`${SERIE}?communityTab=comments`);
	await press(page, 'Volume 2');
	const comments = dialog('Commenti al volume');
	await expect(comments).toBeFocused();
	while (!(await comments.getByRole('textbox').and(page.locator(':focus')).count()))
		await page.keyboard.press('Shift+Tab');
	await page.keyboard.type('Profuma di pane');
	await press(page, 'Invia');
	await expect(page.locator(':focus')).toContainText('Profuma di pane');
	await press(page, 'Modifica');
	await expect(comments.getByRole('textbox')).toBeFocused();
});
