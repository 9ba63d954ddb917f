import { readFileSync } from 'node:fs';
import type { Locator, Page } from 'playwright/test';
import {
	expect,
	faults,
	fromPhone,
	loseAnswer,
	pauseBetweenTaps,
	signInByForm,
	signOut,
	test,
	untilAnswered
} from './app.ts';

const picture = {
	name: 'faro.png',
	mimeType: 'image/png',
	buffer: Buffer.from(
		'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==',
		'base64'
	)
};

/** Opens a reply on the general board in which the user is mentioned. */
async function openThread(page: Page) {
	await page.goto('/menu');
	await page.getByRole('button', { name: 'Notifiche' }).click();
	const card = page.getByRole('article').filter({ hasText: 'Ti ha nominato in un messaggio' });
	await card.first().getByRole('button').last().click();
	const popup = page.getByRole('dialog', { name: 'Bacheca generale' });
	await expect(popup.getByText('Hai letto tutto!')).toBeAttached();
	return popup;
}

test('a notification opens the reply, and a draft survives a reload', async ({ page, service }) => {
	await service.signIn(page);
	let popup = await openThread(page);
	await expect(popup.getByText('ci sei anche questa volta?')).toBeInViewport();

	await popup.getByRole('button', { name: 'Rispondi' }).first().click();
	await expect(popup.getByRole('textbox')).toBeFocused();
	await page.keyboard.type('Ci sono! ');
	await popup.getByRole('button', { name: 'Formato del testo' }).click();
	await pauseBetweenTaps(page);
	await popup.getByRole('button', { name: 'Grassetto' }).click();
	await page.keyboard.type('Prendo appunti');
	await popup.locator('input[type=file]').setInputFiles(picture);
	await expect(popup.getByText('1/2')).toBeVisible();

	await page.goBack();
	await expect(popup).toBeHidden();
	popup = await openThread(page);
	await expect(popup.getByRole('textbox')).toHaveText('Ci sono! Prendo appunti');
	await expect(popup.getByRole('textbox').locator('strong')).toHaveText('Prendo appunti');
	await expect(popup.getByAltText('faro.png')).toBeVisible();
	await expect(popup.getByRole('button', { name: 'Togli la citazione' })).toBeVisible();
});

test('a notification about a comment on a series opens the comment', async ({ page, service }) => {
	const comment = { entityId: 'capitan-ritardo', text: 'Arriva dopo di lui', emoji: 'love' };
	const address = '/social/v1/comments';
	const { _id } = await service.callAs<{ _id: string }>('nuovo', 'POST', address, comment);
	await service.callAs('ondina', 'PATCH', `/social/v1/reactions/comments/${_id}`, {
		value: 'like'
	});
	await service.signIn(page, 'nuovo@example.com');
	await page.goto('/menu');
	await page.getByRole('button', { name: 'Notifiche' }).click();
	await page.getByRole('article').getByRole('button', { name: 'ondina' }).click();
	await expect(page.getByRole('dialog', { name: 'Capitan Ritardo' })).toContainText(comment.text);
});

test('a guest’s draft is kept after signing in, next to the user’s own', async ({
	page,
	service
}) => {
	test.slow();
	const text = '<p>Parlo di lui</p>';
	const post = { entityId: 'general-board', title: 'Il mantello', text };
	await service.callAs('ondina', 'POST', '/social/v1/comments', post);
	const popup = page.getByRole('dialog', { name: 'Bacheca generale' });
	const field = popup.getByRole('textbox');
	const open = async (email?: string) => {
		if (email) {
			await page.goto('/login');
			await signInByForm(page, email);
			await expect(page).toHaveURL('/home');
		}
		await page.goto('/community');
		await page.getByText('Il mantello').click();
		await expect(popup.getByText('Sii il primo a contribuire')).toBeVisible();
	};
	await open('lettore@example.com');
	await field.fill('Una risposta lunga');
	await signOut(page);
	await open();
	await expect(field).toHaveText('');
	await field.fill('Ciao');
	await popup.getByRole('button', { name: 'Invia' }).click();
	await expect(await signInByForm(page)).toBeHidden();
	await expect(field).toHaveText('Ciao');

	await signOut(page);
	await open('abbonato@example.com');
	await expect(field).toHaveText('');
	await signOut(page);
	await open('lettore@example.com');
	await expect(field).toHaveText('Ciao');
	await popup.getByRole('button', { name: 'Invia' }).click();
	await expect(field).toHaveText('');
	await page.goBack();
	await page.getByText('Il mantello').click();
	await expect(field).toHaveText('Una risposta lunga');
});

