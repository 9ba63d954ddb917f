import type { Page } from 'playwright/test';
import { expect, faults, leaveApp, test } from './app.ts';

const popup = (page: Page) => page.getByRole('dialog');
const edit = (page: Page, name: string) =>
	page.getByRole('button', { name: `Modifica: ${name}` }).tap();

test('a favourite series can be searched, moved to the top, and is saved on Back', async ({
	page,
	service
}) => {
	await service.signIn(page);
	await page.goto('/profile/@lettore');
	await edit(page, 'Serie preferite');
	await popup(page).getByRole('button', { name: 'Aggiungi serie' }).tap();
	await popup(page).getByPlaceholder('Cerca').fill('kitsune');
	await popup(page).getByRole('checkbox', { name: 'Kitsune & Associati' }).tap();
	await popup(page).getByRole('button', { name: 'Aggiungi', exact: true }).tap();
	await popup(page).getByRole('button', { name: 'Sposta Kitsune & Associati' }).focus();
	for (const key of ['Space', 'ArrowUp', 'ArrowLeft', 'ArrowLeft', 'Space']) {
		await page.keyboard.press(key);
	}
	await page.goBack();
	await expect(page.getByText('7/10', { exact: true })).toBeVisible();

	const sent = async () =>
		(await service.requests('/main/v1/users')).find(({ method }) => method === 'PUT');
	await expect.poll(sent).toBeDefined();
	await page.reload();
	await expect(page.getByText('7/10', { exact: true })).toBeVisible();
	await expect(page.locator('main')).toContainText(/Kitsune & Associati.*Ferro e cannella/s);
});

test('a removed favourite doesn’t reappear after a reload, and another can be added', async ({
	page,
	service
}) => {
	await service.signIn(page);
	await page.goto('/profile/@lettore');
	await edit(page, 'Personaggi preferiti');
	await popup(page).getByRole('button', { name: 'Rimuovi personaggi' }).tap();
	await popup(page)
		.getByRole('button', { name: /^Rimuovi / })
		.first()
		.tap();
	await service.answer({ method: 'PUT', path: '/main/v1/users', unanswered: true, times: 1 });
	// The phone terminates the app while the editor is open.
	await leaveApp(page);
	await expect(page.getByText('4/10', { exact: true })).toBeVisible();
	await page.reload();
	await expect(page.getByText('4/10', { exact: true })).toBeVisible();
	await page.reload();
	await expect(page.getByText('4/10', { exact: true })).toBeVisible();

	// The second change is displayed although the first one is still being saved.
	await service.answer({ method: 'PUT', path: '/main/v1/users', unanswered: true });
	for (const number of ['5/10', '6/10']) {
		await edit(page, 'Personaggi preferiti');
		await popup(page).getByRole('button', { name: 'Aggiungi personaggi' }).tap();
		await popup(page).getByRole('checkbox', { checked: false }).first().tap();
		await popup(page).getByRole('button', { name: 'Aggiungi', exact: true }).tap();
		await popup(page).getByRole('button', { name: 'Chiudi' }).tap();
		await expect(page.getByText(number, { exact: true }).last()).toBeVisible();
	}
});

test('unsaved favourites are restored when the editor is opened again', async ({
	page,
	service
}) => {
	await service.signIn(page);
	await service.answer({ method: 'PUT', path: '/main/v1/users', ...faults.refused });
	await page.goto('/profile/@lettore');
	await edit(page, 'Personaggi preferiti');
	await popup(page).getByRole('button', { name: 'Rimuovi personaggi' }).tap();
	await popup(page)
		.getByRole('button', { name: /^Rimuovi / })
		.first()
		.tap();
	await popup(page).getByRole('button', { name: 'Chiudi' }).tap();
	await expect(page.getByText('Si è verificato un errore')).toBeVisible();
	await expect(page.getByText('5/10', { exact: true })).toBeVisible();

	await edit(page, 'Personaggi preferiti');
	await expect(popup(page).getByRole('button', { name: /^Sposta / })).toHaveCount(4);
	await popup(page).getByRole('button', { name: 'Chiudi' }).tap();
	await expect(page.getByText('4/10', { exact: true })).toBeVisible();
});
