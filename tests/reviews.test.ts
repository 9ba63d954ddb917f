import type { Page } from 'playwright/test';
import { expect, openSerie, pauseBetweenTaps, signInByForm, test, untilAnswered } from './app.ts';

const TEXT = 'Arriva sempre dopo, ma arriva. '.repeat(5);

async function openReviews(page: Page) {
	const serie = await openSerie(page, 'capitan-ritardo', 'Capitan Ritardo');
	await serie.getByRole('button', { name: 'Recensioni 2' }).click();
	const reviews = page.getByRole('dialog', { name: /Capitan Ritardo Recensioni/ });
	await expect(reviews.getByText('Medicina per le giornate storte')).toBeVisible();
	return reviews;
}

const card = (page: Page, title: string) => page.getByRole('article').filter({ hasText: title });
const fullReview = (page: Page) =>
	page.getByRole('dialog').filter({ has: page.getByRole('button', { name: 'Menù' }) });
const writer = (page: Page) => page.getByRole('dialog', { name: 'Scrivi una recensione' });

async function write(page: Page, title: string) {
	await page.getByRole('button', { name: 'Scrivi una recensione' }).click();
	await writer(page).getByRole('slider').fill('9');
	await writer(page).getByLabel('Titolo').fill(title);
	await writer(page).getByLabel('Cosa ti ha colpito?').fill(TEXT);
}

async function closeTop(page: Page) {
	const dialogs = page.getByRole('dialog');
	const open = await dialogs.count();
	await page.keyboard.press('Escape');
	await expect(dialogs).toHaveCount(open - 1);
}

async function choose(page: Page, option: string) {
	await fullReview(page).getByRole('button', { name: 'Menù' }).click();
	await page.getByRole('button', { name: option, exact: true }).click();
}

test('writing, editing and deleting a review updates all lists', async ({ page, service }) => {
	await service.signIn(page);
	const reviews = await openReviews(page);
	await write(page, 'Mai in orario');
	await page.getByRole('button', { name: 'Pubblica', exact: true }).click();
	await expect(page.getByRole('heading', { name: 'Recensione pubblicata' })).toBeVisible();
	await closeTop(page);
	await expect(card(page, 'Mai in orario')).toContainText('9');

	await reviews.getByRole('button', { name: /La mia recensione/ }).click();
	await choose(page, 'Modifica');
	await writer(page).getByRole('slider').fill('4');
	await writer(page).getByLabel('Titolo').fill('Sempre in ritardo');
	await page.getByRole('button', { name: 'Pubblica', exact: true }).click();
	await expect(page.getByRole('heading', { name: 'Recensione modificata' })).toBeVisible();
	await closeTop(page);
	await expect(page.getByRole('heading', { name: 'Sempre in ritardo' }).last()).toBeVisible();
	await closeTop(page);
	await expect(card(page, 'Sempre in ritardo')).toContainText('4');

	// The vote is also displayed in the series popup, where it can be changed without opening the review.
	await closeTop(page);
	await page.getByRole('button', { name: 'Voto: 4' }).click();
	const vote = page.getByRole('dialog', { name: 'Che voto le dai?' });
	await vote.getByRole('slider').fill('7');
	await vote.getByRole('button', { name: 'Vota' }).click();
	await expect(page.getByRole('button', { name: 'Voto: 7' })).toBeVisible();
	await page.getByRole('button', { name: 'Recensioni 3' }).click();
	await expect(card(page, 'Sempre in ritardo')).toContainText('7');

	await card(page, 'Sempre in ritardo').getByRole('button').first().click();
	await choose(page, 'Cancella');
	await page.getByRole('button', { name: 'Cancella recensione' }).click();
	await expect(page.getByText('Recensione cancellata')).toBeVisible();
	await expect(card(page, 'Sempre in ritardo')).toHaveCount(0);
	await expect(reviews.getByRole('button', { name: /La mia recensione/ })).toHaveCount(0);
	await expect(reviews).toBeVisible();
});

test('a review’s draft survives Back, a reload and a failure until it is discarded', async ({
	page,
	service
}) => {
	await service.signIn(page);
	await openReviews(page);
	await write(page, 'Mai in orario');
	await page.goBack();
	await expect(writer(page)).toHaveCount(0);
	await page.reload();
	await openReviews(page);
	await page.getByRole('button', { name: 'Scrivi una recensione' }).click();
	await expect(writer(page).getByLabel('Titolo')).toHaveValue('Mai in orario');
	await expect(writer(page).getByRole('slider')).toHaveValue('9');

	await service.answer({ method: 'POST', path: '/social/v1/reviews', status: 500, body: 'DOWN' });
	await page.getByRole('button', { name: 'Pubblica', exact: true }).click();
	await expect(page.getByText('Si è verificato un errore')).toBeVisible();
	await expect(writer(page)).toContainText(TEXT.trim());

	await writer(page).getByRole('button', { name: 'Chiudi' }).click();
	await page.getByRole('button', { name: 'Esci' }).click();
	await expect(writer(page)).toHaveCount(0);
	await page.getByRole('button', { name: 'Scrivi una recensione' }).click();
	await expect(writer(page).getByLabel('Titolo')).toHaveValue('');
	// Text beyond the maximum length is rejected.
	await writer(page).getByLabel('Cosa ti ha colpito?').fill(TEXT.repeat(99));
	await expect(page.getByText('Il testo può avere 10000 caratteri')).toBeVisible();
});