test('mentions and URLs in messages are links, also after editing', async ({ page, service }) => {
	await service.callAs('lettore', 'POST', '/social/v1/comments', {
		entityId: 'general-board',
		title: 'Il mantello',
		text: '<p>Parlo di <a href="https://vorlan.example/serie/capitan-ritardo">lui</a></p>'
	});
	await service.signIn(page);
	await page.goto('/community');
	// A tap anywhere on the card opens the thread, except on its other controls.
	await page.getByText('Il mantello').click();
	const popup = page.getByRole('dialog', { name: 'Bacheca generale' });
	await popup.getByRole('button', { name: 'Modifica' }).click();
	const editor = page.getByRole('dialog', { name: 'Scrivi su Bacheca generale' });
	await editor.getByPlaceholder('Scrivi un titolo...').fill('Il suo mantello');
	await editor.getByRole('button', { name: 'Teorie' }).click();
	await editor.getByRole('button', { name: 'Salva' }).click();
	await expect(popup.getByText('Il suo mantello')).toBeVisible();
	await popup.getByRole('link', { name: 'lui' }).click();
	await expect(page.getByRole('dialog', { name: 'Capitan Ritardo' })).toBeVisible();
	await page.goBack();
	await expect(page.getByRole('dialog')).toHaveCount(1);

	await popup.getByRole('textbox').click();
	await page.keyboard.type('Vero, @ondi');
	await popup.getByRole('option', { name: 'ondina' }).click();
	const address = 'https://video.example/profile/@nuovo';
	await page.keyboard.type(address);
	// All pasted screenshots have the same file name.
	const buffer = readFileSync('static/images/placeholders/placeholder-avatar.webp');
	await popup.locator('input[type=file]').setInputFiles([picture, { ...picture, buffer }]);
	await expect(popup.getByText('2/2')).toBeVisible();
	// Links must not open while the text is being edited.
	await popup.getByRole('link', { name: '@ondina' }).click();
	await popup.getByRole('button', { name: 'Invia' }).click();
	await expect(popup.getByRole('textbox')).toHaveText('');
	await expect(popup.getByRole('link', { name: address })).toHaveAttribute('href', address);
	// The service notifies these users. A URL that ends with a user name is no mention.
	const mentions = expect.objectContaining({ mentions: ['ondina'] });
	const message = expect.objectContaining({ method: 'POST', body: mentions });
	expect(await service.requests('/social/v1/subthreads')).toContainEqual(message);
	await popup.getByRole('link', { name: '@ondina' }).click();
	await expect(page).toHaveURL('/profile/@ondina');
});

