import type { Page } from 'playwright/test';
import {
	expect,
	faults,
	loseAnswer,
	openSerie,
	pauseBetweenTaps,
	test,
	untilAnswered
} from './app.ts';

const cards = (page: Page) => page.locator('section li');
const popup = (page: Page, name: string | RegExp) => page.getByRole('dialog', { name });
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

/** Opens the playlist from the list of own playlists, so that Back returns there. */
async function openOwn(page: Page, title: string) {
	await page.goto('/library/playlist');
	await cards(page).filter({ hasText: title }).getByRole('button').tap();
	await expect(page.getByRole('heading', { name: title })).toBeVisible();
}

async function choose(page: Page, option: string) {
	await page.getByRole('main').getByRole('button', { name: 'Opzioni' }).tap();
	await popup(page, 'Opzioni').getByRole('button', { name: option }).tap();
}

test('a playlist is created once despite a lost response and a failed cover, and a series can be added', async ({
	page,
	service
}) => {
	await service.signIn(page);
	const serie = await openSerie(page, 'capitan-ritardo', 'Capitan Ritardo');
	await serie.getByRole('button', { name: 'Playlist', exact: true }).tap();
	const mine = popup(page, 'Playlist');
	await mine.getByRole('button', { name: 'Crea una playlist' }).tap();
	const form = popup(page, 'Crea una nuova playlist');
	await form.getByRole('button', { name: 'Salva' }).tap();
	await expect(form.getByText('Dai un titolo alla playlist')).toBeVisible();
	await form.getByLabel('Titolo').fill('Polpi in ritardo');
	await expect(form.getByRole('tab', { name: 'Privata' })).toHaveAttribute('aria-selected', 'true');
	await form.getByRole('tab', { name: 'Pubblica' }).tap();
	await form
		.locator('input[type=file]')
		.setInputFiles('static/images/placeholders/placeholder-avatar.webp');
	await service.answer({ path: '/main/v1/upload', ...faults.refused });
	await loseAnswer(page, '/playlists');
	const refused = page.waitForRequest(/upload/);
	await form.getByRole('button', { name: 'Salva' }).tap();
	await untilAnswered(page, refused);
	await form.getByLabel('Titolo').fill('Polpi puntuali');
	await pauseBetweenTaps(page);
	await form.getByRole('button', { name: 'Salva' }).tap();
	await expect(form).toBeHidden();
	const calls = await service.requests('/main/v1/playlists');
	expect(calls.filter(({ url }) => url.endsWith('/playlists'))).toHaveLength(1);

	const row = mine.getByRole('checkbox', { name: 'Polpi puntuali' });
	await expect(mine.getByRole('checkbox').first()).toContainText('Polpi puntuali');
	await expect(mine.getByText('Polpi in ritardo')).toHaveCount(0);
	const added = page.waitForResponse(/addSeries/);
	await row.tap();
	await expect(row).toBeChecked();
	await added;

	await openOwn(page, 'Polpi puntuali');
	await expect(cards(page).getByText('Capitan Ritardo')).toBeVisible();
	await expect(page.getByAltText('Copertina della playlist')).toHaveAttribute(
		'src',
		/uploads\/playlist/
	);
	await expect(page.getByText('Follower: 0')).toBeVisible();
});

test('the form can create the next playlist while one is pending or lacks its cover', async ({
	page,
	service
}) => {
	test.slow();
	await service.signIn(page);
	const arrival = Promise.withResolvers<void>();
	await page.route(
		/\/main\/v1\/playlists(\?|$)/,
		async (route) => {
			await arrival.promise;
			await route.continue();
		},
		{ times: 1 }
	);
	await page.goto('/library/playlist');
	const form = popup(page, 'Crea una nuova playlist');
	const title = form.getByLabel('Titolo');
	const begin = async (name: string) => {
		await page.getByRole('button', { name: /^Crea/ }).first().tap();
		await expect(title).toHaveValue('');
		await title.fill(name);
		await pauseBetweenTaps(page);
	};
	const save = form.getByRole('button', { name: 'Salva' });
	await begin('Regali segreti');
	await save.tap();
	await page.goBack();
	await expect(form).toBeHidden();
	await begin('Per tutti');
	await form.getByRole('tab', { name: 'Pubblica' }).tap();
	await title.press('Enter');
	arrival.resolve();
	await expect(form).toBeHidden();

	await begin('Senza copertina');
	await form
		.locator('input[type=file]')
		.setInputFiles('static/images/placeholders/placeholder-avatar.webp');
	await expect(form.getByAltText('Copertina della playlist')).toBeVisible();
	await service.answer({ path: '/main/v1/upload', ...faults.refused });
	await save.tap();
	await expect(page.getByText('Si è verificato un errore')).toBeVisible();
	await page.goBack();
	await expect(form).toBeHidden();
	await begin('Un’altra');
	await form.getByRole('button', { name: 'Annulla' }).tap();
	await expect(form).toBeHidden();
	for (const name of ['Regali segreti', 'Per tutti', 'Senza copertina']) {
		await expect(cards(page).filter({ hasText: name })).toHaveCount(1);
	}
	await page.getByPlaceholder('Cerca').fill('regali');
	await expect(cards(page)).toHaveText([/Regali segreti/]);

	await openOwn(page, 'Senza copertina');
	await choose(page, 'Modifica');
	await expect(page.getByAltText('Copertina della playlist')).toHaveAttribute('src', /^data:/);
});

