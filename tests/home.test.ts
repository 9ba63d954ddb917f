import { expect, faults, openSerie, test, pauseBetweenTaps, untilAnswered } from './app.ts';

const rowsCall = '/collections/home/rows';

test('all kinds of rows are loaded when they become visible', async ({ page, service }) => {
	await service.signIn(page);
	await page.goto('/home');
	const rows = page.locator('#collectionContainer [data-kind]');
	await expect(rows.first()).toBeVisible();
	const kinds = await rows.evaluateAll((list) => list.map((row) => row.dataset.kind));
	expect(new Set(kinds).size).toBeGreaterThanOrEqual(10);

	for (const [index, kind] of kinds.entries()) {
		const row = rows.nth(index);
		await row.evaluate((element) => element.scrollIntoView());
		// Some kinds of rows are empty and aren't displayed.
		if (await row.evaluate((element) => element.childElementCount === 0)) continue;
		await expect(row.locator('.skeleton'), `row ${index}, ${kind}`).toHaveCount(0);
		await expect(row.locator('img').first()).toBeAttached();
	}
	// The first rows are loaded with one request, each following row with one of its own.
	const asked = (await service.requests(rowsCall)).map(({ url }) => new URL(url, 'http://x'));
	const numbers = asked.map(({ searchParams }) => searchParams.get('row'));
	expect(numbers[0]).toBe('0');
	expect(new Set(numbers).size).toBe(numbers.length);

	await page.reload();
	await expect(rows.first()).toBeVisible();
	const again = await service.requests(`${rowsCall}?limit=3`);
	expect(again, 'the rows are kept for half an hour').toHaveLength(1);
});

test('a failed row doesn’t affect others and is retried when it becomes visible again', async ({
	page,
	service
}) => {
	await service.answer({ path: `${rowsCall}?limit=1&row=8`, ...faults.refused });
	await page.goto('/home');
	const genres = page.locator('[data-kind=carouselEntity]').first();
	const playlists = page.locator('[data-kind=carouselPlaylist]').first();
	await genres.evaluate((element) => element.scrollIntoView());
	await expect(genres).toContainText('Si è verificato un errore');
	await playlists.evaluate((element) => element.scrollIntoView());
	await expect(page.getByText('Playlist per ogni umore')).toBeVisible();

	await genres.evaluate((element) => element.scrollIntoView());
	await expect(genres).toContainText('Di che umore sei?');
});

test('a malformed record only affects its own card or row', async ({ page, service }) => {
	await service.answer({
		path: `${rowsCall}?limit=3`,
		patch: {
			'carousels.2.carousel.series.0.genres': null,
			'carousels.3': null,
			'carousels.4.carousel.filters': 'none'
		}
	});
	await service.answer({
		path: `${rowsCall}?limit=1&row=13`,
		patch: {
			'carousels.0.carousel.reviews.0.text': 5,
			'carousels.0.carousel.reviews.1.series': null
		}
	});
	await page.goto('/home');
	await expect(page.locator('[data-kind=carouselRanking] img').first()).toBeVisible();
	await expect(page.locator('[data-kind=carouselNewSeries]')).toHaveCount(0);
	const reviews = page.locator('[data-kind=carouselReview]');
	await reviews.evaluate((element) => element.scrollIntoView());
	await expect(reviews.getByRole('article').first()).toBeVisible();
});

test('a card and a URL open the series above the page', async ({ page }) => {
	await page.goto('/home?pathName=capitan-ritardo');
	await expect(page).toHaveURL('/home');
	const popup = page.getByRole('dialog');
	await expect(popup).toContainText('Capitan Ritardo');
	await page.goBack();
	await expect(popup).toBeHidden();

	await page
		.getByRole('button', { name: /^Novità La panetteria/i })
		.first()
		.click();
	await expect(popup).toContainText('La panetteria in fondo al mare');
	await page.goBack();
	await expect(popup).toBeHidden();

	const card = page.locator('[data-kind=carouselRanking] button', { hasText: 'Fuorigioco' });
	await card.click();
	await expect(popup).toContainText('Fuorigioco a Montecanapo');
	await expect(page).toHaveURL('/home');
});