test('a long thread keeps its place after a sign-in, and scrolls to a linked and a new reply', async ({
	page,
	service
}) => {
	const [post] = (
		await service.callAs<{ page: { _id: string; discussionId: string }[] }>(
			'ondina',
			'POST',
			'/social/v1/comments/general',
			{ seriesDiscussion: false }
		)
	).page;
	for (let number = 1; number <= 40; number++) {
		await service.callAs('ondina', 'POST', '/social/v1/subthreads', {
			threadId: post!._id,
			discussionId: post!.discussionId,
			// All replies have different heights, and groups of them are higher than estimated.
			text: `<p>Risposta ${number}</p>${'<p>Ancora</p>'.repeat(8 + ((number * 7) % 16))}`,
			mentions: number === 39 ? ['lettore'] : []
		});
	}
	// After a guest has signed in, the list still shows the same reply, although it is on the second page.
	await page.goto('/community');
	await page.getByRole('button', { name: 'Risposte: 45' }).click();
	await page.getByText('Risposta 15', { exact: true }).scrollIntoViewIfNeeded();
	const liked = page
		.locator('[id]', { has: page.getByText('Risposta 20', { exact: true }) })
		.last();
	await liked.getByRole('button', { name: /^Mi piace/ }).click();
	const refresh = page.waitForRequest(/subthreads\/all/);
	await signInByForm(page);
	await untilAnswered(page, refresh);
	await expect(liked).toBeInViewport();

	const popup = await openThread(page);
	await expect(popup.getByText('Risposta 39')).toBeInViewport();
	const answers = await popup.getByText(/^Risposta \d+$/).allTextContents();
	expect(answers).toEqual(Array.from({ length: 40 }, (_, index) => `Risposta ${index + 1}`));

	// After scrolling, the position must neither jump to the linked reply nor get lost after Back.
	await page.mouse.wheel(0, -100);
	const read = popup
		.locator('[id]', { has: page.getByText('Risposta 15', { exact: true }) })
		.last();
	await read.getByRole('link', { name: 'ondina' }).first().click();
	await expect(page).toHaveURL('/profile/@ondina');
	await page.goBack();
	await expect(read).toBeInViewport();
	await expect(popup.getByText('Risposta 39')).not.toBeInViewport();

	await page.goBack();
	await page.goto('/community');
	const opener = page.getByRole('button', { name: 'Risposte: 45' });
	await expect(opener).toBeVisible();
	// Another user replies before the thread is opened, and while it is open.
	const { _id: threadId, discussionId } = post!;
	const answer = { threadId, discussionId, text: '<p>Anch’io</p>' };
	await service.callAs('ondina', 'POST', '/social/v1/subthreads', answer);
	await opener.click();
	await expect(popup.getByText('46 Risposte')).toBeAttached();
	for (const text of ['Penultimo', 'Ultimo']) {
		await popup.getByRole('textbox').click();
		await page.keyboard.type(text);
		await popup.getByRole('button', { name: 'Invia' }).click();
		await expect(popup.getByRole('textbox')).toHaveText('');
		await expect(popup.getByText(text, { exact: true })).toBeInViewport();
		await service.callAs('ondina', 'POST', '/social/v1/subthreads', answer);
	}
	const latest = popup.getByText(/^(Anch’io|Penultimo|Ultimo)$/);
	await expect(latest).toHaveText(['Anch’io', 'Penultimo', 'Anch’io', 'Ultimo']);
	await expect(popup.getByText('49 Risposte')).toBeAttached();
});

test('a reply’s text is kept until it was sent once', async ({ page, service }) => {
	await service.signIn(page);
	const popup = await openThread(page);
	const field = popup.getByRole('textbox');
	const send = popup.getByRole('button', { name: 'Invia' });
	// Back closes the emoji panel first, like an on-screen keyboard.
	const emojis = popup.getByPlaceholder('Cerca un’emoji');
	await popup.getByRole('button', { name: 'Emoji' }).click();
	await expect(emojis).toBeVisible();
	await fromPhone(page, 'back');
	await expect(emojis).toBeHidden();
	await field.click();
	await page.keyboard.type('Prendo appunti');

	// An empty response must count as a failure.
	for (const fault of [faults.empty, faults.refused]) {
		await service.answer({ path: '/social/v1/subthreads', method: 'POST', times: 2, ...fault });
		await send.click();
		const failure = page.getByText('Si è verificato un errore');
		await expect(failure).toBeVisible();
		await expect(field).toHaveText('Prendo appunti');
		await service.recover();
		// Otherwise, the next attempt would find this message.
		await expect(failure).toBeHidden();
	}

	// A reply whose response was lost must not be sent twice.
	await loseAnswer(page, '/subthreads');
	const untitled = { 'page.0.title': null };
	await service.answer({ path: '/subthreads/all', held: true, times: 2, patch: untitled });
	await send.click();
	await field.click();
	await page.keyboard.type(' A domani');
	await service.release();
	await expect(field).toHaveText('A domani');
	await expect(popup.getByText('Prendo appunti')).toHaveCount(1);
	const posts = await service.requests('/social/v1/subthreads');
	expect(posts.filter(({ url }) => url.endsWith('/subthreads'))).toHaveLength(2);
});

