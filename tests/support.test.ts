import { expect, loseAnswer, pauseBetweenTaps, signInByForm, test } from './app.ts';

test('questions can be searched or opened by category, and Back returns to the overview', async ({
	page
}) => {
	await page.goto('/support/faq');
	const question = (name: string) => page.getByRole('button', { name });
	await page.getByPlaceholder('Cerca').fill('COUPON');
	await expect(question('Perché il mio coupon non vale')).toContainText('Coupon');
	await expect(page.getByText('Le più lette')).toBeHidden();
	await page.getByPlaceholder('Cerca').fill('drago');
	await expect(page.getByText('Nessuna domanda trovata')).toBeVisible();
	await page.getByPlaceholder('Cerca').fill('');

	await question('Shop').click();
	await question('Posso regalare un volume?').click();
	await expect(page.getByText('un regalo inviato non si può annullare')).toBeVisible();
	await question('Profilo').click();
	await expect(question('Chi vede la mia libreria?')).toBeVisible();
	await page.goBack();
	await expect(page.getByText('Le più lette')).toBeVisible();
});

test('common questions are available offline', async ({ page, service, context }) => {
	await service.signIn(page);
	await page.clock.install();
	await page.goto('/support');
	const report = page.getByRole('button', { name: 'Segnala un problema' });
	await expect(report).toBeVisible();
	// Waits until the app has preloaded the code that it needs offline, a few seconds after the start.
	await page.clock.fastForward(4000);
	await page.waitForTimeout(1000);
	await context.setOffline(true);
	await expect(report).toBeHidden();
	await page.getByRole('button', { name: 'Domande comuni' }).click();
	await expect(page.getByText('Le più lette')).toBeVisible();
});

test('a support form keeps its input until it was sent once', async ({ page, service }) => {
	await service.signIn(page);
	await page.goto('/support');
	await page.getByRole('button', { name: 'Segnala un problema' }).click();
	const message = page.getByLabel('Messaggio');
	const send = page.getByRole('button', { name: 'Invia' });
	await message.fill('Troppo');
	await page.goBack();
	await page.getByRole('button', { name: 'Segnala un problema' }).click();
	await expect(message).toHaveValue('Troppo');
	await send.click();
	await expect(page.getByText('Il messaggio è troppo breve')).toBeVisible();
	await message.fill('La pagina 12 resta bianca.');
	await service.answer({ path: '/tickets/create', status: 500 });
	await send.click();
	await expect(page.getByText('Si è verificato un errore')).toBeVisible();
	await page.reload();
	await expect(message).toHaveValue('La pagina 12 resta bianca.');
	await service.answer({ path: '/tickets/create', held: true });
	await send.click();
	await page.goBack();
	await page.getByRole('button', { name: 'Segnala un problema' }).click();
	await service.release();
	await expect(page.getByText('Tutto è andato a buon fine')).toBeVisible();
	await expect(message).toHaveValue('');
	// After a restart, the form must contain the new draft and nothing of the sent request.
	await page.getByLabel('Username').fill('Un altro');
	await pauseBetweenTaps(page);
	await page.reload();
	await expect(page.getByLabel('Username')).toHaveValue('Un altro');
	await expect(message).toHaveValue('');
	await message.fill('Anche la pagina 13.');
	await loseAnswer(page, '/tickets/create');
	await send.click();
	await expect(message).toHaveValue('');
	expect(await service.requests('/tickets/create')).toHaveLength(3);
});

test('a guest’s message to the support is discarded when they leave, unless it is being sent', async ({
	page,
	service
}) => {
	const contact = page.getByRole('link', { name: 'Contattaci' });
	const message = page.getByLabel('Messaggio');
	const send = page.getByRole('button', { name: 'Invia' });
	await page.goto('/login');
	await contact.click();
	await message.fill('Il codice non arriva.');
	await page.goBack();
	await contact.click();
	await expect(message).toHaveValue('');

	await page.getByLabel('Email').fill('ospite@example.com');
	await page.getByLabel('Richiesta').fill('Non riesco ad accedere');
	await message.fill('Il codice non arriva.');
	await service.answer({ path: '/tickets/create', held: true, status: 500 });
	await send.click();
	await page.goBack();
	await contact.click();
	await expect(message).toHaveValue('');
	await service.release();
	await expect(message).toHaveValue('Il codice non arriva.');
	await service.recover();
	await send.click();
	await expect(page.getByText('Grazie per averci contattato')).toBeVisible();
	expect(await service.requests('/tickets/create')).toMatchObject([
		{},
		{ body: { message: { email: 'ospite@example.com', title: 'Non riesco ad accedere' } } }
	]);
});

test('a guest’s request for a role is kept while they sign in, but discarded if they leave', async ({
	page
}) => {
	const open = page.getByRole('button', { name: 'Diventa staffer' });
	const reason = page.getByRole('textbox', { name: 'Perché' });
	const email = page.getByLabel('Email', { exact: true });
	const text = 'Leggo manga da vent’anni e conosco ogni edizione italiana.';
	await page.goto('/support');
	await open.click();
	await reason.fill(text);
	await page.goBack();
	await open.click();
	await expect(reason).toHaveValue('');

	await page.getByLabel('Nome', { exact: true }).fill('Lia');
	await page.getByLabel('Cognome').fill('Rossi');
	await email.fill('ospite@example.com');
	await reason.fill(text);
	const send = page.getByRole('button', { name: 'Invia' });
	await send.click();
	await signInByForm(page);
	await expect(email).toHaveValue('lettore@example.com');
	await expect(reason).toHaveValue(text);
	await send.click();
	await expect(page.getByText('Tutto è andato a buon fine')).toBeVisible();
});

