import type { Page } from 'playwright/test';
import {
	expect,
	faults,
	installApp,
	leaveApp,
	openSerie,
	pauseBetweenTaps,
	returnToApp,
	settle,
	skipGuide,
	test,
	untilAnswered
} from './app.ts';

const TITLE = 'La panetteria in fondo al mare';
const SERIE = '/download?serie=la-panetteria-in-fondo-al-mare';
const STORED = '/library/download/la-panetteria-in-fondo-al-mare';

/** Downloads the first volume, which has three chapters. */
async function downloadVolume(page: Page) {
	await page.getByRole('button', { name: 'Scarica tutto' }).first().click();
	await expect(page.getByText('3 di 3 scaricati')).toBeVisible();
}

async function remove(page: Page, button: string) {
	await page.getByRole('button', { name: button, exact: true }).click();
	await pauseBetweenTaps(page);
	await page.getByRole('button', { name: 'Conferma' }).click();
}

test('a volume can be downloaded from the list, which keeps its state after Back', async ({
	page,
	service
}) => {
	await service.signIn(page);
	await page.goto('/home');
	await page.goto('/download');
	const serie = page.getByRole('button', { name: 'Capitan Ritardo' });
	await serie.click();
	await downloadVolume(page);
	await page.reload();
	await expect(page.getByText('3 di 3 scaricati')).toBeVisible();
	await page.getByRole('button', { name: 'Indietro' }).click();
	await expect(serie).toContainText('3 capitoli');

	await page.getByRole('tab', { name: 'In abbonamento' }).click();
	await expect(page.getByText('Il tuo abbonamento è scaduto')).toBeVisible();
	await page.goBack();
	await expect(page).toHaveURL('/home');
});

test('bought volumes that were taken off sale can be read, also if they aren’t downloaded', async ({
	page,
	service
}) => {
	await service.signIn(page);
	await skipGuide(page);
	const listVolumes = async (patch: Record<string, null>) => {
		await service.recover();
		// The second rule's path also matches chapters.
		await service.answer({ path: '/chapter/', times: 99 });
		await service.answer({ path: '/v1/series/la-panetteria', patch, times: 99 });
	};
	const unpublished = { 'volumes.2': null };
	await listVolumes(unpublished);
	await page.goto(SERIE);
	await page.getByRole('button', { name: 'Scarica: Capitolo 2' }).click();
	await expect(page.getByText('1 di 3 scaricati')).toBeVisible();
	const withdrawn = { 'volumes.0': null, 'volumes.1': null };
	await listVolumes({ ...withdrawn, ...unpublished });
	// The next download stores the series' new record.
	await page.getByRole('button', { name: 'Scarica: Capitolo 1' }).click();
	await expect(page.getByText('2 di 3 scaricati')).toBeVisible();
	const asked = page.waitForRequest(/v1\/series\/la-panetteria[^/]*$/);
	await page.goto('/serie/la-panetteria-in-fondo-al-mare/1/2/1/reader');
	await untilAnswered(page, asked);
	for (const next of ['1/3/1', '2/4/1']) {
		await settle(page);
		await page.locator('#readerContainer').click({ position: { x: 195, y: 300 } });
		await page.getByRole('button', { name: 'Capitolo successivo' }).click();
		await expect(page).toHaveURL(`/serie/la-panetteria-in-fondo-al-mare/${next}/reader`);
	}

	// Another device reads a chapter of a volume that was published in the meantime.
	await leaveApp(page);
	await listVolumes(withdrawn);
	const lastRead = { volume: 3, chapter: 8, page: 2 };
	const date = { lastRead: new Date().toISOString() };
	const body = { lastRead, progress: lastRead, date };
	const path = '/users/library/la-panetteria-in-fondo-al-mare/progress';
	await service.callAs('lettore', 'PUT', path, body);
	await returnToApp(page);
	await expect(page).toHaveURL(/3\/8\/2\/reader/);
});

