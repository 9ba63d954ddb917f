import type { Page } from 'playwright/test';
import { expect, faults, openSerie, test } from './app.ts';

const posts = (page: Page) => page.getByRole('main').getByRole('article');
const openEditor = (page: Page) => page.getByRole('button', { name: 'Nuovo post' }).click();

test('a post’s draft survives a failure and a reload, and is sent once to its board', async ({
	page,
	service
}) => {
	await service.signIn(page);
	await page.goto('/community');
	const editor = page.getByRole('dialog');
	const chooseBoard = async () => {
		await openEditor(page);
		await editor.getByRole('button', { name: 'Bacheca di una serie' }).click();
		await editor.getByRole('textbox').fill('capitan');
		await editor.getByRole('button', { name: 'Capitan Ritardo' }).click();
	};
	await chooseBoard();
	const publish = editor.getByRole('button', { name: 'Pubblica' });
	await publish.click();
	await expect(editor.getByRole('alert')).toContainText([
		'Il titolo non è valido',
		'Non hai niente da dire?',
		'Inserire almeno una categoria'
	]);

	await editor.getByPlaceholder('Scrivi un titolo...').fill('Il mantello');
	await editor.getByRole('textbox').last().click();
	await page.keyboard.type('È in ritardo anche lui');
	await editor.getByRole('button', { name: 'Teorie' }).click();
	await service.answer({ path: '/v1/comments', method: 'POST', times: 1, ...faults.refused });
	await publish.click();
	await expect(page.getByText('Si è verificato un errore')).toBeVisible();

	await page.reload();
	await chooseBoard();
	await expect(editor.getByRole('textbox').last()).toHaveText('È in ritardo anche lui');
	await expect(editor.getByRole('button', { name: 'Teorie' })).toHaveAttribute(
		'aria-pressed',
		'true'
	);
	await publish.dblclick();
	await expect(page.getByText('Post pubblicato')).toBeVisible();
	await expect(editor).toBeHidden();
	await expect(posts(page).first()).toContainText('Capitan Ritardo');
	await expect(posts(page).filter({ hasText: 'Il mantello' })).toHaveCount(1);

	await posts(page).first().getByRole('button', { name: 'Modifica' }).click();
	await expect(editor.getByRole('button', { name: 'Teorie' })).toHaveAttribute(
		'aria-pressed',
		'true'
	);
	await editor.getByPlaceholder('Scrivi un titolo...').fill('Il mantello, di nuovo');
	await editor.getByRole('button', { name: 'Salva' }).click();
	await expect(posts(page).first()).toContainText('Il mantello, di nuovo');
	await expect(posts(page).first()).toContainText('Teorie');

	// A single step back must leave the page, regardless of the editor's history entries.
	await page.getByRole('link', { name: 'Menù' }).or(page.getByText('Menù')).first().click();
	await expect(page).toHaveURL(/menu/);
	await page.goBack();
	await expect(page).toHaveURL(/community/);
	await expect(editor).toBeHidden();
});

test('editing a post in its popup and deleting it update all lists', async ({ page, service }) => {
	const board = '/series/capitan-ritardo/discussion';
	const { _id: entityId } = await service.callAs<{ _id: string }>('lettore', 'GET', board);
	const text = '<p>È in ritardo anche lui</p>';
	await service.callAs('lettore', 'POST', '/social/v1/comments', {
		entityId,
		title: 'Il mantello',
		text
	});
	await service.signIn(page);
	await page.goto('/community');
	const post = page.getByRole('dialog', { name: 'Capitan Ritardo' }).last();
	const editor = page.getByRole('dialog', { name: 'Scrivi su Capitan Ritardo' });
	const field = editor.getByRole('textbox').last();
	await posts(page).first().getByRole('button', { name: 'Risposte: 0' }).click();
	await post.getByRole('button', { name: 'Modifica' }).click();
	await expect(field).toHaveText('È in ritardo anche lui');
	await field.fill('Arriva dopo di lui');
	await editor.getByRole('button', { name: 'Teorie' }).click();
	await editor.getByRole('button', { name: 'Salva' }).click();
	await expect(post.getByText('Arriva dopo di lui')).toBeVisible();

	await post.getByRole('button', { name: 'Capitan Ritardo' }).click();
	await expect(post.getByRole('button', { name: 'Voto' })).toBeVisible();
	await page.goBack();
	await post.getByRole('button', { name: 'Modifica' }).click();
	await expect(field).toHaveText('Arriva dopo di lui');
	await page.goBack();
	await expect(editor).toBeHidden();
	await page.goBack();
	await expect(posts(page).first()).toContainText('Arriva dopo di lui');

	await posts(page).first().getByRole('button', { name: 'Cancella' }).click();
	await page.getByRole('button', { name: 'Cancella il post' }).click();
	await expect(posts(page).filter({ hasText: 'Arriva dopo di lui' })).toHaveCount(0);
});

