import type { Page } from 'playwright';
import { countScript, median } from './measuring.ts';
import type { Bench } from './run.ts';
import { growIndex } from './search-index.ts';

const SLOWER = 4;
const FRAME_MS = 1000 / 60;
const TEXTS = ['il robot che', 'cuore', 'la notte'];
/**
 * Each change is measured several times and its best time counts, to exclude other load on the machine.
 */
const ROUNDS = 8;

/** Measures the time from each typed letter and tapped filter until its results are painted. */
const timeChanges = (page: Page, texts: string[]) =>
	page.evaluate(async (texts) => {
		const afterPaint = () =>
			new Promise<void>((resolve) => {
				requestAnimationFrame(() => {
					const { port1, port2 } = new MessageChannel();
					port1.onmessage = () => resolve();
					port2.postMessage(undefined);
				});
			});
		const times: number[] = [];
		const time = async (change: () => void) => {
			await new Promise((resolve) => setTimeout(resolve, 250));
			await afterPaint();
			const begin = performance.now();
			change();
			await afterPaint();
			times.push(performance.now() - begin);
		};
		const field = document.querySelector<HTMLInputElement>('input')!;
		for (const text of texts) {
			for (let length = 1; length <= text.length; length++) {
				await time(() => {
					field.value = text.slice(0, length);
					field.dispatchEvent(new InputEvent('input', { bubbles: true }));
				});
			}
		}
		for (const button of document.querySelectorAll<HTMLElement>('[role=group] > button')) {
			await time(() => button.click());
		}
		return times;
	}, texts);

/** Size of the scripts that the search page loads in addition to those of the home page. */
async function ownScript(page: Page): Promise<number> {
	await page.goto('/home');
	await page.waitForSelector('[data-kind] img');
	await page.waitForTimeout(2000);
	const script = countScript(page);
	await page.getByRole('navigation').getByText('Cerca').click();
	await page.waitForSelector('input');
	await page.waitForTimeout(2000);
	return script();
}

export async function measure({ openPage, print, serviceUrl }: Bench): Promise<void> {
	const size = await ownScript(await openPage());
	print('own script, compressed', `${size.toFixed(0)} KB`);

	const page = await openPage({ slower: SLOWER });
	await growIndex(page, serviceUrl);
	console.log(`  processor ${SLOWER} times slower`);
	await page.goto('/search');
	await page.locator('input').fill('la');
	// Waits until the search index is loaded. Before that, the service returns the results, which are
	// fewer.
	await page.waitForFunction(() =>
		[...document.querySelectorAll('[role=status]')].some(
			(count) => parseInt(count.textContent.replace('.', '')) > 500
		)
	);
	await page.waitForTimeout(2000);
	let times: number[] = [];
	for (let round = 0; round < ROUNDS; round++) {
		const next = await timeChanges(page, TEXTS);
		times = next.map((ms, change) => Math.min(ms, times[change] ?? ms));
	}
	const show = (name: string, ms: number) =>
		print(name, `${ms.toFixed(0)} ms, ${(ms / FRAME_MS).toFixed(1)} frames`);
	show('from a letter or filter to its results, median', median(times));
	show('  at worst', Math.max(...times));
}
