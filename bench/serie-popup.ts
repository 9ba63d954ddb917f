import { inFrames } from './measuring.ts';
import type { Bench } from './run.ts';

/** Measures the time from a tap on a card until the series popup is open with its cover and title. */
export async function measure({ openPage, print }: Bench): Promise<void> {
	const page = await openPage({ slower: 4 });
	await page.goto('/home');
	const card = page.getByRole('button', { name: /Principessa in prova/ }).first();
	await card.waitFor();
	// Waits for the app's own start-up work, which would distort the measurement.
	await page.waitForTimeout(4000);

	for (const name of ['first series', 'second time']) {
		const { moves, shown, inPlace, longest } = await card.evaluate(async (element: HTMLElement) => {
			const start = performance.now();
			let moves = 0;
			let shown = 0;
			let longest = 0;
			let last = start;
			element.click();
			for (;;) {
				await new Promise(requestAnimationFrame);
				const now = performance.now();
				longest = Math.max(longest, now - last);
				last = now;
				const sheet = document.querySelector('[role=dialog]');
				if (!sheet) continue;
				moves ||= now - start;
				const cover = sheet.querySelector<HTMLImageElement>('img[src*="/covers/"]');
				if (!cover?.complete) continue;
				shown ||= now - start;
				const isMoving = sheet.getAnimations().some(({ playState }) => playState === 'running');
				if (!isMoving) return { moves, shown, inPlace: now - start, longest };
			}
		});
		print(`${name}: tap to sliding sheet`, inFrames(moves));
		print(`${name}: tap to cover and title`, inFrames(shown));
		print(`${name}: tap to sheet in place`, inFrames(inPlace));
		print(`${name}: longest frame`, `${longest.toFixed(0)} ms`);
		await page.goBack();
		await page.getByRole('dialog').waitFor({ state: 'detached' });
	}
}