test('an unsent edit of a post doesn’t overwrite changes of another device', async ({
	page,
	service
}) => {
	const post = { entityId: 'general-board', title: 'Il mantello', text: '<p>È in ritardo</p>' };
	const address = '/social/v1/comments';
	const { _id } = await service.callAs<{ _id: string }>('lettore', 'POST', address, post);
	const changeElsewhere = (text: string) =>
		service.callAs('lettore', 'PUT', `${address}/${_id}`, { ...post, text });
	await service.signIn(page);
	await page.goto('/community');
	const editor = page.getByRole('dialog', { name: 'Scrivi su Bacheca generale' });
	const title = editor.getByPlaceholder('Scrivi un titolo...');
	const edit = () => posts(page).first().getByRole('button', { name: 'Modifica' }).click();
	await edit();
	await title.fill('Il suo mantello');
	await editor.getByRole('textbox').last().fill('Una bozza');
	await page.goBack();
	await expect(editor).toBeHidden();

	await changeElsewhere('<p>Arriva dopo di lui</p>');
	await page.reload();
	await edit();
	await expect(title).toHaveValue('Il suo mantello');
	await expect(editor.getByRole('textbox').last()).toHaveText('Arriva dopo di lui');
	await changeElsewhere('<p>Non arriva<br>più</p>');
	await editor.getByRole('button', { name: 'Teorie' }).click();
	await editor.getByRole('button', { name: 'Salva' }).click();
	await expect(posts(page).first()).toContainText(/Il suo mantello\s+Non arriva\npiù/, {
		useInnerText: true
	});
});

test('photos can’t be added on boards that don’t allow them', async ({ page, service }) => {
	await service.signIn(page);
	await page.goto('/community');
	const editor = page.getByRole('dialog');
	await openEditor(page);
	await editor.getByRole('button', { name: 'Bacheca generale' }).click();
	await editor.getByPlaceholder('Scrivi un titolo...').fill('Il forno');
	await editor.getByRole('textbox').last().fill('È sott’acqua');
	await editor.locator('input[type=file]').setInputFiles('static/app_icon.png');
	await expect(editor.getByAltText('app_icon.png')).toBeVisible();

	await page.goBack();
	await editor.getByRole('button', { name: 'Bacheca di una serie' }).click();
	await editor.getByRole('textbox').fill('panetteria');
	await expect(editor.getByRole('listitem').first()).toContainText('La panetteria');
	await editor.getByRole('button', { name: 'La panetteria in fondo al mare' }).click();
	await expect(editor.getByText('Qui non si possono aggiungere immagini')).toBeVisible();
	await editor.getByRole('button', { name: 'Teorie' }).click();
	await editor.getByRole('button', { name: 'Pubblica' }).click();
	await expect(posts(page).first()).toContainText('Il forno');
	expect(await service.requests('/upload')).toHaveLength(0);
});

test('pictures in posts are only loaded from the service', async ({ page, context, service }) => {
	const board = '/social/v1/comments/general';
	const { page: list } = await service.callAs<{ page: object[] }>('lettore', 'POST', board, {});
	const attachments = [{ image: 'https://stranger.example/a.webp' }];
	const body = { page: [{ ...list[0], attachments }], totalItems: 1 };
	await service.answer({ path: '/comments/general', status: 200, body, times: 9 });
	let calls = 0;
	await context.route('https://stranger.example/**', (route) => route.abort().then(() => calls++));
	const refused = page.waitForEvent('console', (message) => message.text().includes('img-src'));
	await page.goto('/community');
	await refused;
	expect(calls).toBe(0);
});