test('equal replies to different messages are all sent, and a deleted quote is removed', async ({
	page,
	service
}) => {
	await service.signIn(page);
	const popup = await openThread(page);
	const field = popup.getByRole('textbox');
	const send = popup.getByRole('button', { name: 'Invia' });
	const answers = popup.locator('[data-messages] > [id]');
	const thank = async (answer: Locator) => {
		await answer.getByRole('button', { name: 'Rispondi' }).click();
		await page.keyboard.type('Grazie!');
		await send.click();
	};
	// The response arrives while the user is already writing the next reply.
	await service.answer({ path: '/subthreads/all' });
	await service.answer({ path: '/subthreads', held: true });
	await thank(answers.first());
	await answers.nth(1).getByRole('button', { name: 'Rispondi' }).click();
	await service.release();
	await expect(field).toHaveText('');
	await expect(answers.last()).toContainText('Grazie!');
	await expect(field).toBeFocused();
	await page.route(/\/subthreads$/, (route) => route.abort(), { times: 1 });
	await page.keyboard.type('Grazie!');
	await send.click();
	await expect(page.getByText('Si è verificato un errore')).toBeVisible();
	await pauseBetweenTaps(page);
	await send.click();
	await expect(field).toHaveText('');
	await expect(popup.getByText('Grazie!')).toHaveCount(2);

	const gone = answers.filter({ hasText: 'Grazie!' }).first();
	const id = await gone.getAttribute('id');
	await service.callAs('lettore', 'DELETE', `/social/v1/subthreads/${id}`);
	await thank(gone);
	await expect(page.getByText('Il commento non è più disponibile')).toBeVisible();
	await expect(popup.getByRole('button', { name: 'Togli la citazione' })).toBeHidden();
	await pauseBetweenTaps(page);
	await send.click();
	await expect(field).toHaveText('');
	await expect(popup.getByText('Grazie!')).toHaveCount(2);
	await expect(popup.getByText('7 Risposte')).toBeAttached();
});

