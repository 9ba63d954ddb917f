import type { Page } from 'playwright/test';
import { expect, openSerie, pauseBetweenTaps, signInByForm, test } from './app.ts';

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

/** Answers the confirmation popup. */
async function confirm(page: Page, answer: string) {
	const question = page.getByRole('dialog', { name: 'Conferma' });
	await question.getByRole('button', { name: answer }).click();
}

test('a friendship can be requested, accepted and ended', async ({ page, service }) => {
	await service.signIn(page);
	await page.goto('/profile/@umberto_umlaut');
	await expect(page.getByText('Questo profilo è privato')).toBeVisible();
	await button(page, 'Aggiungi').click();
	await expect(page.getByText('Richiesta inviata')).toBeVisible();
	await expect.poll(() => service.requests('/friend/request/')).toHaveLength(1);

	await service.callAs('umberto_umlaut', 'PUT', '/users/friend/accept/lettore');
	await page.reload();
	await expect(page.getByText('Questo profilo è privato')).toBeHidden();
	await expect(page.getByRole('heading', { name: 'Serie preferite' })).toBeVisible();
	await expect(page.getByRole('button', { name: /^\d+ Amici$/ })).toBeVisible();

	await button(page, 'Siete amici').click();
	await expect(page.getByRole('dialog', { name: 'Conferma' })).toBeVisible();
	await page.goBack();
	await expect(page.getByRole('dialog')).toBeHidden();
	await pauseBetweenTaps(page);
	await button(page, 'Siete amici').click();
	await confirm(page, 'Rimuovi');
	await expect(button(page, 'Aggiungi')).toBeVisible();
	// Content for friends must be hidden.
	await expect(page.getByText('Questo profilo è privato')).toBeVisible();
	await expect(page.getByRole('heading', { name: 'Serie preferite' })).toBeHidden();
});

/**
 * For each case: what the other user does while their profile is open, the outdated action, and the
 * expected result.
 */
const meanwhile: [
	username: string,
	call: [method: string, path: string],
	tap: string,
	shown: string,
	notice?: string
][] = [
	[
		'miele_e_mecha',
		['DELETE', '/users/friend/remove-pending/lettore'],
		'Accetta',
		'Aggiungi',
		'miele_e_mecha ha ritirato la richiesta'
	],
	['miele_e_mecha', ['DELETE', '/users/friend/remove-pending/lettore'], 'Rifiuta', 'Aggiungi'],
	['petra_pixel', ['POST', '/users/friend/request/lettore'], 'Aggiungi', 'Siete amici'],
	['ondina', ['DELETE', '/users/friend/remove/lettore'], 'Siete amici', 'Aggiungi']
];

for (const [username, call, tap, shown, notice] of meanwhile) {
	test(`handles an outdated "${tap}" button after ${username}’s ${call.join(' ')}`, async ({
		page,
		service
	}) => {
		await service.signIn(page);
		await page.goto(`/profile/@${username}`);
		await expect(button(page, tap)).toBeVisible();
		await service.callAs(username, ...call);
		await button(page, tap).click();
		if (tap === 'Siete amici') await confirm(page, 'Rimuovi');
		if (notice) await expect(page.getByText(notice)).toBeVisible();
		await expect(button(page, shown)).toBeVisible();
		if (!notice) await expect(page.getByText('Si è verificato un errore')).toBeHidden();
	});
}

test('a failed friend request is reverted and reported', async ({ page, service }) => {
	await service.signIn(page);
	await page.goto('/profile/@petra_pixel');
	await service.answer({ path: '/friend/request/', status: 500, body: 'DOWN' });
	await button(page, 'Aggiungi').click();
	await expect(page.getByText('Si è verificato un errore')).toBeVisible();
	await expect(button(page, 'Aggiungi')).toBeVisible();
});

