import type { Page } from 'playwright/test';
import { expect, faults, openSerie, signInByForm, test, untilAnswered } from './app.ts';

const fieldOf = (page: Page) => page.getByPlaceholder('Cerca per titolo o per autore');
const countOf = (page: Page) => page.getByText(/^\d+ serie$/);
const titles = (page: Page) => page.locator('section li button');

test('search results update while typing and are kept after reading a series', async ({
	page,
	service
}) => {
	test.slow();
	// With reduced motion, all results must be displayed immediately.
	await page.emulateMedia({ reducedMotion: 'reduce' });
	await service.signIn(page);
	await page.goto('/search');
	await expect(page.getByText('In promozione')).toBeVisible();
	await fieldOf(page).pressSequentially('il');
	await expect(titles(page).first()).toContainText(/\bil/i);
	// More than the 20 results that are rendered first.
	await expect.poll(async () => parseInt(await countOf(page).innerText())).toBeGreaterThan(20);

	const scroller = page.locator('section').locator('..');
	const scrollTo = (top: number) =>
		scroller.evaluate((element, top) => ((element.scrollTop = top), element.scrollTop), top);
	await expect.poll(() => scrollTo(3000)).toBe(3000);
	await page.touchscreen.tap(195, 400);
	const popup = page.locator('[role=dialog]:not([inert])');
	await popup.getByRole('button', { name: /^(Leggi|Inizia|Continua)/ }).tap();
	await expect(fieldOf(page)).not.toBeAttached();
	await page.goBack();
	await expect(fieldOf(page)).toHaveValue('il');
	await expect(popup).toBeVisible();
	await page.goBack();
	await expect(popup).toBeHidden();
	await expect.poll(() => scroller.evaluate(({ scrollTop }) => scrollTop)).toBe(3000);

	const asked = await service.requests('/series/search');
	await fieldOf(page).fill('capitan ri');
	await expect(titles(page).first()).toContainText('Capitan Ritardo');
	expect(await service.requests('/series/search')).toHaveLength(asked.length);

	await page.getByRole('tab', { name: 'Esplora' }).tap();
	await expect(page.getByText('/ Serie')).toBeVisible();
	await page.getByRole('button', { name: 'Manga', exact: true }).tap();
	await expect(page.getByRole('button', { name: 'Rimuovi Manga' })).toBeVisible();
});

test('the search offers paper editions if no digital one matches', async ({ page }) => {
	await page.goto('/search');
	await fieldOf(page).fill('lettere a una balena');
	await fieldOf(page).press('Enter');
	await expect(fieldOf(page)).not.toBeFocused();
	await expect(page.getByText('Nessun risultato')).toBeVisible();
	const onPaper = page.getByRole('button', { name: 'Vedi anche su carta (1)' });
	await expect(onPaper).toBeVisible();
	await fieldOf(page).fill('letere a una balenna');
	await expect(page.getByText('Nessun risultato per “letere')).toBeVisible();
	await onPaper.tap();
	await expect(titles(page).first()).toContainText('Lettere a una balena');

	const button = (name: string) => page.getByRole('button', { name, exact: true });
	await button('Home').tap();
	await button('Cerca').tap();
	await page.getByRole('tab', { name: 'Fumetti' }).tap();
	await button('Digitale').tap();
	await page.goBack();
	await expect(fieldOf(page)).not.toBeAttached();
	await page.goBack();
	await expect(titles(page).first()).toContainText('Lettere a una balena');
	await expect(button('Tutti')).toHaveAttribute('aria-pressed', 'true');
	await button('Digitale').tap();
	await expect(page.getByText('Nessun risultato')).toBeVisible();
	await button('Cartaceo').tap();
	await expect(titles(page).first()).toContainText('Lettere a una balena');
});