test('users can report missing content', async ({ page, service }) => {
	await service.signIn(page);
	await page.goto('/support/missing');
	const message = page.getByLabel('Messaggio');
	await page.getByRole('checkbox', { name: 'Capitolo' }).check();
	await message.fill('Manca il capitolo 12.');
	await page.getByRole('button', { name: 'Invia' }).click();
	await expect(message).toHaveValue('');
	expect(await service.requests('/tickets/create')).toMatchObject([
		{ body: { message: { text: 'Manca il capitolo 12.' }, content: ['chapter'] } }
	]);
});

test('a ticket supports pictures and displays new replies automatically', async ({
	page,
	service
}) => {
	await service.signIn(page);
	await page.clock.install();
	// Delays decoding, as for a large photo.
	await page.addInitScript(() => {
		const { createImageBitmap } = window;
		window.createImageBitmap = async (source: ImageBitmapSource) => {
			await new Promise((resolve) => setTimeout(resolve, 1000));
			return createImageBitmap(source);
		};
	});
	await page.goto('/support/tickets');
	const ticket = page.getByRole('button', { name: /Bug Risposto/ });
	await ticket.click();
	await expect(page.getByText('Intanto leggo in verticale')).toBeVisible();
	await page.getByPlaceholder('Messaggio...').fill('Eccola!');
	await service.answer({ path: '/messages', status: 500 });
	const send = page.getByRole('button', { name: 'Invia' });
	await send.click();
	await expect(page.getByText('Si è verificato un errore')).toBeVisible();
	await expect(page.getByPlaceholder('Messaggio...')).toHaveValue('Eccola!');
	const [chooser] = await Promise.all([
		page.waitForEvent('filechooser'),
		page.getByRole('button', { name: 'Carica' }).click()
	]);
	await chooser.setFiles('static/app_icon.png');
	// Selecting the same picture again must not add it twice.
	await chooser.setFiles('static/app_icon.png');
	await send.click();
	const message = page.getByRole('listitem').filter({ hasText: 'Eccola!' });
	await expect(message.getByRole('button', { name: 'File allegati' })).toBeVisible();
	await service.setClock(new Date(Date.now() + 60_000).toISOString());
	await page.clock.fastForward('03:05');
	await expect(page.getByRole('listitem').last()).toContainText('Ricevuto, grazie!');
	await page.goBack();
	await expect(ticket).toContainText('Ricevuto, grazie!');
});

test('a pending message is added to its own ticket after another one was opened', async ({
	page,
	service
}) => {
	await service.signIn(page);
	await page.goto('/support/tickets');
	const ticket = page.getByRole('button', { name: /Bug Risposto/ });
	const other = page.getByRole('button', { name: /Bug Chiuso|Feedback/ }).first();
	await page.getByPlaceholder('Cerca').fill('balena');
	await expect(ticket).toBeHidden();
	await expect(page.getByText('Lettere a una balena')).toBeVisible();
	await page.getByPlaceholder('Cerca').fill('');
	const back = page.getByRole('button', { name: 'Indietro' }).last();
	const field = page.getByPlaceholder('Messaggio...');
	const send = page.getByRole('button', { name: 'Invia' });
	await ticket.click();
	await field.fill('Ho aggiornato l’app.');
	await service.answer({ path: '/messages', held: true });
	const sent = page.waitForResponse(/\/messages/);
	await send.click();
	await field.fill('Ho aggiornato l’app. E ora?');
	await back.click();
	await ticket.click();
	await expect(field).toHaveValue(/E ora\?$/);
	await back.click();
	await other.click();
	await service.release();
	await sent;
	await back.click();
	await expect(ticket).toContainText('Ho aggiornato l’app.');
	await expect(other).not.toContainText('Ho aggiornato l’app.');

	// A message whose response was lost must not be sent twice.
	await ticket.click();
	await expect(field).toHaveValue('E ora?');
	await field.fill('Adesso funziona.');
	await loseAnswer(page, '/messages');
	await send.click();
	await expect(field).toHaveValue('');
	expect(await service.requests('/messages')).toHaveLength(2);

	// A second photo without text must be sent as a separate message.
	const photo = page.getByText('app_icon.png');
	const sendPhoto = async () => {
		const [chooser] = await Promise.all([
			page.waitForEvent('filechooser'),
			page.getByRole('button', { name: 'Carica' }).click()
		]);
		await chooser.setFiles('static/app_icon.png');
		await expect(photo).toBeVisible();
		await send.click();
	};
	await sendPhoto();
	await expect(photo).toBeHidden();
	await page.route(/\/messages$/, (route) => route.abort(), { times: 1 });
	await sendPhoto();
	await expect(page.getByText('Si è verificato un errore')).toBeVisible();
	await pauseBetweenTaps(page);
	await send.click();
	await expect(photo).toBeHidden();
	expect(await service.requests('/messages')).toHaveLength(4);
});
