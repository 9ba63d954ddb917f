import type { Locator, Page } from 'playwright/test';
import { expect, test } from './app.ts';

/** Simulates a vertical swipe that starts in the middle of an element. */
async function swipe(page: Page, from: Locator, way: number) {
	const { x, y, width, height } = (await from.boundingBox())!;
	const phone = await page.context().newCDPSession(page);
	const touch = (type: 'touchStart' | 'touchMove', moved: number) =>
		phone.send('Input.dispatchTouchEvent', {
			type,
			touchPoints: [{ x: x + width / 2, y: y + height / 2 + moved }]
		});
	await touch('touchStart', 0);
	for (let step = 1; step <= 5; step++) await touch('touchMove', (way * step) / 5);
	await phone.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
}

test('a swipe moves a sheet from any element, and closes it when scrolled to the top', async ({
	page,
	service
}) => {
	await service.signIn(page);
	// With reduced motion, sheets are immediately at their final position.
	await page.emulateMedia({ reducedMotion: 'reduce' });
	const sheet = page.getByRole('dialog').last();
	const topOf = async (element: Locator) => (await element.boundingBox())!.y;

	await page.goto('/library');
	await page.getByRole('button', { name: 'Filtri' }).click();
	const choice = sheet.getByText('Acquistato');
	await expect(choice).toBeInViewport({ ratio: 1 });
	const top = await topOf(choice);
	await swipe(page, choice, -150);
	await expect.poll(() => topOf(choice)).toBeLessThan(top - 100);
	await swipe(page, choice, 300);
	await expect.poll(() => topOf(choice)).toBe(top);
	// A swipe directly after scrolling would still count as scrolling.
	await page.waitForTimeout(600);
	await swipe(page, sheet.getByText('Ordina per'), 600);
	await expect(sheet).toBeHidden();

	await page.setViewportSize({ width: 320, height: 640 });
	await page.goto('/community');
	await page.addStyleTag({ content: 'html { font-size: 150% }' });
	await page.getByRole('button', { name: 'Nuovo post' }).click();
	await page.getByRole('button', { name: 'Bacheca generale Per parlare' }).click();
	const text = sheet.getByRole('textbox').last();
	await expect(text).toBeInViewport();
	const textTop = await topOf(text);
	await swipe(page, text, -150);
	await expect.poll(() => topOf(text)).toBeLessThan(textTop - 100);
});