test('only the latest search is displayed, and a failed one can be retried', async ({
	page,
	service
}) => {
	const call = '/search/editors';
	await page.goto('/search');
	await page.getByRole('tab', { name: 'Editori' }).tap();
	await expect(page.getByText('Caffè Notturno')).toBeVisible();
	await service.answer({ path: call, held: true });
	const first = page.waitForRequest(/search\/editors/);
	// Typing letter by letter could leave a throttled request pending, which would receive the refusal below.
	await fieldOf(page).fill('t');
	await first;
	await fieldOf(page).fill('tuonoblu');
	const found = page.getByRole('tabpanel', { name: 'Editori' }).locator('li');
	await expect(found).toHaveText([/Tuonoblu/]);
	await service.release();
	await untilAnswered(page, first);
	await expect(found).toHaveText([/Tuonoblu/]);

	await service.answer({ path: call, ...faults.refused });
	await fieldOf(page).fill('hoshi');
	await page.getByRole('button', { name: 'Riprova' }).tap();
	await found.getByText('Hoshimori').tap();
	await expect(page.getByRole('button', { name: 'Rimuovi Hoshimori' })).toBeVisible();
	await page.goBack();
	await expect(found).toHaveText([/Hoshimori/]);
});

test('a URL opens a search with filters that can be removed individually', async ({ page }) => {
	await page.goto(
		'/advanced-search?category=Manga&genre_not=Horror|Western&author=C%23%20%26%20Co&x=1'
	);
	const chips = page.getByRole('button', { name: /^Rimuovi/ });
	await expect(chips).toHaveCount(4);
	await expect(page.getByText('C# & Co')).toBeVisible();
	await expect(page.getByText('Nessun risultato')).toBeVisible();
	await expect(page).toHaveURL(/advanced-search$/);
	await page.getByRole('button', { name: 'Rimuovi C# & Co' }).tap();
	const count = countOf(page);
	const before = parseInt(await count.innerText());

	await page.getByRole('button', { name: 'Ricerca avanzata' }).tap();
	const sheet = page.getByRole('dialog', { name: 'Ricerca avanzata' });
	await sheet.getByRole('button', { name: 'Includi Fantasy' }).tap();
	const show = sheet.getByRole('button', { name: /^Mostra \d/ });
	await expect(show).not.toHaveText(new RegExp(`\\b${before}\\b`));
	const inGenre = (await show.textContent())!;
	await sheet.getByRole('button', { name: 'Completate' }).tap();
	await expect(show).not.toHaveText(inGenre);
	await sheet.getByText('Z-A').tap();
	const after = (await show.innerText()).match(/\d+/)![0];
	await show.tap();
	await expect(sheet).toBeHidden();
	await expect(count).toHaveText(`${after} serie`);
	await expect(titles(page).first()).toContainText(/^\W*[P-Z]/);

	await page.getByRole('button', { name: /Scopri la raccolta Manga/ }).tap();
	await expect(page).toHaveURL(/collections\/manga$/);
	await page.goBack();
	await expect(count).toHaveText(`${after} serie`);
	await page.getByRole('button', { name: 'Cartaceo', exact: true }).tap();
	await expect(count).not.toHaveText(`${after} serie`);
});

test('cards of a long list are removed from memory when they are scrolled away', async ({
	page
}) => {
	const browser = await page.context().newCDPSession(page);
	await browser.send('Performance.enable');
	const countNodes = async () => {
		await browser.send('HeapProfiler.collectGarbage');
		const { metrics } = await browser.send('Performance.getMetrics');
		return metrics.find(({ name }) => name === 'Nodes')!.value;
	};
	await page.goto('/advanced-search');
	const cards = page.locator('section li');
	await expect(cards.first().locator('img')).toBeVisible();
	const before = await countNodes();
	await expect(async () => {
		await cards.last().scrollIntoViewIfNeeded();
		expect(await cards.count()).toBeGreaterThan(80);
	}).toPass();
	await cards.first().evaluate(async (first) => {
		const last = first.parentElement!.lastElementChild!;
		for (let count = 0; count < 10; count++) {
			for (const card of [last, first]) {
				card.scrollIntoView();
				while (!card.querySelector('img')) await new Promise(requestAnimationFrame);
			}
		}
	});
	await expect.poll(countNodes).toBeLessThan(3 * before);
});

