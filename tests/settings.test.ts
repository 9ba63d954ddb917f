import type { Locator } from 'playwright/test';
import type { User } from '../src/lib/core/records.ts';
import {
	expect,
	fromPhone,
	leaveApp,
	loseNetwork,
	pauseBetweenTaps,
	returnToApp,
	test,
	untilAnswered,
	type Service
} from './app.ts';

const USERS = '/main/v1/users';
const FAILED = /Si è verificato un errore/;

const saves = async (service: Service) =>
	(await service.requests(USERS)).filter(
		({ method, url }) => method === 'PUT' && new URL(url, 'http://x').pathname === USERS
	);

/** The switch is covered by its label, which also receives taps next to it. */
const flip = (toggle: Locator) => toggle.locator('xpath=ancestor::label').tap();

test.beforeEach(({ page, service }) => service.signIn(page));

test('a setting survives a restart, and a rejected one is reverted', async ({ page, service }) => {
	await page.goto('/settings');
	const newsletter = page.getByRole('switch', { name: 'Newsletter' });
	const vibration = page.getByRole('switch', { name: 'Vibrazione' });
	// The first request gets no response, so the change must be sent again after the reload.
	await service.answer({ method: 'PUT', path: USERS, unanswered: true });
	await flip(newsletter);
	await flip(vibration);
	await expect.poll(() => saves(service)).toHaveLength(1);
	await page.reload();
	await expect(newsletter).not.toBeChecked();
	await expect(vibration).toBeChecked();
	await expect.poll(() => saves(service)).toHaveLength(2);

	await service.answer({ method: 'PUT', path: USERS, status: 500, body: 'DOWN' });
	await flip(newsletter);
	await expect(page.getByText(FAILED)).toBeVisible();
	await expect(newsletter).not.toBeChecked();
});

