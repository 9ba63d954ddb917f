import { expect, faults, fromPhone, openPass, pauseBetweenTaps, test } from './app.ts';

// Reduced motion skips the season's introduction, which would cover the pass.
test.use({ reducedMotion: 'reduce' });

test('joins the season, and Back leads through its tabs', async ({ page, service }) => {
	await service.setSeason('offered');
	await service.signIn(page);
	const pass = await openPass(page);
	await pass.getByRole('button', { name: 'Non mi interessa' }).click();
	await expect(pass).toBeHidden();
	await openPass(page);
	await pass.getByRole('button', { name: 'Sali a bordo' }).click();
	await pass.getByRole('button', { name: /^Ricompense/ }).click();
	await expect(pass.getByText('Abbonato', { exact: true })).toBeVisible();

	await page.goBack();
	await pass.getByRole('button', { name: /^Domande frequenti/ }).click();
	await expect(pass.getByText('Come funziona il pass?')).toBeVisible();
	// Closing the popup leaves the whole pass, whichever tab is open.
	await pass.getByRole('button', { name: 'Chiudi' }).click();
	await expect(pass).toBeHidden();
	await pauseBetweenTaps(page);
	await page.getByRole('button', { name: /^Merende spaziali/ }).click();
	await expect(pass.getByRole('button', { name: /^Ricompense/ })).toBeVisible();
	// Joining the season reverts a previous "not interested".
	await page.goto('/home');
	// The season's name may be loaded later than the button.
	const onHome = page.getByRole('button', { name: /^(Merende spaziali|Vorlan Pass)/ });
	await onHome.click();
	await pass.getByRole('switch', { name: 'Mostra pulsante in home' }).click({ force: true });
	await page.goto('/home');
	await expect(page.getByText('Scopri la serie').first()).toBeVisible();
	await expect(onHome).toBeHidden();
});

test('a reward is claimed once, and rolled back if rejected', async ({ page, service }) => {
	await service.signIn(page);
	await page.goto('/home');
	const pass = await openPass(page);
	await pass.getByRole('button', { name: /^Ricompense/ }).click();
	await pass.getByRole('button', { name: /^Abbonato: 100/ }).click();
	await expect(page.getByText('Al momento non sei abbonato')).toBeVisible();
	await fromPhone(page, 'back');
	await expect(page.getByText('Al momento non sei abbonato')).toBeHidden();
	const coins = pass.getByRole('button', { name: /^Gratis: 100/ }).first();

	await service.answer({ path: '/claim', times: 1, ...faults.refused });
	await coins.click();
	await expect(page.getByText('Si è verificato un errore. Riprova più tardi.')).toBeVisible();
	await expect(coins).toBeEnabled();

	await pauseBetweenTaps(page);
	await coins.dblclick();
	await expect(page.getByText('Ricompensa riscattata! ✨')).toBeVisible();
	await expect(coins).toBeDisabled();
	await expect(page.getByRole('button', { name: 'Portafoglio: 2.2K' })).toBeVisible();
	expect(await service.requests('/claim')).toHaveLength(2);
	// After a reload, the pass is closed and Back must not reopen it.
	await page.reload();
	await expect(pass).toBeHidden();
	await fromPhone(page, 'back');
	await expect(page).toHaveURL('/home');
	await expect(pass).toBeHidden();
	// After the reload, the reward must still be marked as claimed.
	await openPass(page);
	await pass.getByRole('button', { name: /^Ricompense/ }).click();
	await expect(coins).toBeDisabled();
	await pass.getByRole('button', { name: /^Abbonato: 100/ }).click();
	await page.getByRole('button', { name: 'Scopri l’abbonamento' }).click();
	await expect(page.getByText('Mensile').first()).toBeVisible();
});

