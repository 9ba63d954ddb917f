import type { Locator } from 'playwright/test';
import { expect, faults, openSerie, signInByForm, signOut, test, untilAnswered } from './app.ts';

const FAILED = 'Si è verificato un errore';

const tile = (serie: Locator, number: number, state: string) =>
	serie.getByRole('checkbox', { name: `Volume ${number}, ${state}` });

test('marks on several paper volumes are saved together', async ({ page, service }) => {
	await service.signIn(page);
	const serie = await openSerie(page, 'lettere-a-una-balena', 'Lettere a una balena');
	await serie.getByRole('button', { name: /^Cartaceo/ }).click();

	await tile(serie, 2, 'Ce l’ho').click();
	await tile(serie, 5, 'Non ce l’ho').click({ delay: 600 });
	await expect(serie.getByText('4 volumi selezionati')).toBeVisible();
	await serie.getByRole('button', { name: 'Letto', exact: true }).click();
	await expect(tile(serie, 5, 'Letto')).toBeVisible();

	// Marks must be saved even if the popup is closed immediately.
	await serie.getByRole('button', { name: 'Indietro' }).click();
	await expect.poll(() => service.requests('/users/wishlist/lettere')).toHaveLength(1);
	const [owned, ...more] = await service.requests('/users/library/add/volumes');
	expect(owned?.body).toMatchObject({ purchased: [{ volumes: [1, 2, 3, 4, 5] }] });
	expect(more).toEqual([]);
	await page.reload();
	await openSerie(page, 'lettere-a-una-balena', 'Lettere a una balena');
	await serie.getByRole('button', { name: /^Cartaceo/ }).click();
	for (const number of [1, 2, 3, 4, 5]) await expect(tile(serie, number, 'Letto')).toBeVisible();
	await serie.getByRole('button', { name: 'Edizione regolare' }).click();
	await page.getByRole('button', { name: 'Edizione Deluxe' }).click();
	await expect(tile(serie, 1, 'Non ce l’ho')).toBeVisible();
});

test('a rejected paper mark is rolled back without affecting later ones', async ({
	page,
	service
}) => {
	await service.signIn(page);
	const serie = await openSerie(page, 'lettere-a-una-balena', 'Lettere a una balena');
	await serie.getByRole('button', { name: /^Cartaceo/ }).click();
	await service.answer({ path: '/users/library/add/volumes', status: 400, held: true });
	await tile(serie, 5, 'Non ce l’ho').click();
	await serie.getByRole('button', { name: 'Ce l’ho', exact: true }).click();
	await expect(tile(serie, 5, 'Ce l’ho')).toBeVisible();
	await expect.poll(() => service.requests('/users/library/add/volumes')).toHaveLength(1);
	await tile(serie, 3, 'Lo vorrei').click();
	await serie.getByRole('button', { name: 'Ce l’ho', exact: true }).click();
	const saved = page.waitForRequest(/users\/wishlist\/lettere/);
	await service.release();

	await expect(page.getByText(FAILED)).toBeVisible();
	await expect(tile(serie, 5, 'Non ce l’ho')).toBeVisible();
	await expect(tile(serie, 3, 'Ce l’ho')).toBeVisible();
	await expect.poll(() => service.requests('/users/library/add/volumes')).toHaveLength(2);
	const [, second] = await service.requests('/users/library/add/volumes');
	expect(second?.body).toMatchObject({ purchased: [{ volumes: [1, 2, 3] }] });
	await untilAnswered(page, saved);
	await expect(tile(serie, 3, 'Ce l’ho')).toBeVisible();

	await tile(serie, 5, 'Non ce l’ho').click();
	await serie.getByRole('button', { name: 'Lo vorrei', exact: true }).click();
	await expect(tile(serie, 5, 'Lo vorrei')).toBeVisible();
});

test('unsaved paper marks survive a failure, closing the popup and a restart', async ({
	page,
	service
}) => {
	await service.signIn(page);
	const serie = await openSerie(page, 'lettere-a-una-balena', 'Lettere a una balena');
	await serie.getByRole('button', { name: /^Cartaceo/ }).click();
	// The second of two requests fails, after the first one has reset the read marks of the whole edition.
	await service.answer({ path: '/paper/status', status: 503, held: true });
	await tile(serie, 5, 'Non ce l’ho').click();
	await serie.getByRole('button', { name: 'Ce l’ho', exact: true }).click();
	await expect.poll(() => service.requests('/paper/status')).toHaveLength(1);
	// The series is opened again while the first marks are still being saved.
	await serie.getByRole('button', { name: 'Indietro' }).click();
	await page.keyboard.press('Escape');
	await expect(page.getByRole('dialog')).toHaveCount(0);
	await openSerie(page, 'lettere-a-una-balena', 'Lettere a una balena');
	await serie.getByRole('button', { name: /^Cartaceo/ }).click();
	await tile(serie, 3, 'Lo vorrei').click();
	await serie.getByRole('button', { name: 'Letto', exact: true }).click();
	await expect(tile(serie, 3, 'Letto')).toBeVisible();
	await service.release();

	await page.reload();
	await expect.poll(() => service.requests('/paper/status')).toHaveLength(2);
	await openSerie(page, 'lettere-a-una-balena', 'Lettere a una balena');
	await serie.getByRole('button', { name: /^Cartaceo/ }).click();
	for (const number of [1, 3]) await expect(tile(serie, number, 'Letto')).toBeVisible();
	await expect(tile(serie, 5, 'Ce l’ho')).toBeVisible();
});

