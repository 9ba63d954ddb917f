import type { Page } from 'playwright/test';
import { expect, openSerie, signInByForm, test } from './app.ts';

const cards = (page: Page) => page.locator('section li');
const popup = (page: Page) => page.getByRole('dialog');
const tabBar = (page: Page) => page.locator('footer');

async function showRows(page: Page) {
	await page.getByRole('button', { name: 'Visualizzazione' }).tap();
	await popup(page).getByRole('tab', { name: 'Righe' }).tap();
	await expect(popup(page)).toBeHidden();
}

test('library filters are kept until the user leaves the library', async ({ page, service }) => {
	await service.signIn(page);
	await page.goto('/library/serie');
	await showRows(page);
	await page.getByRole('button', { name: 'Filtri' }).tap();
	await popup(page).getByText('Ultime aggiunte').tap();
	await popup(page).getByText('In pausa').tap();
	await popup(page).getByRole('button', { name: 'Applica' }).tap();
	await expect(cards(page).filter({ hasNotText: 'In pausa' })).toHaveCount(0);
	await page.getByPlaceholder('Cerca una serie').fill('kitsune');
	await expect(cards(page)).toHaveText([/Kitsune & Associati/]);

	await page.getByRole('button', { name: 'Downloads' }).tap();
	await expect(page).toHaveURL('/download');
	await page.goBack();
	await expect(cards(page)).toHaveText([/Kitsune & Associati.*In pausa/s]);
	await expect(page.getByPlaceholder('Cerca una serie')).toHaveValue('kitsune');
	await page.reload();
	await expect(page.getByText('Kitsune & Associati')).toBeVisible();
	await expect(cards(page)).toHaveCount(1);

	await page.getByRole('button', { name: 'Opzioni' }).tap();
	await popup(page).getByRole('button', { name: 'Letture e generi' }).tap();
	await page.getByRole('link', { name: /^Commedia/ }).tap();
	await expect(page).toHaveURL('/library/home/Commedia');
	await expect(page.getByPlaceholder('Cerca una serie')).toHaveValue('');
	await expect.poll(() => cards(page).count()).toBeGreaterThan(3);
	await page.getByRole('link', { name: 'Generi' }).tap();
	await expect(page.getByText('Le tue serie divise per genere')).toBeVisible();
});

test('each format is loaded once, and further pages keep the sort order', async ({
	page,
	service
}) => {
	await service.signIn(page);
	await page.goto('/library/serie?tab=digital');
	await expect(cards(page).first()).toBeVisible();
	await page.getByRole('tab', { name: 'Cartaceo' }).tap();
	await expect(cards(page).getByText('Lettere a una balena')).toBeVisible();
	await page.getByRole('tab', { name: 'Digitale' }).tap();
	await expect(async () => {
		await cards(page).last().scrollIntoViewIfNeeded();
		expect(await cards(page).count()).toBeGreaterThan(48);
	}).toPass();
	const titles = await cards(page).allInnerTexts();
	const plain = titles.filter(Boolean);
	expect(new Set(plain).size).toBe(plain.length);
	const calls = await service.requests('/users/lettore/library/digital');
	expect(calls.filter(({ url }) => !url.includes('lastItemId'))).toHaveLength(1);
});

test('the library and series pages stay in sync', async ({ page, service }) => {
	await service.signIn(page);
	await page.goto('/library/serie');
	await showRows(page);
	const row = cards(page).filter({ hasText: 'Club di nuoto per fantasmi' });
	await row.tap();
	const serie = page.getByRole('dialog', { name: 'Club di nuoto per fantasmi' });
	await serie.getByRole('button', { name: 'In lettura' }).tap();
	await popup(page).getByRole('button', { name: 'Abbandonata' }).tap();
	await expect(serie.getByRole('button', { name: 'Abbandonata' })).toBeVisible();
	await expect(row).toContainText('Abbandonata');
	await serie.getByRole('button', { name: 'Libreria' }).tap();
	await popup(page).getByRole('switch', { name: 'Digitale' }).tap();
	await popup(page).getByRole('button', { name: 'Rimuovi' }).tap();
	await expect(row).toHaveCount(0);
	await page.goBack();
	await page.goBack();

	const added = cards(page).filter({ hasText: 'Ferro e cannella' });
	await expect(added).toHaveCount(0);
	const other = await openSerie(page, 'ferro-e-cannella', 'Ferro e cannella');
	await other.getByRole('button', { name: 'Libreria' }).tap();
	await popup(page).getByRole('switch', { name: 'Digitale' }).tap();
	await expect(added).toHaveCount(1);
});

test('guests see an introduction, and the library after signing in', async ({ page }) => {
	await page.goto('/home');
	await tabBar(page).getByRole('button', { name: 'Libreria' }).tap();
	await expect(page.getByText('Riempi la libreria')).toHaveCSS('font-weight', '700');
	await page.goto('/library/serie?tab=paper');
	await page.getByRole('button', { name: 'Accedi' }).tap();
	await signInByForm(page);
	await expect(cards(page).getByText('Lettere a una balena')).toBeVisible();

	await page.goto('/library?user=miele_e_mecha');
	await expect(page.getByRole('heading', { name: 'La libreria di miele_e_mecha' })).toBeVisible();
	await expect(cards(page).first()).toBeVisible();
	await tabBar(page).getByRole('button', { name: 'Libreria' }).tap();
	await expect(page).toHaveURL('/library');
});

for (const [username, answer] of Object.entries({
	umberto_umlaut: 'Questo profilo è privato',
	nessuno: 'Nessun risultato'
})) {
	test(`the library of ${username} isn't shown: ${answer}`, async ({ page }) => {
		await page.goto(`/library?user=${username}`);
		await expect(page.getByText(answer)).toBeVisible();
	});
}

test('the library’s initial view can be configured', async ({ page, service }) => {
	await service.signIn(page);
	await page.goto('/library');
	await page.getByRole('button', { name: 'Opzioni' }).tap();
	await popup(page).getByRole('button', { name: 'Personalizza' }).tap();
	await popup(page).getByRole('tab', { name: 'Cartaceo' }).tap();
	await popup(page).getByRole('tab', { name: 'Righe' }).tap();
	await popup(page).getByText('Stato di lettura').tap();
	await page.goBack();
	await expect(popup(page)).toBeHidden();
	await page.goto('/library');
	await expect(page.getByRole('tab', { name: 'Cartaceo' })).toHaveAttribute(
		'aria-selected',
		'true'
	);
	await expect(cards(page).first()).toContainText('Cartacei');
	await expect(cards(page).getByText('In lettura')).toHaveCount(0);
});
