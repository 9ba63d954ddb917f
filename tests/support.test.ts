import { expect, test } from './app.ts';

test('a question is found by its words, or in its category, and Back leads to all of them', async ({
	page
}) => {
	await page.goto('/support/faq');
	const question = (name: string) => page.getByRole('button', { name });
	await page.getByPlaceholder('Cerca').fill('COUPON');
	await expect(question('Perché il mio coupon non vale')).toContainText('Coupon');
	await expect(page.getByText('Le più lette')).toBeHidden();
	await page.getByPlaceholder('Cerca').fill('drago');
	await expect(page.getByText('Nessuna domanda trovata')).toBeVisible();
	await page.getByPlaceholder('Cerca').fill('');

	await question('Shop').click();
	await question('Posso regalare un volume?').click();
	await expect(page.getByText('un regalo inviato non si può annullare')).toBeVisible();
	await question('Profilo').click();
	await expect(question('Chi vede la mia libreria?')).toBeVisible();
	await page.goBack();
	await expect(page.getByText('Le più lette')).toBeVisible();
});
