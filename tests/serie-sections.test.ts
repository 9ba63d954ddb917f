import type { Page } from 'playwright/test';
import { expect, fromPhone, test, pauseBetweenTaps, signInByForm } from './app.ts';

const FAILED = 'Si è verificato un errore';
const SERIE = '/serie/la-panetteria-in-fondo-al-mare';

const section = (page: Page, title: string) =>
	page.locator('section', { has: page.getByRole('heading', { name: title }) });

test('sections are loaded when they come near the viewport, and fail separately', async ({
	page,
	service
}) => {
	await service.signIn(page);
	await service.answer({ path: '/series/la-panetteria-in-fondo-al-mare/related', status: 500 });
	await service.answer({ path: '/reviews/all', delay: 9000 });
	await page.goto(SERIE);
	await expect(page.getByText('I miei progressi')).toBeVisible();
	expect(await service.requests('/characters/all')).toEqual([]);

	const related = section(page, 'Serie correlate');
	await related.scrollIntoViewIfNeeded();
	await expect(related.getByText(FAILED)).toBeVisible();
	await related.getByRole('button', { name: 'Riprova' }).click();
	await expect(related.getByRole('button', { name: /Il ramen del drago stonato/ })).toBeVisible();
	const characters = section(page, 'Personaggi');
	await characters.scrollIntoViewIfNeeded();
	await expect(characters.getByText('Zio Branzo')).toBeVisible();
});

test('a reaction to a character updates all of its cards', async ({ page, service }) => {
	await service.signIn(page);
	await page.goto(SERIE);
	const characters = section(page, 'Personaggi');
	await expect(async () => {
		await page.getByRole('heading').last().scrollIntoViewIfNeeded();
		await expect(characters.getByText('Oto')).toBeVisible({ timeout: 500 });
	}).toPass();
	await characters.getByRole('button', { name: 'Personaggi' }).click();
	await expect(page).toHaveURL(`${SERIE}/characters`);

	await page.getByPlaceholder('Cerca un personaggio').fill('OT');
	await expect(page.getByText('Nami')).toBeHidden();
	const oto = page.getByRole('button', { name: /^Oto:/ });
	await oto.click();
	await service.answer({ method: 'PATCH', path: '/reactions/characters', status: 500 });
	await page.getByRole('button', { name: 'Non mi piace' }).click();
	await expect(page.getByText(FAILED)).toBeVisible();
	await expect(oto).toHaveAccessibleName('Oto: Indifferente');
	await pauseBetweenTaps(page);
	await oto.click();
	await page.getByRole('button', { name: 'Non mi piace' }).click();
	await expect(oto).toHaveAccessibleName('Oto: Non mi piace');

	await page.goBack();
	await expect(characters.getByRole('button', { name: 'Oto: Non mi piace' })).toBeInViewport();
});

test('Back restores the list of a series’ characters', async ({ page }) => {
	await page.goto(`${SERIE}/characters`);
	const search = page.getByPlaceholder('Cerca un personaggio');
	await search.fill('OT');
	await search.press('Enter');
	await expect(page.getByText('Nami')).toBeHidden();
	await page.getByText('Menù').click();
	await expect(page).toHaveURL('/menu');

	await page.goBack();
	await expect(page.getByRole('button', { name: /^Oto:/ })).toBeVisible();
	await expect(search).toHaveValue('OT');
});

