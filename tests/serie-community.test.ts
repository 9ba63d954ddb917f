import type { Page } from 'playwright/test';
import { expect, fromPhone, signInByForm, test } from './app.ts';

const PATH = '/serie/la-panetteria-in-fondo-al-mare';

const tab = (page: Page, name: string) => page.getByRole('tab', { name });
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name });
const posts = (page: Page) => page.getByRole('main').getByRole('article');
const popup = (page: Page) => page.getByRole('dialog');

/** Opens a page and returns the first entry of the list in its response. */
async function firstOf(page: Page, call: string, address: string): Promise<{ _id: string }> {
	const answer = page.waitForResponse(
		(response) => response.url().includes(call) && response.request().method() === 'POST'
	);
	await page.goto(address);
	return ((await (await answer).json()) as { page: { _id: string }[] }).page[0]!;
}

test('links open a single entry, and Back closes it and then leaves the page', async ({ page }) => {
	test.slow();
	const post = await firstOf(page, '/comments/all', `${PATH}?communityTab=board`);
	const review = await firstOf(page, '/reviews/all', `${PATH}?communityTab=reviews`);
	const volume = await firstOf(page, '/discussions/all', `${PATH}?communityTab=comments`);
	const comment = await firstOf(page, '/comments/all', `${PATH}/community`);

	const answers = `communityTab=board&threadId=${post._id}&goToAnswers=true`;
	const links = [
		[answers, 'Risposte a', 'Bacheca'],
		[`entityType=Review&reviewId=${review._id}`, /La panetteria.*Leggetelo e basta/s, 'Recensioni'],
		[`discussionId=${volume._id}&discussionKind=volume&threadId=x`, 'Vol. 2', 'Commenti'],
		[`commentId=${comment._id}`, 'Ho iniziato a leggerlo', 'I commenti migliori']
	] as const;
	for (const [query, text, tabBelow] of links) {
		await page.goto('/menu');
		await page.goto(`${PATH}?${query}`);
		await expect(popup(page)).toContainText(text);
		await page.goBack();
		await expect(popup(page)).toHaveCount(0);
		await expect(tab(page, tabBelow)).toHaveAttribute('aria-selected', 'true');
		await page.goBack();
		await expect(page).toHaveURL('/menu');
	}

	// The link must also work if the series page is already open.
	await page.goto(`${PATH}/community`);
	await expect(tab(page, 'I commenti migliori')).toBeVisible();
	await fromPhone(page, 'link', { url: `https://x.example${PATH}?commentId=${comment._id}` });
	await expect(popup(page)).toContainText('Ho iniziato a leggerlo');
	await expect(popup(page).getByRole('button', { name: 'Segnala' })).toBeVisible();
});

test('a link to an older post moves it to the top of the board', async ({ page }) => {
	await page.goto(`${PATH}?communityTab=board`);
	await expect(posts(page)).toHaveCount(2);
	const older = posts(page).last();
	const [id, text] = [await older.getAttribute('id'), await older.innerText()];
	await page.goto(`${PATH}?threadId=${id}&discussionKind=series`);
	await expect(posts(page).first()).toHaveText(text, { useInnerText: true });
	await expect(posts(page)).toHaveCount(2);
	await expect(page).toHaveURL(PATH);

	await page.goto(`${PATH}?communityTab=board&threadId=${id}&goToAnswers=true`);
	await expect(popup(page)).toContainText('Risposte a');
	await page.goBack();
	await expect(posts(page).first()).toHaveText(text, { useInnerText: true });
});

test('a link to deleted content shows a message', async ({ page }) => {
	for (const query of ['?entityType=Review&reviewId=x', '?threadId=x', '?commentId=x']) {
		await page.goto(PATH + query);
		await expect(page.getByText('Non è più disponibile')).toBeVisible();
	}
});