test('series selected for a playlist stay selected if saving fails, and can be removed', async ({
	page,
	service
}) => {
	await service.signIn(page);
	await openOwn(page, 'Un giorno, forse');
	await button(page, 'Aggiungi una serie').tap();
	const picker = popup(page, 'Gestisci le serie');
	for (const title of ['Nonna Dinamite', 'Capitan Ritardo']) {
		await picker.getByPlaceholder('Cerca').fill(title);
		await picker.getByRole('checkbox', { name: title }).tap();
		// The next button appears at the same position.
		await pauseBetweenTaps(page);
	}
	await picker.getByRole('tab', { name: 'Riepilogo (2)' }).tap();
	await picker.getByRole('button', { name: 'Rimuovi: Nonna Dinamite' }).tap();
	await service.answer({ path: '/playlists/addSeries', ...faults.refused });
	await picker.getByRole('button', { name: 'Salva' }).tap();
	await expect(page.getByText('Si è verificato un errore')).toBeVisible();
	await pauseBetweenTaps(page);
	// The series must be displayed immediately, even if reloading the playlist fails.
	await service.answer({ method: 'GET', path: '/main/v1/playlists/', ...faults.refused });
	await picker.getByRole('button', { name: 'Salva' }).tap();
	await expect(picker).toBeHidden();
	await expect(cards(page).getByText('Capitan Ritardo')).toBeVisible();

	// The playlist's public page lets its owner add and remove series, too.
	await page.goto(page.url().replace('/library', ''));
	await button(page, 'Aggiungi una serie').tap();
	await picker.getByRole('tab', { name: 'Riepilogo (1)' }).tap();
	await picker.getByRole('button', { name: 'Rimuovi: Capitan Ritardo' }).tap();
	await picker.getByRole('button', { name: 'Salva' }).tap();
	await expect(cards(page).getByText('Capitan Ritardo')).toHaveCount(0);
});

test('changes of a playlist update its page, card and series', async ({ page, service }) => {
	await service.signIn(page);
	await openOwn(page, 'Comfort comics');
	await expect(page.getByText('Serie 22')).toBeVisible();
	const title = (await cards(page).nth(1).getByRole('button').innerText()).split('\n').at(-1)!;
	await page.getByPlaceholder('Cerca').fill(title);
	await expect(cards(page)).toHaveCount(1);
	await cards(page).getByRole('button').tap();
	// Some series are in thousands of playlists, so the user's own must not wait for the complete list.
	const answer = Promise.withResolvers<void>();
	await page.route(/playlists\/series/, async (route) => {
		await answer.promise;
		await route.continue();
	});
	await popup(page, title).getByRole('button', { name: 'Playlist', exact: true }).tap();
	const row = popup(page, 'Playlist').getByRole('checkbox', { name: 'Comfort comics' });
	await expect(row).toHaveAttribute('aria-busy', 'true');
	answer.resolve();
	await expect(row).toBeChecked();
	await row.tap();
	await expect(row).not.toBeChecked();
	await page.goBack();
	await page.goBack();
	await expect(page.getByText('Serie 21')).toBeVisible();
	await expect(cards(page).getByText(title, { exact: true })).toHaveCount(0);

	// The title is typed before the changes of another device have been loaded.
	const path = `/playlists/${new URL(page.url()).pathname.split('/').at(-1)}`;
	const changes = { title: 'Altrove', description: 'Quando nevica.', isPublic: true };
	await service.callAs('lettore', 'PUT', path, changes);
	await service.answer({ method: 'GET', path, held: true });
	await choose(page, 'Modifica');
	const form = popup(page, 'Modifica playlist');
	await form.getByLabel('Titolo').fill('Fumetti e coperte');
	await service.release();
	await expect(form.getByLabel('Descrizione')).toHaveValue('Quando nevica.');
	await expect(form.getByLabel('Titolo')).toHaveValue('Fumetti e coperte');
	await form.getByRole('button', { name: 'Salva' }).tap();
	await expect(form).toBeHidden();
	await button(page, 'Indietro').tap();
	await expect(cards(page).filter({ hasText: 'Fumetti e coperte' })).toContainText('21 serie');
});