test('a promoted series can be opened, and its banner reports the video usage', async ({
	page,
	service
}) => {
	await page.goto('/home');
	const banner = page.locator('[data-kind=carouselSeries]').nth(1);
	await banner.evaluate((element) => element.scrollIntoView());
	await expect(banner.getByRole('heading')).toHaveText('Club di nuoto per fantasmi');
	await banner.getByRole('button', { name: 'Inizia a leggere' }).click();
	await expect(page.getByRole('dialog')).toBeVisible();
	await page.goBack();
	await expect(page.getByRole('dialog')).toBeHidden();
	await page.getByText('Libreria').click();
	await expect(page).toHaveURL(/library/);
	await expect
		.poll(async () => (await service.requests('/banner-report')).map(({ body }) => body))
		.toContainEqual({
			played: false,
			percentageViewed: 0,
			seriesButtonClicked: true,
			seriesPath: 'club-di-nuoto-per-fantasmi'
		});
});

test('a failed series search can be retried, and a promotion contains its series', async ({
	page,
	service
}) => {
	const search = { path: '/series/search/advanced', ...faults.refused };
	await service.answer({ path: '/hashtable', times: 100, ...faults.refused });
	await service.answer(search);
	await page.goto('/home');
	const ranking = page.locator('[data-kind=carouselRanking]').first();
	await ranking.getByRole('button', { name: 'Riprova' }).click();
	await expect(ranking.locator('img').first()).toBeVisible();

	await service.answer({ ...search, times: 100 });
	const promotion = page.locator('[data-kind=carouselSeries]').nth(1);
	await promotion.evaluate((element) => element.scrollIntoView());
	const read = promotion.getByRole('button', { name: 'Inizia a leggere' });
	await expect(read).toBeVisible();
	await service.recover();
	await read.click();
	await expect(page.getByRole('dialog')).toContainText('Club di nuoto per fantasmi');
});

test('a reaction to a review is kept when its row is re-rendered', async ({ page, service }) => {
	await service.signIn(page);
	await page.goto('/home');
	const row = page.locator('[data-kind=carouselReview]');
	await row.evaluate((element) => element.scrollIntoView());
	const funny = row.getByRole('button', { name: 'Divertente' }).first();
	const before = Number((await funny.getAttribute('aria-label'))!.split(': ')[1]);
	await funny.click();
	await expect(funny).toHaveAttribute('aria-label', `Divertente: ${before + 1}`);

	await page.locator('#collectionContainer').evaluate((element) => element.scrollTo(0, 0));
	await expect(row).not.toBeInViewport();
	await row.evaluate((element) => element.scrollIntoView());
	await expect(funny).toHaveAttribute('aria-pressed', 'true');
	await pauseBetweenTaps(page);
	await funny.click();
	await expect(funny).toHaveAttribute('aria-label', `Divertente: ${before}`);
});

test('the home page keeps its state after Back and via the tab bar', async ({ page, service }) => {
	await service.signIn(page);
	await service.answer({ path: rowsCall, held: true });
	const late = page.waitForRequest(new RegExp(rowsCall));
	await page.goto('/home');
	const home = page.locator('#collectionContainer');
	await page.getByText('Menù').click();
	await expect(page).toHaveURL('/menu');
	await page.getByText('Home', { exact: true }).click();
	const card = page.locator('[data-kind=carouselNewSeries] button').first();
	await card.evaluate((element) => element.scrollIntoView({ block: 'center' }));
	const place = () => home.evaluate((element) => Math.round(element.scrollTop));
	const left = await place();
	const read = await card.elementHandle();
	await service.release();
	await untilAnswered(page, late);
	expect(await card.evaluate((now, read) => now === read, read)).toBe(true);
	const asked = (await service.requests(rowsCall)).length;

	await page.getByText('Menù').click();
	await expect(page).toHaveURL('/menu');
	await page.getByText('Home', { exact: true }).click();
	await expect(card).toBeInViewport();
	expect(await place()).toBe(left);

	await card.click();
	const popup = page.getByRole('dialog');
	await popup.getByRole('button', { name: 'Leggi' }).click();
	await expect(page).toHaveURL(/reader/);
	await page.goBack();
	await expect(card).toBeInViewport();
	await expect(popup).toBeVisible();
	await page.goBack();
	await expect(popup).toBeHidden();
	expect(await place()).toBe(left);
	expect(await service.requests(rowsCall)).toHaveLength(asked);

	// Tapping the active tab scrolls to the top.
	await page.getByText('Home', { exact: true }).click();
	await expect.poll(place).toBe(0);
});