test('a guest signs in to write a review and returns to the same tab', async ({ page }) => {
	await page.goto('/serie/capitan-ritardo?communityTab=reviews');
	await button(page, 'Scrivi una recensione').click();
	await expect(await signInByForm(page)).toBeHidden();
	await expect(tab(page, 'Recensioni')).toHaveAttribute('aria-selected', 'true');

	await button(page, 'Scrivi una recensione').click();
	await popup(page).getByRole('slider').fill('1');
	await popup(page).getByLabel('Titolo').fill('Mai in orario');
	await popup(page)
		.getByLabel('Cosa ti ha colpito?')
		.fill('Arriva sempre dopo, ma arriva. '.repeat(5));
	await popup(page).getByRole('button', { name: 'Pubblica', exact: true }).click();
	await expect(popup(page)).toContainText('Recensione pubblicata');
	await page.goBack();
	await expect(posts(page).first()).toContainText('Mai in orario');
	await expect(button(page, /La mia recensione/)).toBeVisible();
});

test('a comment on a volume updates the counter on its card', async ({ page, service }) => {
	await service.signIn(page);
	await page.goto('/serie/cuore-a-bassa-batteria?communityTab=comments');
	await button(page, /^Capitolo 3 .* 0 Commenti/).click();
	await expect(popup(page)).toContainText(/Ufficiale.*Sii il primo a commentare!/);
	await popup(page).getByRole('textbox').click();
	await page.keyboard.type('Il robot ha fame');
	await popup(page).getByRole('button', { name: 'Invia' }).click();
	await expect(popup(page).getByText('Il robot ha fame')).toBeVisible();
	// This series is published in chapters.
	await expect(popup(page).getByText('Capitolo 3 · 1 commento')).toBeVisible();
	await page.goBack();
	await expect(button(page, /^Capitolo 3 .* 1 Commento/)).toBeVisible();
});

test('a short comment on a series can be written, searched and edited', async ({
	page,
	service
}) => {
	await service.signIn(page);
	await page.goto(`${PATH}?communityTab=comments`);
	const bareVotes = { page: [{ _id: 'x', vote: 10 }], totalItems: 3 };
	await service.answer({ path: '/reviews/all', status: 200, body: bareVotes });
	await button(page, 'Quello che dicono gli altri utenti').click();
	const reviews = page.locator('section', {
		has: page.getByRole('heading', { name: 'Recensioni' })
	});
	await expect(reviews.getByRole('article').first()).toBeVisible();
	await tab(page, 'I commenti migliori').click();
	await button(page, 'Di’ la tua').click();
	await page.getByRole('textbox', { name: 'Contenuto' }).fill('Profuma di pane <caldo>');
	await expect(page.getByText('Mancano ancora 77 caratteri')).toBeVisible();
	await button(page, 'Scegli un’emoji per pubblicare').click();
	await button(page, 'Divertente').click();
	await service.answer({ method: 'POST', path: '/social/v1/comments', held: true });
	await button(page, 'Pubblica').click();
	await expect(button(page, 'Pubblica')).toBeDisabled();
	// The tabs are disabled, because the pending response will close the form.
	await tab(page, 'Recensione').click({ force: true });
	await expect(tab(page, 'Commento')).toHaveAttribute('aria-selected', 'true');
	await service.release();
	await expect(posts(page).first()).toContainText('Profuma di pane <caldo>');
	await expect(tab(page, 'I commenti migliori')).toHaveAttribute('aria-selected', 'true');

	await page.getByPlaceholder('Cerca').fill('CALDO');
	await expect(posts(page)).toHaveCount(1);
	await page.getByPlaceholder('Cerca').fill('freddo');
	await expect(page.getByText('Nessun risultato')).toBeVisible();

	await button(page, 'Di’ la tua').click();
	await page.getByRole('textbox', { name: 'Contenuto' }).fill('Profuma di biscotti');
	await button(page, 'Modifica').click();
	await expect(posts(page).filter({ hasText: 'Profuma di biscotti' })).toHaveCount(1);
	await expect(posts(page).filter({ hasText: 'Profuma di pane' })).toHaveCount(0);
});
