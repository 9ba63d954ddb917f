import type { Page } from 'playwright/test';
import { expect, faults, test } from './app.ts';

const cards = (page: Page) => page.locator('section li');
const popup = (page: Page) => page.getByRole('dialog');

/** Scrolls until the list contains `count` cards. */
async function readOn(page: Page, count: number) {
	await expect(async () => {
		await cards(page).last().scrollIntoViewIfNeeded();
		expect(await cards(page).count()).toBeGreaterThanOrEqual(count);
	}).toPass();
}

test('a ranking keeps filters and scroll position after Back', async ({ page }) => {
	await page.goto('/catalog/ranking');
	await page.getByRole('tab', { name: 'Più popolari' }).tap();
	await page.getByRole('button', { name: 'Classifica per: Globale' }).tap();
	await popup(page).getByRole('tab', { name: 'Categorie' }).tap();
	await popup(page).getByRole('button', { name: 'Manga' }).tap();
	await expect(popup(page)).toBeHidden();
	await expect(page.getByRole('button', { name: 'Classifica per: Manga' })).toBeVisible();
	await expect(page.getByRole('tab', { name: 'Più popolari' })).toHaveAttribute(
		'aria-selected',
		'true'
	);
	await expect(cards(page).first()).toContainText('Manga');

	await readOn(page, 40);
	const twentieth = cards(page).nth(19);
	await twentieth.scrollIntoViewIfNeeded();
	const title = await twentieth.locator('b').innerText();
	await twentieth.getByRole('button').tap();
	await popup(page).getByText('Informazioni').tap();
	await popup(page)
		.getByRole('link', { name: /Più lette/ })
		.tap();
	await expect(page.getByRole('button', { name: 'Classifica per: Globale' })).toBeVisible();
	await expect(page.getByRole('tab', { name: 'Più lette' })).toHaveAttribute(
		'aria-selected',
		'true'
	);

	await page.goBack();
	await expect(page.getByRole('button', { name: 'Classifica per: Manga' })).toBeAttached();
	await expect(cards(page).nth(19).locator('b')).toHaveText(title);
	await expect(twentieth).toBeInViewport();
	await page.reload();
	await expect(page.getByRole('button', { name: 'Classifica per: Manga' })).toBeAttached();
});

test('a collection shows rows until a search starts, which only finds its own series', async ({
	page
}) => {
	await page.goto('/collections');
	await page.getByRole('button', { name: 'Esplora Kessandra' }).tap();
	const rows = page.locator('[data-kind]');
	await expect(rows.first()).toBeVisible();

	await page.getByRole('button', { name: 'Ricerca avanzata' }).tap();
	await popup(page).getByRole('button', { name: 'Comics' }).tap();
	await popup(page).getByText('Popolarità').tap();
	await popup(page)
		.getByRole('button', { name: /^Mostra \d+ risultati/ })
		.tap();
	// The collection's own filter must not be displayed as a removable one.
	const chip = page.getByRole('button', { name: /^Rimuovi/ });
	await expect(chip).toHaveAccessibleName('Rimuovi Comics');
	await expect(cards(page).filter({ hasText: 'Kessandra' }).first()).toBeVisible();
	await expect(rows).toHaveCount(0);

	await chip.tap();
	await expect(chip).toHaveCount(0);
	await expect(rows, 'the order is kept').toHaveCount(0);

	await page.getByRole('button', { name: 'Ricerca avanzata' }).tap();
	await popup(page).getByRole('button', { name: 'Cancella tutto' }).tap();
	await expect(rows.first()).toBeAttached();

	await page.goto('/collections/nowhere');
	await expect(page.getByText('Nessun risultato')).toBeVisible();
});

test('Back and removing the last filter return from a row’s search to the rows', async ({
	page
}) => {
	await page.goto('/collections');
	await page.getByRole('button', { name: 'Esplora Manga' }).tap();
	const scroller = page.locator('#collectionContainer');
	const place = () => scroller.evaluate(({ scrollTop }) => scrollTop);
	const showAll = page.getByRole('button', { name: /^Suona la campanella/ });
	await showAll.scrollIntoViewIfNeeded();
	const before = await place();
	expect(before).toBeGreaterThan(0);
	const chip = page.getByRole('button', { name: 'Rimuovi Scolastico' });
	const takeOffInSheet = async () => {
		await page.getByRole('button', { name: 'Ricerca avanzata' }).tap();
		await popup(page).getByRole('tab', { name: 'Sottogeneri' }).tap();
		await popup(page).getByRole('button', { name: 'Mostra tutti' }).tap();
		await popup(page).getByRole('button', { name: 'Includi Scolastico' }).tap();
		await popup(page).getByRole('button', { name: 'Cerca', exact: true }).tap();
	};
	for (const leave of [() => page.goBack(), () => chip.tap(), takeOffInSheet]) {
		await showAll.tap();
		await expect(chip).toBeVisible();
		await leave();
		await expect(showAll).toBeInViewport();
		await expect.poll(place).toBe(before);
	}
	await showAll.tap();
	await expect(chip).toBeVisible();
	await page.reload();
	await expect(showAll).toBeAttached();
	await page.goBack();
	await expect(page).toHaveURL('/collections');
});