test('a playlist can be followed and copied, and the copy deleted', async ({ page, service }) => {
	await service.signIn(page);
	await page.goto('/catalog/playlists');
	await page.getByPlaceholder('Cerca').fill('robot con un cuore d');
	await cards(page).filter({ hasText: 'Robot con un cuore d' }).first().tap();
	const title = page.getByRole('heading', { level: 1 });
	await button(page, 'Segui').tap();
	await expect(button(page, 'Non seguire più')).toBeVisible();
	await expect(button(page, 'Opzioni')).toBeVisible();
	const original = page.url();

	await choose(page, 'Duplica');
	await popup(page, 'Duplica playlist').getByRole('button', { name: 'Duplica' }).tap();
	await expect(title).toHaveText(/ copia$/);
	await expect(cards(page).nth(3)).toBeVisible();
	await page.goBack();
	await expect(page).toHaveURL(original);
	await expect(page.getByRole('dialog')).toHaveCount(0);
	await expect(title).not.toHaveText(/ copia$/);

	await page.goto('/library/playlist');
	await expect(cards(page).filter({ hasText: 'Robot con un cuore d' })).toHaveCount(2);
	await cards(page).filter({ hasText: ' copia' }).getByRole('button').tap();
	const deleteIt = async () => {
		await choose(page, 'Elimina');
		await popup(page, 'Elimina playlist').getByRole('button', { name: 'Elimina' }).tap();
		await expect(page).toHaveURL('/library?currentActiveTab=playlist');
	};
	await deleteIt();
	await expect(cards(page).filter({ hasText: 'Robot con un cuore d' })).toHaveCount(1);
	// Back must not lead to the deleted playlist.
	await page.goBack();
	await expect(page).toHaveURL('/library/playlist');
	await expect(cards(page).filter({ hasText: 'Robot con un cuore d' })).toHaveCount(1);

	await page.goto('/catalog/playlists');
	await page.getByText('Ufficiali').tap();
	await cards(page).filter({ hasText: 'Comfort comics' }).tap();
	await deleteIt();
	await page.goBack();
	await expect(page).toHaveURL('/catalog/playlists');
	await expect(cards(page).first()).toBeVisible();
	await expect(cards(page).filter({ hasText: 'Comfort comics' })).toHaveCount(0);
});

test('followed playlists can be filtered in the library and unfollowed', async ({
	page,
	service
}) => {
	await service.signIn(page);
	await page.goto('/library/playlist');
	const own = cards(page).filter({ hasText: 'Comfort comics' });
	const followed = cards(page).filter({ hasText: 'Draghi simpatici' });
	await expect(own).toBeVisible();
	await button(page, 'Filtri').tap();
	await popup(page, 'Filtri').getByText('Create da te').tap();
	await popup(page, 'Filtri').getByRole('button', { name: 'Applica' }).tap();
	await expect(own).toHaveCount(0);
	await followed.getByRole('button').tap();
	await button(page, 'Non seguire più').tap();
	await expect(button(page, 'Segui')).toBeVisible();
	await page.goBack();
	await expect(cards(page).filter({ hasText: 'Si piange' })).toBeVisible();
	await expect(followed).toHaveCount(0);
	await page.goto('/library/playlist');
	await expect(own).toBeVisible();
	await expect(followed).toHaveCount(0);
});

test('cancelling the copy of a playlist doesn’t open it', async ({ page, service }) => {
	await service.signIn(page);
	await page.goto('/catalog/playlists');
	await cards(page).first().tap();
	await choose(page, 'Duplica');
	const original = page.url();
	await service.answer({ path: '/playlists/addSeries', held: true });
	const answered = page.waitForResponse(/addSeries/);
	await popup(page, 'Duplica playlist').getByRole('button', { name: 'Duplica' }).tap();
	await page.goBack();
	await service.release();
	await answered;
	await expect(page.getByRole('dialog')).toHaveCount(0);
	await expect(page).toHaveURL(original);
});

test('a guest can open a shared playlist and signs in to follow it', async ({ page, context }) => {
	await context.grantPermissions(['clipboard-read', 'clipboard-write']);
	await page.goto('/catalog/playlists');
	await cards(page).first().getByRole('button').tap();
	await expect(page).toHaveURL(/\/playlist\/\w+$/);
	const address = page.url();
	await choose(page, 'Condividi');
	await popup(page, 'Condividi').getByRole('button', { name: 'Copia il link' }).tap();
	await expect(popup(page, 'Condividi')).toBeHidden();
	const link = await page.evaluate(() => navigator.clipboard.readText());
	await page.goto(new URL(link).pathname);
	await expect(page).toHaveURL(address);
	await button(page, 'Opzioni').tap();
	await expect(popup(page, 'Opzioni').getByRole('button', { name: 'Duplica' })).toHaveCount(0);
	await page.goBack();
	await button(page, 'Segui').tap();
	await expect(popup(page, /^Benvenuto/)).toBeVisible();
});
