import { signIn } from './reader.ts';
import type { Bench } from './run.ts';

const FRAME_MS = 1000 / 60;

/** From the tap on "Acquista" until the shop begins to slide in, on a slow processor. */
export async function measure({ openPage, print, serviceUrl }: Bench): Promise<void> {
	const page = await openPage({ slower: 4 });
	const scripts: string[] = [];
	page.on('request', (request) => {
		if (request.resourceType() === 'script') scripts.push(request.url());
	});
	await signIn(page, new URL(serviceUrl).port);
	await page.goto('/home');
	await page.waitForTimeout(6000);
	const withHome = scripts.length;
	const link = { url: 'https://x.example/serie/la-panetteria-in-fondo-al-mare' };
	await page.evaluate((detail) => dispatchEvent(new CustomEvent('phone:link', { detail })), link);
	await page.getByRole('button', { name: /^Digitale/ }).click();
	const buy = page.getByRole('button', { name: 'Acquista', exact: true });
	await buy.waitFor();
	await page.waitForTimeout(4000);
	print('scripts that come with a series, the shop among them', scripts.length - withHome);

	for (const time of ['first time', 'second time', 'third time']) {
		const begins = await buy.evaluate(async (element: HTMLElement) => {
			const start = performance.now();
			element.click();
			for (;;) {
				await new Promise(requestAnimationFrame);
				const sheet = [...document.querySelectorAll('[role=dialog]')][1];
				if (sheet?.getAnimations().length) return performance.now() - start;
			}
		});
		const frames = Math.round(begins / FRAME_MS);
		print(`${time}: tap to shop on its way`, `${frames} frames (${begins.toFixed(0)} ms)`);
		const shop = page.getByRole('dialog', { name: 'Acquista' });
		await shop.getByRole('button', { name: 'Chiudi' }).click();
		await shop.waitFor({ state: 'detached' });
		await page.waitForTimeout(1000);
	}
}
