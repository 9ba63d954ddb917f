import type { Bench } from './run.ts';

const FRAME_MS = 1000 / 60;

/** From the tap on a card until the sheet stands with cover and title, on a slow processor. */
export async function measure({ openPage, print }: Bench): Promise<void> {
	const page = await openPage({ slower: 4 });
	await page.goto('/home');
	const card = page.getByRole('button', { name: /Principessa in prova/ }).first();
	const close = page.getByRole('dialog').getByRole('button', { name: 'Chiudi' });
	await card.waitFor();
	// What the start of the app still does is not the popup's.
	await page.waitForTimeout(4000);

	for (const name of ['first series', 'second time']) {
		const { shown, inPlace, longest } = await card.evaluate(async (element: HTMLElement) => {
			const start = performance.now();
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
				const cover = sheet?.querySelector<HTMLImageElement>('img[src*="/covers/"]');
				if (!sheet || !cover?.complete) continue;
				shown ||= now - start;
				const isMoving = sheet.getAnimations().some(({ playState }) => playState === 'running');
				if (!isMoving) return { shown, inPlace: now - start, longest };
			}
		});
		const frames = (ms: number) => `${Math.round(ms / FRAME_MS)} frames (${ms.toFixed(0)} ms)`;
		print(`${name}: tap to cover and title on their way`, frames(shown));
		print(`${name}: tap to sheet in place`, frames(inPlace));
		print(`${name}: longest frame meanwhile`, `${longest.toFixed(0)} ms`);
		await close.click();
		await page.getByRole('dialog').waitFor({ state: 'detached' });
	}
}