test('accepted requests move to the list of friends, which Back reopens', async ({
	page,
	service
}) => {
	await service.signIn(page);
	await page.goto('/profile');
	await expect(page).toHaveURL('/profile/@lettore');
	await button(page, '15 Amici').click();
	const friends = page.getByRole('dialog', { name: 'Amici' });
	await friends.getByRole('tab', { name: 'Richieste 3' }).click();
	await friends.getByRole('button', { name: 'Accetta' }).first().dblclick();
	await expect(friends.getByRole('tab', { name: 'Richieste 2' })).toBeVisible();
	await friends.getByRole('tab', { name: 'Amici' }).click();
	await friends.getByRole('link', { name: '@miele_e_mecha' }).click();
	await expect(button(page, 'Siete amici')).toBeVisible();
	await page.goBack();
	await expect(friends.getByRole('link', { name: '@miele_e_mecha' })).toBeVisible();
	await friends.getByRole('button', { name: 'Rimuovi' }).first().click();
	await confirm(page, 'Rimuovi');
	await friends.getByRole('button', { name: 'Chiudi' }).click();
	await expect(button(page, '15 Amici')).toBeVisible();
});

test('a deleted review is removed from the profile', async ({ page, service }) => {
	await service.signIn(page);
	await page.goto('/profile');
	const reviews = page.getByRole('article');
	const title = (await reviews.first().getByRole('heading').innerText()).trim();
	await expect(page.getByText('10 Recensioni')).toBeVisible();
	await reviews.first().getByRole('button', { name: title }).click();
	await page.getByRole('dialog').getByRole('button', { name: 'Menù' }).click();
	await button(page, 'Cancella').click();
	await button(page, 'Cancella recensione').click();
	await expect(page.getByText('9 Recensioni')).toBeVisible();
	await expect(reviews.filter({ hasText: title })).toBeHidden();
	await expect(page).toHaveURL('/profile/@lettore');
});

test('the profile’s counters are updated by popups above it', async ({ page, service }) => {
	await service.signIn(page);
	await page.goto('/profile');
	await expect(page.getByText('63 Libreria')).toBeVisible();
	const serie = await openSerie(page, 'condominio-vesuvio', 'Condominio Vesuvio');
	await serie.getByRole('button', { name: 'Libreria' }).click();
	const formats = page.getByRole('dialog', { name: 'Libreria' });
	await formats.getByRole('switch', { name: 'Digitale' }).click();
	await expect(formats.getByRole('switch', { name: 'Digitale' })).toBeChecked();
	await page.goBack();
	await page.goBack();
	await expect(page.getByText('64 Libreria')).toBeVisible();
});

test('signing in over a profile shows the friendship, and the friend’s library can be opened', async ({
	page
}) => {
	await page.goto('/profile/@ondina');
	await button(page, 'Aggiungi').click();
	await signInByForm(page);
	await expect(button(page, 'Siete amici')).toBeVisible();
	const sections = page.getByRole('navigation', { name: 'Sezioni' });
	await sections.getByRole('link', { name: 'Libreria' }).click();
	await expect(page).toHaveURL(/\/library\?.*user=ondina/);
});

test('a series is recommended to a friend only once', async ({ page, service }) => {
	await service.signIn(page);
	await page.goto('/serie/capitan-ritardo');
	const popup = page.getByRole('dialog', { name: 'Condividi' });
	for (const outcome of [
		'Serie consigliata con successo',
		'Hai già raccomandato questa serie a questo utente'
	]) {
		await page.getByRole('main').getByRole('button', { name: 'Menù' }).click();
		await button(page, 'Condividi').click();
		await popup.getByRole('button', { name: 'Amici' }).click();
		await expect(popup.getByRole('button', { name: 'Invia' })).toBeDisabled();
		await popup.getByPlaceholder('Cerca un amico').fill('ond');
		await popup.getByRole('button', { name: 'ondina' }).click();
		await popup.getByLabel('Messaggio').fill('Arriva tardi, ma arriva');
		await service.answer({ path: '/recommend', held: true });
		await popup.getByRole('button', { name: 'Invia' }).click();
		await expect(popup.getByRole('button', { name: 'Annulla' })).toBeDisabled();
		await service.release();
		await expect(page.getByText(outcome)).toBeVisible();
	}
	await expect(popup.getByLabel('Messaggio')).toHaveValue('Arriva tardi, ma arriva');
});