test('suggestions are visible next to the text above a small phone’s keyboard', async ({
	page,
	service
}) => {
	await service.signIn(page);
	await page.setViewportSize({ width: 320, height: 360 });
	const popup = page.getByRole('dialog').last();
	const tap = (name: string | RegExp) => page.getByRole('button', { name }).first().click();
	const cases = [
		['/community', '@', ['Nuovo post', 'Bacheca Generale']],
		['/community', '@', [/^Risposte: [1-9]/]],
		['/serie/capitan-ritardo?communityTab=reviews', ':cuo', ['Scrivi una recensione']]
	] as const;
	for (const [address, typed, steps] of cases) {
		await page.goto(address);
		await page.evaluate(() => (document.documentElement.style.fontSize = '200%'));
		for (const step of steps) await tap(step);
		await popup.getByRole('textbox').last().click();
		await page.keyboard.type(typed);
		const suggestion = popup.getByRole('option').first();
		await expect(suggestion).toBeInViewport({ ratio: 0.99 });
		await suggestion.click();
		await expect(suggestion).toBeHidden();
		await expect(popup.getByRole('textbox').last()).not.toHaveText(typed);
	}
});

test('posts can be sorted and filtered, and Back restores tab, filter and scroll position', async ({
	page
}) => {
	await page.goto('/community');
	await page.getByRole('button', { name: 'Più recenti' }).click();
	await page.getByRole('button', { name: 'Più reazioni' }).click();
	await expect(posts(page).first()).toContainText('Il libro preferito di vostra nonna');
	await page.getByRole('button', { name: 'Tutti i post' }).click();
	await page.getByRole('dialog').getByRole('button', { name: 'Serie', exact: true }).click();
	await expect(posts(page).first()).toContainText('Buon compleanno alla serie!');
	await openEditor(page);
	const signIn = page.getByRole('dialog', { name: 'Benvenuto su Vorlan' });
	await expect(signIn).toBeVisible();
	await page.goBack();

	await page.getByRole('tab', { name: 'Discussioni' }).click();
	await page.getByRole('button', { name: 'Filtra per serie' }).click();
	const search = page.getByRole('dialog', { name: 'Cerca una serie' });
	await search.getByRole('textbox').fill('panetteria');
	await search.getByRole('button', { name: 'La panetteria in fondo al mare' }).click();
	await expect(search).toBeHidden();
	const cards = page.getByRole('main').getByRole('button', { name: /^Volume/ });
	await expect(cards.first()).toBeVisible();
	await expect(cards.filter({ hasNotText: 'La panetteria in fondo al mare' })).toHaveCount(0);

	await cards.first().click();
	await page.getByRole('button', { name: 'Rispondi' }).first().click();
	await expect(signIn).toBeVisible();
	await page.goBack();
	await page.goBack();
	await expect(page.getByRole('dialog')).toHaveCount(0);

	const menu = page.getByText('Menù').first();
	await menu.click();
	await expect(page).toHaveURL(/menu/);
	await page.goBack();
	await expect(page.getByRole('tab', { name: 'Discussioni', selected: true })).toBeVisible();
	await expect(page.getByRole('button', { name: /Togli|Rimuovi/ })).toBeVisible();
	await expect(cards.filter({ hasNotText: 'La panetteria in fondo al mare' })).toHaveCount(0);
});

test('malformed and duplicate posts don’t affect others', async ({ page, service }) => {
	await service.answer({
		path: '/comments/general',
		times: 1,
		patch: {
			'page.0.user': null,
			'page.1.text': null,
			'page.1.attachments': null,
			'page.2.seriesPathName': 'gone',
			'page.2.general': false,
			'page.3.reactions': null,
			'page.3.tags': null,
			'page.4._id': null,
			'page.5': null
		}
	});
	await page.goto('/community');
	await expect(posts(page)).not.toHaveCount(0);
	await page.getByRole('main').hover();
	for (let turn = 0; turn < 12; turn++) await page.mouse.wheel(0, 3000);
	const ids = () => posts(page).evaluateAll((cards) => cards.map(({ id }) => id));
	await expect.poll(async () => (await ids()).length).toBeGreaterThan(3);
	const shown = await ids();
	expect(new Set(shown).size).toBe(shown.length);
});