test('changing the reading status removes the series from “Continua a leggere”', async ({
	page,
	service
}) => {
	await service.signIn(page);
	await page.goto('/home');
	const ongoing = page.locator('[data-kind=carouselPlaceholder]').first();
	await ongoing.getByRole('button', { name: 'Opzioni: Capitan Ritardo' }).click();
	await page.getByRole('button', { name: 'Scheda della serie' }).click();
	await expect(page.getByText('Informazioni')).toBeVisible();
	await page.goBack();
	await expect(page.getByRole('dialog')).toHaveCount(0);

	const serie = await openSerie(page, 'capitan-ritardo', 'Capitan Ritardo');
	await serie.getByRole('button', { name: 'In lettura' }).click();
	await page.getByRole('button', { name: 'In pausa' }).click();
	await expect(ongoing).not.toContainText('Capitan Ritardo');
	await page.goBack();
	await ongoing.getByRole('button', { name: 'Opzioni: La panetteria in fondo al mare' }).click();
	await page.getByRole('button', { name: 'Rimuovi' }).click();
	await page.getByRole('button', { name: 'Togli dalle letture in corso' }).click();
	await expect(ongoing).not.toContainText('La panetteria');
});

test('a volume’s card opens the reader, and Back restores the page’s and the row’s scroll position', async ({
	page,
	service
}) => {
	await service.signIn(page);
	await page.goto('/home');
	const volumes = page.locator('[data-kind=carouselSeries]').nth(3);
	await volumes.evaluate((element) => element.scrollIntoView());
	await volumes.getByRole('button', { name: 'Vol. 1' }).click();
	await expect(page).toHaveURL('/serie/capitan-ritardo/1/1/1/reader');
	await page.goBack();
	const row = page.locator('[data-kind=carouselPlaylist]').first();
	await row.evaluate((element) => element.scrollIntoView());
	await row.getByText('Robot con un cuore').click();
	await expect(page).toHaveURL(/playlist/);
	await page.goBack();
	await expect(row.getByText('Robot con un cuore')).toBeInViewport();
});

test('“see all” and genres open the search page with their filters, and a collection its page', async ({
	page
}) => {
	await page.goto('/home');
	await page
		.locator('[data-kind=carouselRanking]')
		.first()
		.getByRole('button', { name: 'Vedi tutte' })
		.click();
	await expect(page).toHaveURL(/\/catalog\/ranking\?.*popularity.*availability=digital/);
	await expect(page.getByText('Fuorigioco a Montecanapo')).toBeVisible();

	await page.goBack();
	const genres = page.locator('[data-kind=carouselEntity]').first();
	await genres.evaluate((element) => element.scrollIntoView());
	await genres.getByRole('button', { name: 'Avventura' }).click();
	await expect(page.getByRole('button', { name: 'Rimuovi Avventura' })).toBeVisible();

	await page.goto('/home');
	const collections = page.locator('[data-kind=carouselLink]');
	await collections.evaluate((element) => element.scrollIntoView());
	await expect(collections.getByRole('button', { name: 'Manga' })).toBeVisible();
	// Clicks by position, because clicking the button would first scroll it to the centre.
	await collections.click({ position: { x: 370, y: 200 } });
	await expect(page).toHaveURL('/collections/manga');
});