test('weekly chapters can’t be downloaded before their publication', async ({ page, service }) => {
	await service.signIn(page, 'abbonato@example.com');
	await skipGuide(page);
	await page.goto('/serie/club-di-nuoto-per-fantasmi/9999/15/1/reader');
	await settle(page);
	await page.locator('#readerContainer').click({ position: { x: 195, y: 300 } });
	await page.getByRole('button', { name: 'Capitoli e volumi' }).click();
	await page.getByRole('button', { name: 'Scarica: Capitolo 17' }).click();
	await expect(page.getByRole('img', { name: 'Scaricato' })).toBeVisible();
	await expect(page.getByRole('button', { name: 'Scarica: Capitolo 18' })).toHaveCount(0);

	await page.goto('/download?serie=club-di-nuoto-per-fantasmi');
	const weekly = page.locator('section').filter({ hasText: 'Simulpub' });
	await weekly.getByRole('button', { name: 'Scarica tutto' }).click();
	await expect(weekly.getByText('3 di 3 scaricati')).toBeVisible();
});

test('the filter hides series without downloads, also if there are none', async ({
	page,
	service
}) => {
	await service.signIn(page);
	await page.goto('/library/serie');
	await page.getByRole('button', { name: 'Downloads' }).click();
	await expect(page).toHaveURL('/download');
	const filters = page.getByRole('button', { name: 'Filtri' });
	const popup = page.getByRole('dialog');
	await filters.click();
	await expect(popup).toBeVisible();
	// Back must only close the filters.
	await page.goBack();
	await expect(popup).toBeHidden();
	await expect(page).toHaveURL('/download');

	await filters.click();
	await page.getByText('Solo scaricati').click();
	await page.getByRole('button', { name: 'Applica' }).click();
	await expect(page.getByText('Nessun risultato')).toBeVisible();
});

test('deleting the last chapter removes the series from the downloads', async ({
	page,
	service
}) => {
	test.slow();
	await service.signIn(page);
	await page.goto(SERIE);
	await downloadVolume(page);
	await page.locator('main').getByRole('button', { name: 'Menù' }).click();
	await page.getByRole('button', { name: 'Cancellazione multipla' }).click();
	await page.getByRole('checkbox', { name: 'Ritorno a casa' }).click();
	// Back must only close the confirmation.
	await page.getByRole('button', { name: 'Cancella', exact: true }).click();
	await expect(page.getByText('Vuoi eliminare 1 capitolo?')).toBeVisible();
	await page.goBack();
	await expect(page.getByText('1 capitolo selezionato')).toBeVisible();
	await remove(page, 'Cancella');
	await expect(page.getByText('2 di 3 scaricati')).toBeVisible();
	// Waits until the history entry of the selection is removed, because its removal would cancel the next
	// navigation.
	await expect(page.getByRole('button', { name: 'Indietro' })).toBeVisible();

	await page.goto('/library/download');
	await page.getByRole('link', { name: TITLE }).click();
	await page.getByRole('button', { name: 'Volume 1' }).click();
	await page.getByRole('button', { name: 'Non guardare giù' }).click();
	await expect(page).toHaveURL(/1\/2\/1\/reader/);
	await page.goBack();
	await expect(page.getByRole('button', { name: 'Non guardare giù' })).toBeVisible();
	await page.getByRole('button', { name: 'Modifica' }).click();
	await page.getByRole('checkbox', { name: 'Tutto' }).first().check();
	await remove(page, 'Cancella');
	await expect(page.getByText('Non hai ancora scaricato volumi')).toBeVisible();
	await expect(page).toHaveURL('/library/download');
	await page.goBack();
	await expect(page).toHaveURL(SERIE);
});

test('downloads can be viewed and deleted offline', async ({ page, context, service }) => {
	await installApp(context);
	await service.signIn(page);
	await page.goto('/download');
	await page.getByRole('button', { name: TITLE }).click();
	await downloadVolume(page);
	await installApp(context);
	await context.setOffline(true);
	await expect(page.getByText('Volume 2')).toBeHidden();
	await page.getByRole('button', { name: 'Ritorno a casa' }).click();
	await expect(page).toHaveURL(/1\/\d\/\d+\/reader/);
	await page.goBack();
	await page.getByRole('button', { name: 'Indietro' }).click();
	await expect(page.getByRole('button', { name: TITLE })).toBeVisible();
	await expect(page.getByRole('button', { name: 'Capitan Ritardo' })).toBeHidden();
	await page.getByText('Menù').click();
	await page.getByRole('button', { name: 'I tuoi download' }).click();
	await expect(page).toHaveURL('/download');
	await context.setOffline(false);
	await expect(page.getByRole('button', { name: 'Capitan Ritardo' })).toBeVisible();
});

