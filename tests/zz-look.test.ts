import { test } from './app.ts';
test('order', async ({ page, service }) => {
	test.setTimeout(120_000);
	await service.signIn(page);
	await page.goto('/search');
	const field = page.getByPlaceholder('Cerca per titolo o per autore');
	for (const text of ['luna', 'regno', 'comete', 'nonna din', 'capitam ritarfo', 'la', 'riva']) {
		await field.fill(text);
		await page.waitForTimeout(800);
		const titles = await page.locator('section li button').allInnerTexts();
		console.log(text, JSON.stringify(titles.map((t) => t.split('\n').slice(0, 3).join('/')).slice(0, 20)));
	}
});