test('a review written on another device can be edited and opened', async ({ page, service }) => {
	await service.signIn(page);
	await openReviews(page);
	const review = { pathName: 'capitan-ritardo', vote: 8, title: 'In treno', text: TEXT };
	await service.callAs('lettore', 'POST', '/social/v1/reviews', review);
	await page.getByRole('button', { name: 'Scrivi una recensione' }).click();
	await expect(writer(page).getByLabel('Titolo')).toHaveValue('In treno');

	// The list doesn't contain the review yet.
	await closeTop(page);
	await page.getByRole('button', { name: /La mia recensione/ }).click();
	await expect(fullReview(page).getByRole('button', { name: 'Capitan Ritardo' })).toBeVisible();
});

test('a reaction updates all cards immediately and is rolled back on failure', async ({
	page,
	service
}) => {
	await service.signIn(page);
	await openReviews(page);
	const review = card(page, 'Medicina per le giornate storte');
	const useful = review.getByRole('button', { name: /^Utile/ });
	const funny = review.getByRole('button', { name: /^Divertente/ });
	await expect(useful).toHaveAccessibleName('Utile: 6');

	await service.answer({ path: '/reactions/reviews', held: true });
	const reaction = page.waitForRequest((request) => request.postData()?.includes('funny') ?? false);
	await review.getByRole('button', { name: /^Mi piace/ }).click();
	// The reaction can be changed while a request is pending.
	await funny.click();
	await expect(funny).toHaveAccessibleName('Divertente: 4');
	await expect(useful).toHaveAccessibleName('Utile: 5');
	await service.release();
	await untilAnswered(page, reaction);

	await service.answer({ path: '/reactions/reviews', status: 500, body: 'DOWN' });
	await funny.click();
	await expect(page.getByText('Si è verificato un errore')).toBeVisible();
	await expect(funny).toHaveAccessibleName('Divertente: 4');

	await review.getByRole('button').first().click();
	const full = fullReview(page);
	await pauseBetweenTaps(page);
	await full.getByRole('button', { name: 'Mi piace: 4' }).click();
	await expect(full.getByRole('button', { name: 'Mi piace: 5' })).toBeVisible();
	await closeTop(page);
	await expect(funny).toHaveAccessibleName('Divertente: 3');

	// The reaction is removed on another device.
	const { url } = (await service.requests('/reactions/reviews')).at(-1)!;
	await service.callAs('lettore', 'DELETE', url);
	await closeTop(page);
	await page.getByRole('button', { name: 'Recensioni 2' }).click();
	await expect(review.getByRole('button', { name: 'Mi piace: 4' })).toBeVisible();
});

test('guests can read reviews, and sign in to write, react or report', async ({ page }) => {
	await openReviews(page);
	const review = card(page, 'Medicina per le giornate storte');
	const signIn = page.getByRole('dialog').filter({ hasText: 'Accedi' });
	await review.getByRole('button', { name: /^Utile/ }).click();
	await expect(signIn).toBeVisible();
	await page.goBack();
	await expect(signIn).toHaveCount(0);
	await page.getByRole('button', { name: 'Scrivi una recensione' }).click();
	await expect(signIn).toBeVisible();
	await page.goBack();
	await expect(signIn).toHaveCount(0);
	await review.getByRole('button').first().click();
	await choose(page, 'Segnala');
	await expect(signIn).toBeVisible();
	await page.goBack();
	await expect(signIn).toHaveCount(0);
	await closeTop(page);

	// The list keeps its scroll position.
	await page.setViewportSize({ width: 390, height: 500 });
	const useful = page
		.getByRole('article')
		.last()
		.getByRole('button', { name: /^Utile/ });
	await useful.click();
	const refresh = page.waitForRequest(/reviews\/all/);
	await signInByForm(page);
	await untilAnswered(page, refresh);
	await expect(useful).toBeInViewport();

	// The same popup can be opened again from the series of a review, and has its own position there.
	await card(page, 'Medicina').getByRole('button').first().click();
	await fullReview(page).getByRole('button', { name: 'Capitan Ritardo' }).click();
	await page.getByRole('button', { name: 'Recensioni 2' }).click();
	const reviews = page.getByRole('dialog', { name: /Capitan Ritardo Recensioni/ });
	await reviews.getByRole('button', { name: /^Il combattimento/ }).click();
	await expect(fullReview(page)).toBeVisible();
	for (let step = 0; step < 4; step++) await page.goBack();
	await expect(useful).toBeInViewport();
});

test('a review supports only emphasis and headings', async ({ page, service }) => {
	const script = 'document.title = `taken`';
	await service.answer({
		path: '/reviews/all',
		times: 9,
		patch: {
			'page.0.title': `<img src=x onerror="${script}">Titolo`,
			'page.0.user.username': '<b>chi</b>\u202e',
			'page.0.text':
				`<h2>Ecco</h2><b class="fixed inset-0" style="position:fixed;inset:0">forte</b>` +
				`<img src=x onerror="${script}"><svg onload="${script}"><iframe src="//evil.example">` +
				`<a href=" java\tscript:${script}">qui</a><a href="//evil.example">là</a>` +
				`<form action="//evil.example"><input name=password></form><p><b><i>rotto`
		}
	});
	await openReviews(page);
	const first = page.getByRole('article').first();
	await expect(first).toContainText('<img src=x');
	await first.getByRole('button').first().click();
	const full = fullReview(page);
	await expect(full.getByRole('heading', { name: 'Ecco' })).toBeVisible();
	await expect(full).toContainText('<b>chi</b>');
	const foreign = full.locator('.rich-text');
	await expect(foreign.locator('img, svg, iframe, a, form, input, [class], [style]')).toHaveCount(
		0
	);
	await expect(page).not.toHaveTitle('taken');
});