test('downloads are listed while the service is down', async ({ page, service }) => {
	await service.signIn(page);
	await page.goto(SERIE);
	await downloadVolume(page);
	await service.answer({ path: '/library/digital', times: 99, ...faults['too busy'] });
	await page.goto('/download');
	const serie = page.getByRole('button', { name: TITLE });
	await expect(serie).toBeVisible();
	await page.getByRole('button', { name: 'Filtri' }).click();
	await page.getByText('Comics', { exact: true }).click();
	await page.getByRole('button', { name: 'Applica' }).click();
	await expect(serie).toBeHidden();
	const retry = page.getByRole('button', { name: 'Riprova' });
	// The app first repeats the request itself.
	await expect(retry).toBeVisible();
	await service.recover();
	await retry.click();
	await expect(page.getByRole('button', { name: 'Capitan Ritardo' })).toBeVisible();
});

test('all downloads can be deleted together', async ({ page, service }) => {
	await service.signIn(page);
	await page.goto(SERIE);
	await downloadVolume(page);
	await page.locator('main').getByRole('button', { name: 'Menù' }).click();
	await page.getByRole('button', { name: 'Gestisci lo spazio' }).click();
	await remove(page, 'Elimina tutti i download');
	await expect(page.getByRole('button', { name: 'Elimina tutti i download' })).toBeHidden();
	// Back must be ignored until the files are deleted.
	await expect(page.getByRole('dialog')).toHaveCount(0);
	await expect(page.getByText('Vorlan', { exact: true }).locator('+ dd')).toHaveText(/KB$/);
	await page.goBack();
	await expect(
		page.getByRole('button', { name: 'Scarica: Capitolo 1', exact: true })
	).toBeVisible();
});

test('Back from a directly opened downloads page returns to the list', async ({
	page,
	service
}) => {
	await service.signIn(page);
	await page.goto(STORED);
	await page.getByRole('button', { name: 'Indietro' }).click();
	await expect(page).toHaveURL('/library/download');
});

test('downloads can be opened from a series, and Back returns to it', async ({ page, service }) => {
	await service.signIn(page, 'abbonato@example.com');
	await page.goto('/home');
	const popup = await openSerie(page, 'capitan-ritardo', 'Capitan Ritardo');
	await popup.getByRole('button', { name: 'Scarica' }).click();
	await expect(page.getByText('Volume 1')).toBeVisible();
	await expect(popup).toHaveCount(0);
	await page.getByRole('button', { name: 'Indietro' }).click();
	await expect(popup).toBeVisible();

	// A series that is added to the library must also be listed on the download page.
	await page.goto('/download?tab=subscription');
	const listed = page.getByRole('main').getByRole('button');
	await expect(listed.filter({ hasText: 'Il processo alla Luna' })).toBeVisible();
	await openSerie(page, 'capitan-ritardo', 'Capitan Ritardo');
	await popup.getByRole('button', { name: 'Libreria' }).click();
	await page.getByRole('switch', { name: 'Digitale' }).click();
	await expect(page.getByRole('switch', { name: 'Digitale' })).toBeChecked();
	await page.goBack();
	await page.goBack();
	await expect(listed.filter({ hasText: 'Capitan Ritardo' })).toBeVisible();
});

for (const [email, text, button] of [
	['nuovo@example.com', 'Abbonati per scaricare le serie incluse', 'Abbonati'],
	[undefined, 'Ancora nessun acquisto', 'Accedi']
] as const) {
	test(`${email ? 'a user without a subscription' : 'a guest'} sees what is required to download`, async ({
		page,
		service
	}) => {
		if (email) await service.signIn(page, email);
		await page.goto('/download?tab=subscription');
		await expect(page.getByText(text)).toBeVisible();
		await expect(page.locator('main').getByRole('button', { name: button })).toBeVisible();
	});
}
