/** The phone apps, with a simulated native side. */
import { expect, installApp, openPayment, settle, signOut, test } from './app.ts';
import { connectPhone } from './phone.ts';

test.use({ newDevice: true });

for (const system of ['ios', 'android'] as const) {
	test(`the app runs on ${system}, also offline`, async ({ page, context, service }) => {
		const phone = await connectPhone(page, system, test.info().outputPath('phone'));
		const tap = (name: string | RegExp) => page.getByRole('button', { name }).last().click();
		await page.goto('/');
		await page.getByRole('slider').press('ArrowRight');
		await tap('Vai alla home');
		await tap('No, grazie');
		await page.goto('/login');
		await tap('Google');
		await expect(page).toHaveURL('/home');
		await expect
			.poll(async () => (await service.requests('/notifications/token')).map(({ body }) => body))
			.toContainEqual({ notificationToken: 'token' });

		await tap(/^Portafoglio: /);
		await tap(/^Esploratore/);
		const payment = await openPayment(page);
		await payment.getByRole('button', { name: 'Paga' }).click();
		await payment.close();
		await expect(page.getByText('Acquisto riuscito!')).toBeVisible();

		const url = 'https://x.example/serie/nonna-dinamite';
		await phone.send('App', 'appUrlOpen', { url });
		await tap('Scarica');
		await tap('Scarica: Capitolo 1');
		await expect(page.getByRole('img', { name: 'Scaricato' })).toBeVisible();

		await installApp(context);
		await phone.setOnline(false);
		await page.goto('/');
		await phone.send('App', 'appUrlOpen', { url });
		await expect(page.getByText('Sei offline').first()).toBeVisible();
		await tap(/^Nonna Dinamite/);
		await tap(/^1 /);
		await settle(page);
		if (system === 'android') await phone.send('App', 'backButton');
		else await page.goBack();
		await expect(page).toHaveURL('/download?serie=nonna-dinamite');

		await phone.send('App', 'appUrlOpen', { url });
		await phone.setOnline(true);
		await expect(page.getByRole('dialog', { name: 'Nonna Dinamite' })).toBeVisible();
		const notification = { data: { type: 'internal', url: 'library' } };
		await phone.send('PushNotifications', 'pushNotificationActionPerformed', { notification });
		await expect(page).toHaveURL('/library');

		await page.goto('/settings/download');
		await expect(page.getByText('5GB')).toBeVisible();

		await page.goto('/settings/modify-profile');
		const bio = page.getByRole('textbox', { name: 'Bio' });
		await bio.click();
		// Android scrolls the focused field above the keyboard by itself.
		if (system === 'ios') {
			await phone.send('Keyboard', 'keyboardWillShow');
			await page.setViewportSize({ width: 390, height: 500 });
			await expect(bio).toBeInViewport({ ratio: 1 });
			await expect(page.getByRole('navigation').last()).toBeInViewport({ ratio: 1 });
		}
		await phone.send('Keyboard', 'keyboardWillHide');
		await signOut(page);
	});
}
