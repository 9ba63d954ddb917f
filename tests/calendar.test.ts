import { expect, fromPhone, pauseBetweenTaps, signInByForm, test } from './app.ts';

test('an event shows its details, and Back returns to the list', async ({ page, service }) => {
	await service.answer({
		path: '/calendar/details',
		patch: {
			'0.type': 'announcement',
			'0.title': 'Grandi notizie',
			'0.description': 'Presto ne sapremo di più.',
			'0.series': []
		}
	});
	await page.goto('/calendar?tab=extra');
	await page.getByRole('button', { name: 'Grandi notizie' }).first().click();
	const news = page.getByRole('dialog', { name: 'Grandi notizie' });
	await expect(news).toContainText('Presto ne sapremo di più.');
	await page.goBack();
	await expect(news).toBeHidden();
	await page
		.getByRole('button', { name: /Inchiostro e sale/ })
		.first()
		.click();
	const event = page.getByRole('dialog', { name: /Inchiostro e sale/ });
	await expect(event).toContainText('10:00 - 19:00');
	await expect(event.getByRole('link')).toHaveAttribute('rel', /noopener/);
	await page.goBack();
	await expect(event).toBeHidden();
	await page.getByRole('tab', { name: 'Cartaceo' }).click();
	await expect(page.getByRole('button', { name: /Inchiostro e sale/ })).toHaveCount(0);
});

test('guests can select a month of another year and sign in to filter', async ({
	page,
	service
}) => {
	// In June, the calendar offers no month of another year.
	const december = '2030-12-10T12:00:00Z';
	await service.setClock(december);
	await service.reset();
	await page.clock.setSystemTime(december);
	await page.goto('/calendar');
	const month = page.locator('main').getByRole('button', { name: /^[A-Z][a-z]{2}$/ });
	await month.click();
	const picker = page.getByRole('dialog', { name: 'Seleziona mese' });
	await picker.getByRole('button', { name: '2031' }).click();
	await picker.getByRole('button', { name: 'Gen', exact: true }).click();
	await picker.getByRole('button', { name: 'Conferma' }).click();
	await expect(month).toContainText('Gen');
	const day = page.locator('#calendarDayContainer [id^="20"]').first();
	await expect(day).toBeInViewport();

	const release = day.getByRole('listitem').first();
	const [title] = (await release.innerText()).split('\n');
	await release.click();
	await expect(page.getByRole('dialog', { name: title })).toBeVisible();
	await page.goBack();
	await page.getByRole('button', { name: 'Solo quelle che segui' }).click();
	await expect(await signInByForm(page)).toBeHidden();
	await page.getByText('Menù').click();
	await expect(page).toHaveURL('/menu');
	await page.goBack();
	await expect(month).toContainText('Gen');
});

test('the filter shows only followed series and updates when one is unfollowed', async ({
	page,
	service
}) => {
	await service.signIn(page);
	await service.answer({ path: '/calendar/interests', times: 2, status: 500 });
	await page.goto('/calendar?tab=paper');
	const publishers = page.locator('section h3');
	await expect(publishers.first()).toBeVisible();
	const all = await publishers.count();
	const followedOnly = page.getByRole('button', { name: 'Solo quelle che segui' });
	await followedOnly.click();
	await expect(page.getByText('Si è verificato un errore')).toBeVisible();
	await expect(publishers).toHaveCount(all);
	await pauseBetweenTaps(page);
	await followedOnly.click();
	await expect.poll(() => publishers.count()).toBeLessThan(all);
	await page.locator('header').getByLabel('Serie seguite').click();
	const followed = page.getByRole('button', { name: /^Non seguire/ });
	await expect(followed.first()).toBeVisible();
	const before = await followed.count();
	await service.answer({ method: 'DELETE', path: '/calendar/interests', status: 500 });
	await followed.first().click();
	await expect(page.getByText('Si è verificato un errore')).toBeVisible();
	await pauseBetweenTaps(page);
	await followed.first().click();
	await expect(followed).toHaveCount(before - 1);
});

test('signing in over an event’s popup keeps it open', async ({ page }) => {
	await page.goto('/calendar?tab=extra');
	await page.getByText('Tre nuove serie').first().click();
	const popup = page.getByRole('dialog', { name: 'Tre nuove serie in arrivo' });
	await popup.getByRole('button', { name: 'Segui' }).first().click();
	await signInByForm(page);
	await expect(page.locator('input[name=password]')).toHaveCount(0);
	await expect(popup).toBeVisible();
	await page.goBack();
	await expect(popup).toBeHidden();
	await expect(page).toHaveURL(/calendar/);
});

test('Back finds the popup of the event that was left, whatever was opened since', async ({
	page
}) => {
	await page.goto('/calendar?tab=extra');
	await page.getByText('Tre nuove serie').first().click();
	const news = page.getByRole('dialog', { name: 'Tre nuove serie in arrivo' });
	await news
		.getByRole('button', { name: /Il museo dei rumori/ })
		.first()
		.click();
	const serie = page.getByRole('dialog', { name: 'Il museo dei rumori' });
	await serie
		.getByRole('button', { name: /Finiti in una sera/ })
		.first()
		.click();
	const playlist = page.getByRole('heading', { name: 'Finiti in una sera' });
	await expect(playlist).toBeVisible();

	await fromPhone(page, 'push-tapped', { type: 'internal', url: 'calendar?tab=extra' });
	await page
		.getByRole('button', { name: /Inchiostro e sale/ })
		.first()
		.click();
	const fair = page.getByRole('dialog', { name: /Inchiostro e sale/ });
	await expect(fair).toBeVisible();
	await page.goBack();
	await expect(fair).toBeHidden();

	await page.goBack();
	await expect(playlist).toBeVisible();
	await page.goBack();
	await expect(serie).toBeVisible();
	await page.goBack();
	await expect(serie).toBeHidden();
	await expect(news).toBeVisible();
});

test('an event opens on tap after a reload and Forward to its popup’s history entry', async ({
	page
}) => {
	await page.goto('/calendar?tab=extra');
	const event = page.getByText('Tre nuove serie').first();
	const popup = page.getByRole('dialog', { name: 'Tre nuove serie in arrivo' });
	await event.click();
	await expect(popup).toBeVisible();
	await page.reload();
	await expect(event).toBeVisible();
	await page.goForward();
	await event.click();
	await expect(popup).toBeVisible();
});