test('paper marks are stored per user', async ({ page, service }) => {
	const look = async () => {
		const serie = await openSerie(page, 'lettere-a-una-balena', 'Lettere a una balena');
		await serie.getByRole('button', { name: /^Cartaceo/ }).click();
		await tile(serie, 5, 'Non ce l’ho').click();
		await signInByForm(page);
		return serie;
	};
	const serie = await look();
	await expect(tile(serie, 2, 'Ce l’ho')).toBeVisible();
	await service.answer({ path: '/library/add/volumes', times: 9, ...faults['too busy'] });
	// "Select all" must not include volumes that the filter hides.
	await serie.getByRole('button', { name: /^Non ce l’ho: 1/ }).click();
	await tile(serie, 5, 'Non ce l’ho').click();
	await expect(serie.getByRole('checkbox', { name: 'Tutti' })).toBeChecked();
	await serie.getByRole('button', { name: 'Ce l’ho', exact: true }).click();
	await expect.poll(() => service.requests('/library/add/volumes')).toHaveLength(1);
	await signOut(page);

	// On a slow machine, the app may retry before the sign-out.
	const { length: tries } = await service.requests('/library/add/volumes');
	await service.recover();
	await look();
	for (const number of [2, 5]) await expect(tile(serie, number, 'Ce l’ho')).toBeVisible();
	await expect(tile(serie, 1, 'Letto')).toBeVisible();
	await expect.poll(() => service.requests('/library/add/volumes')).toHaveLength(tries + 1);
});

test('a volume can be added to the cart once, and to the wishlist', async ({ page, service }) => {
	await service.signIn(page);
	const serie = await openSerie(page, 'capitan-ritardo', 'Capitan Ritardo');
	await serie.getByRole('button', { name: /^Digitale/ }).click();
	await serie.getByRole('button', { name: /^Volume 3/ }).click();
	const cart = serie.getByRole('button', { name: 'Aggiungi al carrello' });
	await service.answer({ method: 'PUT', path: '/carts', held: true });
	await cart.dblclick();
	await service.release();
	await expect(page.getByText('Volume aggiunto al carrello')).toBeVisible();
	const sent = await service.requests('/carts');
	expect(sent.filter(({ method }) => method === 'PUT')).toHaveLength(1);
	await cart.click();
	await expect(page.getByText('È già nel carrello')).toBeVisible();

	await service.answer({ path: '/users/wishlist/add', status: 500, held: true });
	await serie.getByRole('button', { name: 'Wishlist' }).click();
	const wished = serie.getByRole('button', { name: 'Togli dalla wishlist' });
	await expect(wished).toBeVisible();
	await service.release();
	await expect(page.getByText(FAILED)).toBeVisible();
	await expect(wished).toBeHidden();
});

test('a chapter opens at the last page, or shows its release date', async ({ page, service }) => {
	await service.signIn(page);
	const soon = await openSerie(page, 'nonna-dinamite', 'Nonna Dinamite');
	await soon.getByRole('button', { name: /^Digitale/ }).click();
	await soon.getByRole('button', { name: /^Volume 4.*In uscita (il |l’)/ }).click();
	const chapters = soon.locator('article', { hasText: 'Volume 4' });
	await chapters.getByRole('button', { name: /^\d+ / }).last().click();
	await expect(page.getByRole('dialog', { name: 'Non ancora uscito' })).toBeVisible();

	const serie = await openSerie(
		page,
		'la-panetteria-in-fondo-al-mare',
		'La panetteria in fondo al mare'
	);
	await serie.getByRole('button', { name: /^Digitale/ }).click();
	await serie.getByRole('button', { name: /^Volume 2.*Acquistato/ }).click();
	await serie.getByRole('button', { name: /^5 / }).click();
	await expect(page).toHaveURL('/serie/la-panetteria-in-fondo-al-mare/2/5/7/reader');
	await expect(serie).toHaveCount(0);

	// Back must return to the same chapter, even at the end of a long list.
	await page.goBack();
	await serie.getByRole('button', { name: /^Volume 3.*Acquistato/ }).click();
	const last = serie.locator('article', { hasText: 'Volume 3' }).getByRole('button').last();
	await last.click();
	await expect(serie).toHaveCount(0);
	await page.goBack();
	await expect(last).toBeInViewport();
});