test('own replies can be edited and deleted, others reported', async ({ page, service }) => {
	await service.signIn(page);
	const popup = await openThread(page);
	const field = popup.getByRole('textbox');
	await field.click();
	await page.keyboard.type('Primo');
	await popup.getByRole('button', { name: 'Invia' }).click();
	await expect(popup.getByText('6 Risposte')).toBeVisible();

	// Editing a reply must not change the draft of a new one.
	await field.click();
	await page.keyboard.type('Al');
	await service.answer({ path: '/subthreads/all', held: true });
	const loading = page.waitForRequest(/subthreads\/all/);
	await popup.getByRole('button', { name: 'Modifica' }).click();
	await field.click();
	await page.keyboard.type('tro');
	await service.release();
	await untilAnswered(page, loading);
	await expect(field).toHaveText('Altro');
	await popup.getByRole('button', { name: 'Modifica' }).click();
	await expect(field).toHaveText('Primo');
	await page.keyboard.type(' davvero');
	await popup.getByRole('button', { name: 'Conferma modifica' }).click();
	await expect(popup.getByText('Primo davvero')).toBeVisible();
	await expect(popup.getByText('modificato')).toBeVisible();
	await expect(field).toHaveText('Altro');

	const own = popup.locator('[id]', { has: page.getByText('Primo davvero') }).last();
	const address = `/social/v1/subthreads/${await own.getAttribute('id')}`;
	await popup.getByRole('button', { name: 'Modifica' }).click();
	await expect(field).toHaveText('Primo davvero');
	await service.callAs('lettore', 'PUT', address, { text: '<p>Primo davvero, o quasi</p>' });
	await popup.getByRole('button', { name: 'Modalità spoiler' }).click();
	await popup.getByRole('button', { name: 'Conferma modifica' }).click();
	await popup.getByRole('button', { name: 'Mostra spoiler' }).click();
	await expect(popup.getByText('Primo davvero, o quasi')).toBeVisible();

	// A deleted message can't be edited.
	await service.callAs('lettore', 'PUT', address, { text: '<p>Primo davvero, altrove</p>' });
	await popup.getByRole('button', { name: 'Modifica' }).click();
	await expect(field).toHaveText('Primo davvero, altrove');
	// The message was already deleted on another device, or by a request whose response was lost.
	await service.callAs('lettore', 'DELETE', address);
	await popup.getByRole('button', { name: 'Cancella' }).click();
	await page.getByRole('button', { name: 'Cancella la risposta' }).click();
	await expect(page.getByText('Risposta cancellata')).toBeVisible();
	await expect(popup.getByText('Primo davvero')).toHaveCount(0);
	await expect(field).toHaveText('Altro');
	await expect(popup.getByText('5 Risposte')).toBeVisible();

	await popup.getByRole('button', { name: 'Segnala' }).last().click();
	await page.getByRole('button', { name: 'Altro' }).click();
	const sheet = page.getByRole('dialog', { name: 'Segnala' });
	await sheet.getByRole('textbox').fill('  ');
	await sheet.getByRole('button', { name: 'Invia' }).click();
	await expect(sheet.getByText('Scrivi il motivo della segnalazione')).toBeVisible();
	await sheet.getByRole('button', { name: 'Indietro' }).click();
	await page.getByRole('button', { name: 'Spam' }).click();
	await expect(page.getByText('Segnalazione inviata')).toBeVisible();
	const [report] = await service.requests('/report');
	expect(report).toMatchObject({ body: { message: 'Spam' } });
	expect(report!.url).toContain('/subthreads/');
});

test('deleting a reply removes its quotes', async ({ page, service }) => {
	await service.signIn(page);
	const popup = await openThread(page);
	const answer = async (text: string) => {
		await page.keyboard.type(text);
		await popup.getByRole('button', { name: 'Invia' }).click();
		await expect(popup.getByRole('textbox')).toHaveText('');
	};
	await popup.getByRole('textbox').click();
	await answer('Primo');
	const first = popup.locator('[data-messages] > [id]', { hasText: 'Primo' }).first();
	await first.getByRole('button', { name: 'Rispondi' }).click();
	await answer('Secondo');
	await expect(popup.getByText('Primo')).toHaveCount(2);
	await first.getByRole('button', { name: 'Cancella' }).click();
	await page.getByRole('button', { name: 'Cancella la risposta' }).click();
	await expect(popup.getByText('Primo')).toHaveCount(0);
	await expect(popup.getByText('Secondo', { exact: true })).toBeVisible();
});

test('a report’s draft survives rotating the tablet and a reload', async ({ page, service }) => {
	await service.signIn(page);
	await page.setViewportSize({ width: 768, height: 1024 });
	const thread = page.getByRole('dialog', { name: 'Bacheca generale' });
	const report = async () => {
		await page.goto('/community');
		await page
			.getByRole('button', { name: /^Risposte: [1-9]/ })
			.first()
			.click();
		await thread.getByRole('button', { name: 'Segnala' }).first().click();
	};
	await report();
	await page.getByRole('button', { name: 'Altro' }).click();
	const reason = page.getByRole('dialog').last().getByRole('textbox');
	await reason.fill('Rovina il finale');
	await page.setViewportSize({ width: 1024, height: 768 });
	await expect(thread.getByRole('textbox')).toBeAttached();
	await expect(reason).toHaveValue('Rovina il finale');

	await pauseBetweenTaps(page);
	await report();
	await expect(reason).toHaveValue('Rovina il finale');
});