test('Back returns to the first search after following a link to another one', async ({ page }) => {
	await page.goto('/advanced-search?category=Manga');
	const chips = page.getByRole('button', { name: /^Rimuovi/ });
	await expect(chips).toHaveCount(1);
	const found = page.locator('section li');
	await expect(async () => {
		await found.last().scrollIntoViewIfNeeded();
		expect(await found.count()).toBeGreaterThan(80);
	}).toPass();
	const eightieth = found.nth(79);
	await eightieth.scrollIntoViewIfNeeded();
	const popup = await openSerie(page, 'capitan-ritardo', 'Capitan Ritardo');
	await popup.getByRole('button', { name: 'Altro' }).first().tap();
	await popup.getByRole('link', { name: 'Azione' }).tap();
	await expect(popup).toBeHidden();
	await expect(chips).toHaveCount(2);
	await page.goBack();
	await expect(popup).toBeVisible();
	await expect(chips).toHaveCount(1);
	await expect(eightieth).toBeInViewport();
});

test('Back, Forward and a reload restore each search', async ({ page }) => {
	const isShown = async (publisher: string) => {
		await expect(page).toHaveURL('/advanced-search');
		const chips = page.getByRole('button', { name: /^Rimuovi/ });
		await expect(chips).toHaveCount(1);
		await expect(chips).toHaveAccessibleName(`Rimuovi ${publisher}`);
	};
	const searchOf = async (publisher: string) => {
		await page.getByRole('tab', { name: 'Editori' }).tap();
		await page.locator('section li').getByText(publisher).tap();
		await isShown(publisher);
	};
	await page.goto('/search');
	await searchOf('Hoshimori');
	await page.getByText('Cerca', { exact: true }).tap();
	await searchOf('Caffè Notturno');

	await page.goBack();
	await expect(page).toHaveURL('/search');
	await page.goBack();
	await isShown('Hoshimori');
	await page.reload();
	await isShown('Hoshimori');
	await page.goForward();
	await expect(page).toHaveURL('/search');
	await page.goForward();
	await isShown('Caffè Notturno');
});

test('users and playlists can be found, and users opened again from the history', async ({
	page
}) => {
	await page.goto('/search');
	await page.getByRole('tab', { name: 'Playlist' }).tap();
	await fieldOf(page).fill('robot con');
	await expect(page.locator('section li').first()).toContainText('Robot con');
	await page.getByRole('tab', { name: 'Utenti' }).tap();
	await fieldOf(page).fill('ondina');
	const found = page.locator('section li');
	await expect(found).toHaveText([/ondina/]);
	await found.getByRole('button').tap();
	await expect(page).toHaveURL('/profile/@ondina');
	await page.goBack();
	await page.getByRole('tab', { name: 'Esplora' }).tap();
	await page.getByRole('button', { name: 'ondina / Utente' }).tap();
	await expect(page).toHaveURL('/profile/@ondina');
});

test('the search uses the service without a local index, and shows an error if that fails', async ({
	page,
	service
}) => {
	await service.answer({ path: '/hashtable', times: 99, status: 500 });
	await service.answer({ path: '/series/search/advanced', times: 99, status: 500 });
	await page.goto('/search');
	await fieldOf(page).fill('capitan');
	const retry = page.getByRole('button', { name: 'Riprova' });
	await expect(retry).toBeVisible();
	await service.recover();
	await service.answer({ path: '/hashtable', times: 99, status: 500 });
	await retry.tap();
	await expect(titles(page).filter({ hasText: 'Capitan Ritardo' })).toBeVisible();
});

test('a search is kept after signing in and after a reload', async ({ page }) => {
	await page.goto('/search');
	const field = page.getByPlaceholder(/^Cerca/).first();
	await field.fill('luna');
	const serie = await openSerie(page, 'capitan-ritardo', 'Capitan Ritardo');
	await serie.getByRole('button', { name: 'Libreria' }).click();
	await signInByForm(page);
	await expect(page.locator('input[name=password]')).toHaveCount(0);
	await expect(field).toHaveValue('luna');
	await page.reload();
	await expect(field).toHaveValue('luna');
	await page.getByRole('button', { name: 'Ricerca avanzata' }).tap();
	await expect(page).toHaveURL('/advanced-search');
	await expect(field).toHaveValue('luna');
});
