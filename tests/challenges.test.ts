import { expect, fromPhone, openPass, pauseBetweenTaps, signInByForm, test } from './app.ts';

test.use({ reducedMotion: 'reduce' });

test('reading advances a challenge, whose details can be opened', async ({ page, service }) => {
	await service.signIn(page);
	let pass = await openPass(page);
	const challenge = () => pass.getByRole('button', { name: /^Maratona: 100 pagine/ });
	await expect(challenge()).toContainText('0 /100');

	await page.goto('/serie/capitan-ritardo/1/1/3/reader');
	await page.getByRole('dialog', { name: 'Come si legge' }).getByRole('button').last().click();
	await expect(async () => {
		await page.keyboard.press('ArrowRight');
		expect(await service.requests('/season-pass/progress')).not.toHaveLength(0);
	}).toPass({ intervals: [1500] });

	pass = await openPass(page);
	await expect(challenge()).toContainText(/[1-9]\d* ?\/100/);
	await challenge().click();
	const info = page.getByRole('dialog', { name: 'Maratona: 100 pagine' });
	await expect(info).toContainText('Contano solo le pagine lette durante l’evento.');
	await fromPhone(page, 'back');
	await expect(info).toBeHidden();
	await expect(challenge()).toBeVisible();
	await pass.getByRole('button', { name: /^Settimana 1/ }).click();
	await expect(pass.getByRole('button', { name: /^Leggi 150 pagine/ })).toBeVisible();
});

test('searching advances a challenge after signing in, without opening the pass', async ({
	page,
	service
}) => {
	await page.goto('/menu');
	await page.getByRole('button', { name: 'Accedi' }).click();
	await signInByForm(page);
	await expect(page).toHaveURL('/home');
	await expect
		.poll(async () => (await service.requests('/season-pass/status')).at(-1))
		.toMatchObject({ headers: { authorization: expect.stringContaining('Bearer') } });

	await page.getByRole('button', { name: 'Cerca', exact: true }).click();
	await page.getByPlaceholder('Cerca per titolo o per autore').fill('capitan');
	await expect
		.poll(() => service.requests('/season-pass/progress'))
		.toMatchObject([{ body: { challengeCodes: expect.stringContaining('advSearch') } }]);
});

test('a declined survey isn’t offered again', async ({ page, service }) => {
	await service.signIn(page);
	await page.goto('/home');
	const offer = page.getByRole('button', { name: 'Sondaggio', exact: true });
	const survey = page.getByRole('dialog', { name: 'La tua opinione conta' });
	await offer.click();
	await expect(survey).toContainText('500 VovUrid');
	const questions = page.context().waitForEvent('page');
	await survey.getByRole('button', { name: 'Partecipa' }).click();
	await (await questions).close();
	await survey.getByRole('button', { name: 'Chiudi' }).click();
	await expect(survey).toBeHidden();

	await pauseBetweenTaps(page);
	await offer.click();
	await survey.getByRole('checkbox', { name: 'Non mi interessa' }).check();
	await survey.getByRole('button', { name: 'Chiudi' }).click();
	await expect(offer).toBeHidden();
	await page.reload();
	await expect(page.getByText('Scopri la serie').first()).toBeVisible();
	await expect(offer).toBeHidden();
});
