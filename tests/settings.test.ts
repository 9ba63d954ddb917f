import type { Locator, Page } from 'playwright/test';
import { expect, pauseBetweenTaps, test, type Service } from './app.ts';

const USERS = '/main/v1/users';
const FAILED = /Si è verificato un errore/;

const saves = async (service: Service) =>
	(await service.requests(USERS)).filter(
		({ method, url }) => method === 'PUT' && new URL(url, 'http://x').pathname === USERS
	);

/** The phone puts the app away, and may end it at any moment. */
const leaveApp = (page: Page) =>
	page.evaluate(() => {
		Object.defineProperty(document, 'hidden', { value: true, configurable: true });
		document.dispatchEvent(new Event('visibilitychange'));
	});

/** Its label, which takes taps beside it too, lies over the switch. */
const flip = (toggle: Locator) => toggle.tap({ force: true });

test.beforeEach(({ page, service }) => service.signIn(page));

test('a setting is kept over a restart, and a refused one goes back', async ({ page, service }) => {
	await page.goto('/settings');
	const newsletter = page.getByRole('switch', { name: 'Newsletter' });
	const vibration = page.getByRole('switch', { name: 'Vibrazione' });
	await flip(newsletter);
	await flip(vibration);
	await expect.poll(() => saves(service)).toHaveLength(1);
	await page.reload();
	await expect(newsletter).not.toBeChecked();
	await expect(vibration).toBeChecked();

	// The first save is sent again where its answer came too late for the reload.
	await service.answer({ method: 'PUT', path: USERS, status: 500, body: 'DOWN', times: 2 });
	await flip(newsletter);
	await expect(page.getByText(FAILED)).toBeVisible();
	await expect(newsletter).not.toBeChecked();
});

test('what is set on a page is saved once, when it or the app is left', async ({
	page,
	service
}) => {
	await page.goto('/settings');
	await page.getByRole('button', { name: 'Notifiche' }).tap();
	const friends = page.getByRole('switch', { name: 'Amici' });
	await page.getByRole('button', { name: 'Personalizza' }).first().tap();
	await page.getByText('Regali ricevuti').tap();
	await flip(page.getByRole('switch', { name: 'Community' }));
	expect(await saves(service)).toHaveLength(0);
	await page.goBack();
	await expect.poll(() => saves(service)).toHaveLength(1);
	expect((await saves(service))[0]!.body).toMatchObject({
		settings: {
			newsletter: true,
			notifications: {
				friends: { recommendations: true, requests: true, gifts: false },
				community: { discussions: false, shares: false, reactions: false },
				calendar: { releases: true }
			}
		}
	});

	await page.getByRole('button', { name: 'Notifiche' }).tap();
	await flip(friends);
	// The app ends before the service has answered: the next start saves it.
	await service.answer({ method: 'PUT', path: USERS, unanswered: true, times: 1 });
	await leaveApp(page);
	await expect.poll(() => saves(service)).toHaveLength(2);
	await page.reload();
	await expect.poll(() => saves(service)).toHaveLength(3);
	await page.reload();
	await expect(friends).not.toBeChecked();
});

test('the profile shows the new texts and pictures', async ({ page, service }) => {
	await page.goto('/profile/@lettore');
	await page.getByRole('link', { name: 'Modifica profilo' }).tap();
	const bio = page.getByLabel('Bio');
	await bio.fill('Leggo anche in ascensore.');
	// What was written isn't lost with a failure, and goes out with the next save.
	await service.answer({ method: 'PUT', path: USERS, status: 500, body: 'DOWN', times: 1 });
	await page.goBack();
	await expect(page.getByText(FAILED)).toBeVisible();
	await page.getByRole('link', { name: 'Modifica profilo' }).tap();
	await expect(bio).toHaveValue('Leggo anche in ascensore.');

	const picture = await page.screenshot();
	await page
		.locator('input[type=file]')
		.first()
		.setInputFiles({ name: 'io.png', mimeType: 'image/png', buffer: picture });
	await expect.poll(async () => (await saves(service)).length).toBe(2);
	expect((await saves(service))[1]!.body).toMatchObject({
		bio: 'Leggo anche in ascensore.',
		profileImage: expect.stringMatching(/\/userImage\/.*\?t=\d+$/)
	});
	await page.goBack();
	await expect(page.getByText('Leggo anche in ascensore.')).toBeVisible();
});

test('all settings of the profile wait for the button that saves them', async ({
	page,
	service
}) => {
	await page.goto('/profile/settings');
	const hide = page.getByRole('button', { name: 'Privato' }).first();
	await hide.tap();
	await page.getByRole('tab', { name: 'Notifiche' }).tap();
	await page.getByRole('tab', { name: 'Profilo' }).tap();
	await expect(hide).toHaveAttribute('aria-pressed', 'false');
	await hide.tap();
	await pauseBetweenTaps(page);
	await page.getByRole('button', { name: 'Salva' }).tap();
	await expect.poll(() => saves(service)).toHaveLength(1);
	await page.reload();
	await expect(hide).toHaveAttribute('aria-pressed', 'true');
});