test('filters take effect when applied and are discarded otherwise', async ({ page }) => {
	await page.goto('/catalog/editors');
	await cards(page).getByText('Casa Lanterna').tap();
	const button = page.getByRole('button', { name: 'Filtri' });
	const fantasy = popup(page).getByRole('checkbox', { name: 'Fantasy' });
	await button.tap();
	await popup(page).getByRole('button', { name: 'Generi' }).tap();
	await fantasy.check();
	await popup(page).getByRole('button', { name: 'Chiudi' }).tap();
	await expect(popup(page)).toBeHidden();
	await button.tap();
	await expect(fantasy).not.toBeChecked();
	await fantasy.check();
	await popup(page).getByRole('button', { name: 'Applica' }).tap();
	await expect(page.locator('span', { has: button })).toContainText('1');
	await expect(cards(page)).toContainText(['Sotto la neve, i draghi']);
	await expect(cards(page)).toHaveCount(1);
});

test('a publisher can be found by name and shows series and playlists', async ({
	page,
	service
}) => {
	await page.goto('/catalog/characters');
	await page.getByRole('button', { name: 'Personaggi' }).tap();
	await page.getByRole('link', { name: 'Editori' }).tap();
	await expect(cards(page).first()).toContainText('Caffè Notturno');
	await page.getByRole('button', { name: 'A - Z' }).tap();
	await popup(page).getByText('Z - A').tap();
	await expect(cards(page).first()).toContainText('Zenzero Fumetti');

	await service.answer({ path: '/search/editors', ...faults.refused });
	await page.getByPlaceholder('Cerca un editore').fill('lant');
	await page.getByRole('button', { name: 'Riprova' }).tap();
	await service.answer({ path: '/editors/', ...faults.refused });
	await cards(page).getByText('Casa Lanterna').tap();
	await page.getByRole('button', { name: 'Riprova' }).tap();
	await expect(page.getByText('Avventure a colori')).toBeVisible();

	await page.getByPlaceholder('Cerca').fill('kess');
	await expect(cards(page).first()).toContainText('Kessandra');
	await page.getByRole('tab', { name: 'Playlist' }).tap();
	await expect(cards(page)).toHaveText([/Cantieri aperti/, /Cuori/, /Polvere/]);
	await page.getByRole('button', { name: 'Filtri' }).tap();
	await popup(page).getByText('Z - A').tap();
	await popup(page).getByRole('button', { name: 'Applica' }).tap();
	await expect(cards(page)).toHaveText([/Polvere/, /Cuori/, /Cantieri/]);
	await page.getByPlaceholder('Cerca').fill('cuori');
	await expect(cards(page)).toHaveText([/Cuori/]);
	await page.getByRole('button', { name: 'Visualizzazione: Griglia' }).tap();
	await expect(page.getByRole('button', { name: 'Visualizzazione: Righe' })).toBeVisible();
	await page.getByRole('tab', { name: 'Info' }).tap();
	await expect(page.getByPlaceholder('Cerca')).toHaveValue('');

	await page.getByRole('button', { name: 'Indietro' }).tap();
	await expect(cards(page)).toHaveText([/Casa Lanterna/]);
	await expect(page.getByPlaceholder('Cerca un editore')).toHaveValue('lant');
});

test('the partner’s series can be searched if its sections fail to load', async ({
	page,
	service
}) => {
	await service.answer({ path: '/mirovale?', times: 2, ...faults.refused });
	await page.goto('/catalog/mirovale');
	const retry = page.getByRole('button', { name: 'Riprova' });
	await expect(retry).toBeVisible();
	await page.getByPlaceholder('Cerca').fill('principessa');
	await expect(cards(page)).toContainText(['Principessa in prova']);
	await page.getByPlaceholder('Cerca').fill('');
	await retry.tap();
	await retry.tap();
	await expect(page.getByRole('heading', { name: 'In vetrina' })).toBeVisible();
});