test('claiming a volume can be repeated in its popup', async ({ page, service }) => {
	await service.signIn(page);
	await service.answer({ path: '/season-pass/refresh', patch: { xp: 2000 }, times: 9 });
	const pass = await openPass(page);
	await pass.getByRole('button', { name: /^Ricompense/ }).click();
	const volume = pass.getByRole('button', { name: /Capitan Ritardo/ });
	await service.answer({ path: '/claim', times: 1, ...faults.refused });
	await volume.click();
	await expect(page.getByText('Si è verificato un errore. Riprova più tardi.')).toBeVisible();

	await service.answer({ path: '/claim', status: 204, held: true });
	await volume.click();
	const waiting = page.getByText('Riscatto il volume');
	await expect(waiting).toBeVisible();
	await page.goBack();
	await expect(waiting).toBeHidden();
	await service.answer({ path: '/claim', status: 204, delay: 9000 });
	await pass.getByRole('button', { name: /Club di nuoto/ }).click();
	await service.release();
	await expect(page.getByText('Ricompensa riscattata! ✨')).toBeVisible();
	await expect(waiting).toBeVisible();
	await expect(page.getByRole('dialog', { name: 'Volume riscattato!' })).toContainText('Club');
});

test('Back during the introduction closes it with the pass', async ({ page, service }) => {
	await page.emulateMedia({ reducedMotion: 'no-preference' });
	await page.addInitScript(() => {
		localStorage['CapacitorStorage.seasonPassIntro'] = 'true';
	});
	await service.signIn(page);
	await openPass(page);
	const introduction = page.locator('button:has(img[src*=introTitle])');
	await expect(introduction).toBeVisible();
	// Slows down animations, so that the introduction can't end by itself before the timeout.
	const browser = await page.context().newCDPSession(page);
	await browser.send('Animation.enable');
	await browser.send('Animation.setPlaybackRate', { playbackRate: 0.1 });
	await page.goBack();
	await expect(introduction).toBeHidden({ timeout: 12_000 });
});

test('a reward whose response was lost is claimed', async ({ page, service }) => {
	await service.signIn(page);
	const call = (method: string, path: string, body?: object) =>
		service.callAs<{ volumes: { _id: string }[]; challenges: { code: string }[] }>(
			'lettore',
			method,
			path,
			body
		);
	const { volumes } = await call('GET', '/series/capitan-ritardo/volumes');
	await call('POST', '/payments/buy/volumes', { volumeIds: [volumes[1]!._id] });
	const { challenges } = await call('GET', '/season-pass/refresh');
	const challengeCodes = challenges.map(({ code }) => code);
	const done = { challengeCodes, progress: 10_000, mode: 'set' };
	await call('POST', '/season-pass/progress', done);

	const pass = await openPass(page);
	await pass.getByRole('button', { name: /^Ricompense/ }).click();
	await service.answer({ path: '/claim', lost: true });
	await pass.getByRole('button', { name: /^500/ }).click();
	await expect(page.getByText('Ricompensa riscattata! ✨')).toBeVisible();
	// The user already owns the volume of this reward and receives coins instead. The response is lost.
	const claims = () => service.requests('/claim');
	const { length } = await claims();
	await service.answer({ path: '/claim', held: true, lost: true });
	await pass.getByRole('button', { name: /Capitan Ritardo/ }).click();
	await expect.poll(claims).not.toHaveLength(length);
	await page.context().setOffline(true);
	await service.release();
	await page.waitForTimeout(3000);
	await page.context().setOffline(false);
	await expect(page.getByRole('dialog', { name: 'Ce l’hai già!' })).toContainText('VovUrid');
});

test('shows the summary once the season ends while it is open', async ({ page, service }) => {
	// Opens the pass on the last day of the season, which ends in 38 days.
	await page.clock.install({ time: Date.now() + 37 * 24 * 60 * 60 * 1000 });
	await service.signIn(page);
	const pass = await openPass(page);
	await expect(pass.getByRole('button', { name: /^Ricompense/ })).toBeVisible();
	await service.setSeason('ended');
	await page.clock.fastForward(72 * 60 * 60 * 1000);
	await expect(pass.getByText('Riassunto della stagione:')).toBeVisible();
});