test('recommendations are added to earlier ones, and kept if saving fails', async ({
	page,
	service
}) => {
	await service.signIn(page);
	await page.goto(`${SERIE}/advices`);
	await expect(page.getByRole('button', { name: 'Utile (4)' })).toBeVisible();
	const before = page.getByRole('button', { name: /^Consigliata/ });
	await expect(before).toHaveCount(2);
	// Each request saves the complete list, and the second one starts while the first is pending.
	await service.answer({ method: 'PUT', path: '/advices', held: true });
	await page.getByRole('button', { name: 'Utile (4)' }).click();
	await page.getByRole('button', { name: 'Utile (1)' }).first().click();
	await service.release();
	await expect(page.getByRole('button', { name: 'Consigliata (5)' })).toBeDisabled();
	await expect(before).toHaveCount(4);
	await page.reload();
	await expect(before).toHaveCount(4);

	await page.getByRole('button', { name: 'Consiglia serie simili' }).click();
	const popup = page.getByRole('dialog', { name: 'Consiglia serie simili' });
	await expect(popup.getByRole('checkbox')).toHaveCount(4);
	await popup.getByPlaceholder('Cerca una serie').fill('nonna dinamite');
	await popup.getByRole('checkbox', { name: /Nonna Dinamite/ }).click();
	await page.reload();
	await page.getByRole('button', { name: 'Consiglia serie simili' }).click();
	await expect(popup.getByRole('checkbox', { name: /Nonna Dinamite/ })).toBeChecked();
	await service.answer({ method: 'PUT', path: '/advices', status: 500 });
	await popup.getByRole('button', { name: 'Conferma' }).click();
	await expect(page.getByText(FAILED)).toBeVisible();
	await expect(popup).toBeHidden();

	await page.getByRole('button', { name: 'Consiglia serie simili' }).click();
	await expect(popup.getByRole('checkbox', { name: /Nonna Dinamite/ })).toBeChecked();
	await popup.getByRole('button', { name: 'Conferma' }).click();
	await expect(before).toHaveCount(5);

	await page.getByRole('button', { name: 'Consiglia serie simili' }).click();
	await popup.getByRole('checkbox', { name: /Nonna Dinamite/ }).click();
	await fromPhone(page, 'push-tapped', { type: 'internal', url: 'library' });
	await expect(page).toHaveURL('/library');
	await page.goBack();
	await expect(before).toHaveCount(4);
});

test('a paper series can be requested in digital form, and its volumes filtered while marking them', async ({
	page,
	service
}) => {
	await service.signIn(page);
	await page.goto('/serie/lettere-a-una-balena');
	await page.getByRole('button', { name: 'Gestisci le edizioni' }).click();
	await page.getByRole('button', { name: 'Non ce l’ho: 1' }).click();
	const tiles = page.getByRole('checkbox', { name: /^Volume/ });
	await expect(tiles).toHaveCount(1);
	await tiles.click();
	const halves = page.getByRole('tab', { name: 'Digitale' });
	await expect(halves).toBeHidden();
	await page.getByRole('button', { name: 'Letto', exact: true }).click();
	await expect(halves).toBeVisible();
	await expect(page.getByRole('checkbox', { name: 'Volume 5, Letto' })).toBeVisible();
	await page.getByRole('button', { name: 'Non ce l’ho: 0' }).click();
	await expect(tiles).not.toHaveCount(1);
	await page.getByRole('button', { name: 'Edizione regolare' }).click();
	await page.getByRole('button', { name: 'Edizione Deluxe' }).click();
	await expect(tiles).toHaveCount(3);

	await halves.click();
	await page.getByRole('button', { name: 'La voglio leggere' }).click();
	await expect(page.getByText('Grazie, abbiamo preso nota!')).toBeVisible();

	// A series whose only digital chapters are published simultaneously with Japan.
	await service.answer({
		path: '/main/v1/series/la-panetteria-in-fondo-al-mare',
		patch: { volumes: [{ number: 9999, chapters: [] }] }
	});
	await page.goto('/serie/la-panetteria-in-fondo-al-mare');
	await page.getByRole('tab', { name: 'Volumi' }).click();
	await expect(page.getByText('I volumi digitali arriveranno presto')).toBeVisible();
});

test('all characters are loaded page by page, and guests sign in to react', async ({
	page,
	service
}) => {
	await page.goto('/catalog/characters');
	await expect(page.getByText('Agata')).toBeVisible();
	await page.getByRole('button', { name: /^Agata: Aggiungi una reazione/ }).click();
	await expect(page.getByRole('dialog', { name: 'Benvenuto su Vorlan' })).toBeVisible();
	await page.goBack();
	await page.mouse.move(200, 500);
	await expect(async () => {
		await page.mouse.wheel(0, 3000);
		expect((await service.requests('/characters/all')).length).toBeGreaterThan(2);
	}).toPass();

	const field = page.getByPlaceholder('Cerca');
	await field.fill('kessa');
	await page
		.getByRole('button', { name: /^Kessandra: Aggiungi/ })
		.first()
		.click();
	await expect(await signInByForm(page)).toBeHidden();
	// The list has to be loaded again with the user's own reactions.
	await expect.poll(() => service.requests('/reactions/characters/all')).toHaveLength(1);
	await expect(field).toHaveValue('kessa');
	await expect(page.getByText('Agata')).toHaveCount(0);
});
