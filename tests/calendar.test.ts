import type { Page } from 'playwright/test';
import { expect, pauseBetweenTaps, test } from './app.ts';

const SHORT_NAMES = 'Gen Feb Mar Apr Mag Giu Lug Ago Set Ott Nov Dic'.split(' ');
const chip = (page: Page, month: number) =>
	page.getByRole('button', { name: SHORT_NAMES[month]!, exact: true });

/** The month that is so many ahead. */
const ahead = (months: number) => {
	const today = new Date();
	return new Date(today.getFullYear(), today.getMonth() + months, 1);
};

async function pick(page: Page, month: Date) {
	await page
		.locator('main')
		.getByRole('button', { name: /^[A-Z][a-z]{2}$/ })
		.click();
	const picker = page.getByRole('dialog', { name: 'Seleziona mese' });
	const year = String(month.getFullYear());
	if ((await picker.getByText(year, { exact: true }).count()) === 0) {
		await picker.getByRole('button', { name: year }).click();
	}
	await picker.getByRole('button', { name: SHORT_NAMES[month.getMonth()]!, exact: true }).click();
	await picker.getByRole('button', { name: 'Conferma' }).click();
	await expect(picker).toBeHidden();
}

test('an event tells its details, and Back leads to the list', async ({ page }) => {
	await page.goto('/calendar?tab=extra');
	await page
		.getByRole('button', { name: /Inchiostro e sale/ })
		.first()
		.click();
	const event = page.getByRole('dialog', { name: /Inchiostro e sale/ });
	await expect(event).toContainText('10:00 - 19:00');
	await expect(event.getByRole('link')).toHaveAttribute('rel', /noopener/);
	await page.goBack();
	await expect(event).toBeHidden();
	await page.getByRole('tab', { name: 'Cartaceo' }).click();
	await expect(page.getByRole('button', { name: /Inchiostro e sale/ })).toHaveCount(0);
});

test('the last month picked counts, and one that fails leaves the old one', async ({
	page,
	service
}) => {
	await page.goto('/calendar');
	const now = chip(page, ahead(0).getMonth());
	await expect(page.getByText('Non ci sono nuove uscite da visualizzare')).toBeAttached();
	await service.answer({ path: '/calendar/details', status: 500 });
	await pick(page, ahead(2));
	await expect(page.getByText('Si è verificato un errore')).toBeVisible();
	await expect(now).toBeVisible();

	await service.answer({ path: '/calendar/details', delay: 2000 });
	await pick(page, ahead(1));
	await pick(page, ahead(2));
	await page.waitForTimeout(2500);
	await expect(chip(page, ahead(2).getMonth())).toBeVisible();
});

test('a series that is followed stays in sight alone, until it no longer is', async ({
	page,
	service
}) => {
	await service.signIn(page);
	await service.answer({ path: '/calendar/interests', times: 2, status: 500 });
	await page.goto('/calendar?tab=paper');
	const publishers = page.locator('section h3');
	await expect(publishers.first()).toBeVisible();
	const all = await publishers.count();
	const followedOnly = page.getByRole('button', { name: 'Solo quelle che segui' });
	await followedOnly.click();
	await expect(page.getByText('Si è verificato un errore')).toBeVisible();
	await expect(publishers).toHaveCount(all);
	await pauseBetweenTaps(page);
	await followedOnly.click();
	await expect.poll(() => publishers.count()).toBeLessThan(all);
	await page.locator('header').getByLabel('Serie seguite').click();
	const followed = page.getByRole('button', { name: /^Non seguire/ });
	await expect(followed.first()).toBeVisible();
	const before = await followed.count();
	await service.answer({ method: 'DELETE', path: '/calendar/interests', status: 500 });
	await followed.first().click();
	await expect(page.getByText('Si è verificato un errore')).toBeVisible();
	await pauseBetweenTaps(page);
	await followed.first().click();
	await expect(followed).toHaveCount(before - 1);
});