test('new comments on a volume are counted and scrolled into view', async ({ page, service }) => {
	await service.signIn(page);
	await page.goto('/community');
	await page.getByRole('tab', { name: 'Discussioni' }).click();
	const card = page.getByRole('button', { name: /^Volume/ }).first();
	await card.click();
	const popup = page.getByRole('dialog', { name: 'Commenti al volume' });
	const count = async () => Number(/\((\d+) Comm/.exec(await popup.innerText())?.[1]);
	await expect.poll(count).toBeGreaterThan(0);
	const before = await count();
	await popup.getByRole('textbox').click();
	await page.keyboard.type('Riletto ieri sera');
	await popup.getByRole('button', { name: 'Invia' }).click();
	const own = popup.getByText('Riletto ieri sera');
	await expect(own).toBeInViewport();
	await expect.poll(count).toBe(before + 1);

	// A reply to a comment must be visible, even if the comment's replies were collapsed.
	await popup
		.locator('[id]', { has: page.getByRole('button', { name: 'Visualizza 2 risposte' }) })
		.getByRole('button', { name: 'Rispondi' })
		.first()
		.click();
	await page.keyboard.type('Anche io');
	await popup.getByRole('button', { name: 'Invia' }).click();
	await expect(popup.getByText('Anche io')).toBeInViewport();
	await expect(popup.getByText("Nessun'altra risposta")).toBeVisible();
	await expect.poll(count).toBe(before + 2);
	await page.goBack();
	await expect(card).toContainText(`${before + 2} Commenti`);
});

test('replies to a comment on a volume can be expanded, and messages liked', async ({
	page,
	service
}) => {
	await service.signIn(page);
	await page.goto('/community');
	await page.getByRole('tab', { name: 'Discussioni' }).click();
	await page
		.getByRole('button', { name: /^Volume/ })
		.first()
		.click();
	const popup = page.getByRole('dialog', { name: 'Commenti al volume' });
	const openers = popup.getByRole('button', { name: /^Visualizza \d/ });
	const closers = popup.getByRole('button', { name: 'Nascondi risposte' });
	await expect(openers).not.toHaveCount(0);
	const collapsed = await openers.count();
	await openers.last().click();
	await expect(closers).toBeInViewport({ ratio: 0.99 });
	await expect(openers).toHaveCount(collapsed - 1);
	await popup.getByRole('textbox').fill('Riletto ieri sera');
	await popup.getByRole('button', { name: 'Invia' }).click();
	await expect(popup.getByText('Riletto ieri sera')).toBeVisible();
	await expect(closers).toHaveCount(1);
	await closers.scrollIntoViewIfNeeded();
	await popup.getByRole('link', { name: /^@/ }).last().click();
	await expect(page).toHaveURL(/profile/);
	await page.goBack();
	await expect(closers).toBeInViewport();
	const loved = popup.getByRole('button', { name: /^Mi piace/, pressed: true });
	const hearts = await loved.count();
	await popup.getByRole('button', { name: 'Mi piace: 0' }).last().click();
	await expect(loved).toHaveCount(hearts + 1);
});

test('quickly selecting several tags sends one request', async ({ page, service }) => {
	const serie = await openSerie(page, 'capitan-ritardo', 'Capitan Ritardo');
	await serie.getByRole('button', { name: 'Bacheca' }).click();
	const board = page.getByRole('dialog', { name: /Capitan Ritardo\s*Bacheca/ });
	await expect(board.getByRole('article')).not.toHaveCount(0);
	await board.getByRole('button', { name: 'Filtri' }).click();
	const tags = page
		.getByRole('dialog', { name: 'Filtra per tag' })
		.getByRole('button', { name: /^(Novità|Domanda)$/ });
	await expect(tags).toHaveCount(2);
	// Both taps at once, because they must fall within the debounce delay.
	await tags.evaluateAll((buttons: HTMLElement[]) => buttons.forEach((button) => button.click()));
	await expect
		.poll(async () => (await service.requests('/comments/all')).at(-1)?.body)
		.toMatchObject({ tagIds: [expect.any(String), expect.any(String)] });
	const requests = (await service.requests('/comments/all')).filter(
		({ body }) => (body as { tagIds?: string[] }).tagIds
	);
	expect(requests).toHaveLength(1);
});

test('external pictures in posts are blocked', async ({ page, service }) => {
	const asked: string[] = [];
	page.on('request', (request) => {
		if (request.url().includes('evil.example')) asked.push(request.url());
	});
	const spy = 'https://evil.example/spy.png';
	await service.answer({
		path: '/comments/general',
		patch: { 'page.0.attachments': [{ image: spy }], 'page.0.user.profileImage': spy },
		times: 9
	});
	const refused = page.waitForEvent('console', (message) => message.text().includes(spy));
	await page.goto('/community');
	await refused;
	expect(asked).toEqual([]);
});
