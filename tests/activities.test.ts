import type { Page } from 'playwright/test';
import { expect, fromPhone, test } from './app.ts';

const popup = (page: Page) => page.getByRole('dialog');
const entries = (page: Page) => page.locator('section li');

test('the activity list filters by series, keeps the filter after Back, and removes a deleted review', async ({
	page,
	service
}) => {
	await service.signIn(page);
	await page.goto('/profile/@lettore');
	await page.getByRole('link', { name: 'Attività' }).tap();
	await expect(async () => {
		await entries(page).last().scrollIntoViewIfNeeded();
		expect(await entries(page).count()).toBeGreaterThan(40);
	}, 'further pages are loaded').toPass();
	const finder = page.getByPlaceholder('Cerca una serie');
	const found = page.getByRole('list', { name: 'Cerca una serie' }).getByRole('button');
	await finder.fill('a');
	await expect(found).toHaveCount(5);
	await finder.fill('nonna');
	await page.getByRole('button', { name: 'Nonna Dinamite', exact: true }).tap();
	expect(await service.requests('/series/search')).toHaveLength(2);
	await expect(entries(page).filter({ hasNotText: 'Nonna Dinamite' })).toHaveCount(0);
	await page.getByRole('button', { name: 'Filtri' }).tap();
	await popup(page).getByText('Contributi').tap();
	await popup(page).getByRole('button', { name: 'Applica' }).tap();
	await expect(entries(page)).toHaveText([/Hai recensito Nonna Dinamite/]);

	await entries(page).getByRole('button').tap();
	await popup(page).getByRole('link', { name: '@lettore' }).tap();
	await expect(page).toHaveURL('/profile/@lettore');
	await expect(popup(page)).toHaveCount(0);
	await page.goBack();
	await expect(popup(page)).toContainText('Da leggere tutto insieme');
	await page.goBack();
	await page.reload();
	await entries(page).getByRole('button').tap();
	await popup(page).getByRole('button', { name: 'Menù' }).tap();
	await popup(page).getByRole('button', { name: 'Cancella', exact: true }).tap();
	await popup(page).getByRole('button', { name: 'Cancella recensione' }).tap();
	await expect(page.getByText('Nessun risultato')).toBeVisible();
	await page.getByRole('button', { name: /^Rimuovi / }).tap();
	await expect.poll(() => entries(page).count()).toBeGreaterThan(1);
});

test('an activity opens its series or review, unless that was deleted', async ({
	page,
	service
}) => {
	await service.answer({ path: '/main/v1/reviews/', status: 404, body: 'GONE' });
	await page.goto('/profile/@balena_azzurra/activities');
	await entries(page).filter({ hasText: 'Ha aggiunto Le radici di Monte Giada' }).tap();
	await expect(page.getByRole('dialog', { name: 'Le radici di Monte Giada' })).toBeVisible();
	await page.goBack();
	await expect(popup(page)).toHaveCount(0);
	const review = entries(page).filter({ hasText: 'Ha recensito' }).first();
	await review.tap();
	await expect(page.getByText('Non è più disponibile')).toBeVisible();
	await expect(popup(page)).toHaveCount(0);
	await review.tap();
	await expect(popup(page)).toContainText('@balena_azzurra');
});

test('a banned user sees the reason in the activity list', async ({ page, service }) => {
	await service.signIn(page, 'troll_sospeso@example.com');
	await page.goto('/settings/activities');
	await page.getByRole('button', { name: /^Attività di sistema/ }).tap();
	await entries(page).filter({ hasText: 'bannato' }).tap();
	await expect(popup(page)).toContainText('Spoiler reiterati');
	await page.goBack();
	await expect(popup(page)).toHaveCount(0);
	await page.goBack();
	await expect(page.getByText('Quello che gli altri vedono')).toBeVisible();
});

test('a past ban is also displayed on the page with all settings', async ({ page, service }) => {
	await service.signIn(page);
	// The first tab must not wait for requests of other tabs.
	await service.answer({ path: '/users/socials', unanswered: true });
	await page.goto('/settings');
	await page.getByRole('button', { name: 'Il tuo account' }).tap();
	await expect(page.getByRole('heading', { name: 'Tipo di profilo' }).first()).toBeVisible();
	await page.getByRole('tab', { name: 'Sistema' }).tap();
	await page.getByRole('button', { name: /bannato/ }).tap();
	await expect(popup(page)).toContainText('Fino al');
	await fromPhone(page, 'back');
	await expect(popup(page)).toHaveCount(0);
});

test('a user’s contributions can be searched, sorted and reacted to', async ({ page, service }) => {
	await service.signIn(page);
	await page.goto('/profile/@lettore/contributions?tab=reviews');
	const cards = page.locator('article');
	await expect(cards.first()).toContainText('Nonna Dinamite');
	await page.getByRole('button', { name: 'Ordina per' }).tap();
	await popup(page).getByText('Meno recenti').tap();
	await expect(popup(page)).toHaveCount(0);
	await expect(cards.first()).not.toContainText('Nonna Dinamite');
	await page.getByPlaceholder('Cerca').fill('tutto insieme');
	await expect(cards).toHaveText([/Nonna Dinamite/]);

	await cards.getByRole('button', { name: 'Aggiungi una reazione' }).tap();
	await cards.getByRole('button', { name: 'Divertente' }).tap();
	const reactions = cards.getByText('2', { exact: true });
	await expect(reactions).toBeVisible();
	await page.reload();
	await expect(reactions).toBeVisible();
	await page.getByRole('tab', { name: 'Commenti' }).tap();
	await expect(page).toHaveURL(/tab=comments/);
	await page.getByPlaceholder('Cerca').fill('');
	await expect(cards.first()).toContainText('La spadaccina miope');
});