test('changed settings are saved together when the user leaves the page or the app', async ({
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
	// The app is terminated before the service responds, so the next start has to save the change.
	await service.answer({ method: 'PUT', path: USERS, unanswered: true, times: 1 });
	await leaveApp(page);
	await expect.poll(() => saves(service)).toHaveLength(2);
	await page.reload();
	await expect.poll(() => saves(service)).toHaveLength(3);
	await page.reload();
	await expect(friends).not.toBeChecked();
});

test('edited texts and pictures appear in the profile', async ({ page, service }) => {
	await page.goto('/profile/@lettore');
	await page.getByRole('link', { name: 'Modifica profilo' }).tap();
	const bio = page.getByLabel('Bio');
	await bio.fill('Leggo in ascensore.');
	const failed = { method: 'PUT', path: USERS, status: 500, body: 'DOWN' };
	await service.answer({ ...failed, held: true, times: 2 });
	await page.goBack();
	await page.getByRole('link', { name: 'Modifica profilo' }).tap();
	await bio.fill('Leggo anche in ascensore.');
	// The latest text must survive the failed request and be sent with the next save.
	await page.goBack();
	await service.release();
	await expect.poll(() => saves(service)).toHaveLength(2);
	await expect(page.getByText(FAILED)).toBeVisible();
	await page.getByRole('link', { name: 'Modifica profilo' }).tap();
	await expect(bio).toHaveValue('Leggo anche in ascensore.');

	const picture = { name: 'io.png', mimeType: 'image/png', buffer: await page.screenshot() };
	const inputs = page.locator('input[type=file]');
	await inputs.first().setInputFiles(picture);
	await expect.poll(() => saves(service)).toHaveLength(3);
	expect((await saves(service))[2]!.body).toMatchObject({
		bio: 'Leggo anche in ascensore.',
		profileImage: expect.stringMatching(/\/userImage\/.*\?t=\d+$/)
	});
	await inputs.last().setInputFiles(picture);
	await expect.poll(() => saves(service)).toHaveLength(4);
	expect((await saves(service))[3]!.body).toMatchObject({
		coverImage: expect.stringContaining('/userImage/')
	});
	await page.goBack();
	await expect(page.getByText('Leggo anche in ascensore.')).toBeVisible();
});

test('a rejected bio keeps its text and error, and other changes are saved', async ({ page }) => {
	let refusals = 0;
	await page.route(/\/main\/v1\/users(\?|$)/, async (route) => {
		const request = route.request();
		if (request.method() !== 'PUT' || request.postDataJSON().bio !== 'Brutta parola') {
			return route.continue();
		}
		refusals++;
		const headers = { 'access-control-allow-origin': '*' };
		await route.fulfill({ status: 400, json: { message: 'BAD_REQUEST.BIO' }, headers });
	});
	await page.goto('/profile/@lettore');
	await page.getByRole('link', { name: 'Modifica profilo' }).tap();
	const bio = page.getByLabel('Bio');
	await bio.fill('Brutta parola');
	const untilSaved = () =>
		page.waitForResponse((answer) => answer.request().method() === 'PUT' && answer.ok());
	// Saved while the page is open, because the user may leave it by closing the browser tab.
	const isPrivate = untilSaved();
	await page.getByRole('button', { name: 'Privato' }).tap();
	await isPrivate;
	await expect(page.getByText('La bio non è stata accettata').first()).toBeVisible();

	await page.goto('/settings');
	const newsletter = page.getByRole('switch', { name: 'Newsletter' });
	const isFlipped = untilSaved();
	await flip(newsletter);
	await isFlipped;
	await page.reload();
	await expect(newsletter).not.toBeChecked();
	await page.goto('/settings/modify-profile');
	await expect(page.getByRole('button', { name: 'Privato' })).toHaveAttribute(
		'aria-pressed',
		'true'
	);
	await expect(bio).toHaveValue('Brutta parola');
	await expect(page.getByRole('alert')).toContainText('La bio non è stata accettata');
	// The rejected text was sent twice: together with the other field, and then alone.
	expect(refusals).toBe(2);
	await bio.fill('Bella parola');
	await expect(page.getByRole('alert')).toHaveCount(0);
});

test('saving doesn’t overwrite changes of another device', async ({ page, service }) => {
	const settings = async () =>
		(await service.callAs<User>('lettore', 'GET', '/users')).settings ?? {};
	const elsewhere = async (changes: object) =>
		service.callAs('lettore', 'PUT', '/users', { settings: { ...(await settings()), ...changes } });

	await page.goto('/profile/settings');
	await expect(page.getByText('Newsletter')).toBeVisible();
	await elsewhere({ privateProfile: true });
	await page.getByRole('checkbox').last().tap({ force: true });
	await page.getByRole('button', { name: 'Salva' }).tap();
	await expect.poll(settings).toMatchObject({ newsletter: false, privateProfile: true });

	await page.goto('/settings/notifications');
	await expect(page.getByRole('switch', { name: 'Amici' })).toBeChecked();
	const { notifications } = await settings();
	await elsewhere({ notifications: { ...notifications, friends: { gifts: false } } });
	await flip(page.getByRole('switch', { name: 'Community' }));
	await page.goBack();
	await expect.poll(settings).toMatchObject({
		notifications: { friends: { gifts: false }, community: { reactions: false } }
	});
});

test('a bio that could not be saved gives way to a newer one from another device', async ({
	page,
	service
}) => {
	await page.goto('/profile/@lettore');
	await page.getByRole('link', { name: 'Modifica profilo' }).tap();
	await page.getByLabel('Bio').fill('Leggo in ascensore.');
	await service.answer({ method: 'PUT', path: USERS, status: 500, body: 'DOWN' });
	await page.goBack();
	await expect(page.getByText(FAILED)).toBeVisible();
	await service.callAs('lettore', 'PUT', '/users', { bio: 'Leggo sul tram.' });
	await page.reload();
	await expect.poll(() => saves(service)).toHaveLength(3);
	await expect(page.getByText('Leggo sul tram.')).toBeVisible();
	const { bio } = await service.callAs<User>('lettore', 'GET', '/users');
	expect(bio).toBe('Leggo sul tram.');
});

test('a bio that could not be saved replaces an older one from another device', async ({
	page,
	service
}) => {
	await page.goto('/profile/@lettore');
	const edit = page.getByRole('link', { name: 'Modifica profilo' });
	await edit.tap();
	await service.callAs('lettore', 'PUT', '/users', { bio: 'Leggo sul tram.' });
	await page.getByLabel('Bio').fill('Leggo in ascensore.');
	await service.answer({ method: 'PUT', path: USERS, status: 500, body: 'DOWN' });
	await page.goBack();
	await expect(page.getByText(FAILED)).toBeVisible();
	await edit.tap();
	await expect(page.getByLabel('Bio')).toHaveValue('Leggo in ascensore.');
	await page.goBack();
	await expect.poll(() => saves(service)).toHaveLength(3);
	const { bio } = await service.callAs<User>('lettore', 'GET', '/users');
	expect(bio).toBe('Leggo in ascensore.');
});

test('a link opens another tab of the page, and Back returns to the previous one', async ({
	page
}) => {
	await page.goto('/profile/settings');
	const shown = page.getByRole('tab', { selected: true });
	await expect(shown).toHaveText('Profilo');
	await fromPhone(page, 'link', { url: 'https://x.example/profile/settings?tab=roles' });
	await expect(shown).toHaveText('Ruoli');
	await loseNetwork(page);
	await expect(shown).toHaveText('Ruoli');
	await page.goBack();
	await expect(shown).toHaveText('Profilo');
});

test('the profile’s settings are saved by the button', async ({ page, service }) => {
	const nextSave = () => page.waitForRequest((request) => request.method() === 'PUT');
	await page.goto('/settings');
	await service.answer({ method: 'PUT', path: USERS, status: 500, body: 'DOWN' });
	await leaveApp(page);
	const failed = nextSave();
	await flip(page.getByRole('switch', { name: 'Newsletter' }));
	await untilAnswered(page, failed);
	await returnToApp(page);

	await page.getByRole('button', { name: 'Il tuo account' }).tap();
	const newsletter = page.getByRole('checkbox').last();
	await expect(newsletter).not.toBeChecked();
	const hide = page.getByRole('button', { name: 'Privato' }).first();
	await hide.tap();
	await page.getByRole('tab', { name: 'Notifiche' }).tap();
	await page.getByRole('tab', { name: 'Profilo' }).tap();
	await expect(hide).toHaveAttribute('aria-pressed', 'false');
	await hide.tap();
	await newsletter.tap({ force: true });
	await pauseBetweenTaps(page);
	const saved = nextSave();
	await page.getByRole('button', { name: 'Salva' }).tap();
	await untilAnswered(page, saved);
	await expect(newsletter).toBeChecked();
	expect(await saves(service)).toHaveLength(2);
	await page.reload();
	await expect(hide).toHaveAttribute('aria-pressed', 'true');
	await page.getByRole('tab', { name: 'Notifiche' }).tap();
	await flip(page.getByRole('switch', { name: 'Community' }));
	await page.getByRole('button', { name: 'Salva' }).tap();
	await expect.poll(() => saves(service)).toHaveLength(3);
	expect((await saves(service))[2]!.body).toMatchObject({
		settings: { notifications: { community: { reactions: false } } }
	});
});
