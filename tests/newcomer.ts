/** Steps of the registration. */
import type { Page } from 'playwright/test';
import { expect, pauseBetweenTaps } from './app.ts';

export const tap = (page: Page, name: string) =>
	page.getByRole('button', { name, exact: true }).last().click();

export const typeCode = async (page: Page, code: string) => {
	await page.getByRole('textbox', { name: 'Codice 1/6' }).click();
	await page.keyboard.type(code);
};

export const giveEmail = async (page: Page, email = 'nova@example.com') => {
	const form = page.getByRole('dialog', { name: 'Crea il tuo account' });
	await form.getByLabel('Email').fill(email);
	await form.getByRole('button', { name: 'Registrati' }).click();
};

const giveBirthday = async (page: Page) => {
	for (const [part, value] of Object.entries({ day: '14', month: '3', year: '1999' })) {
		await page.locator(`input[name=bday-${part}]`).fill(value);
	}
};

export const givePassword = async (page: Page, password = 'Fumetti1') => {
	await page.locator('input[name=new-password]').fill(password);
	await giveBirthday(page);
	await tap(page, 'Avanti');
};

export const giveName = async (page: Page, name = 'nova_99') => {
	await page.getByLabel('Nome utente').fill(name);
	await page.locator('#termsCheck').check();
	await pauseBetweenTaps(page);
	await tap(page, 'Conferma');
};

/** Fills in the registration up to the verification code. */
export async function register(page: Page) {
	await giveEmail(page);
	await givePassword(page);
	await giveName(page);
	await expect(page.getByText('codice di 6 cifre')).toBeVisible();
}
