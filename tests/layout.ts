/** Detects layout errors such as cut-off or overlapping text, with large fonts and on small screens. */
import { readFileSync } from 'node:fs';
import type { Page } from 'playwright/test';
import { ScriptTarget, transpile } from 'typescript';

const checks = readFileSync(new URL('layout-checks.ts', import.meta.url), 'utf8');
/** Expression that runs the checks in the browser. */
const findErrors = `(() => {
	${transpile(checks, { target: ScriptTarget.ESNext }).replace('export ', '')}
	return findErrors();
})()`;

/** `text` is the root font size in percent, which corresponds to the phone's font setting. */
const SIZES = [
	{ name: 'twice the text', width: 390, height: 844, text: 200 },
	{ name: 'a small phone', width: 320, height: 640, text: 150 },
	{ name: 'a phone on its side', width: 844, height: 390, text: 100 }
];

/** Checks the open page or popup in all sizes. */
export async function findLayoutErrors(page: Page): Promise<string[]> {
	const usual = page.viewportSize()!;
	const found: string[] = [];
	// Disables transitions, because sizes would be measured during the animation, and `content-visibility`,
	// because skipped content has no real size.
	const still = await page.addStyleTag({
		content: '* { transition: none !important; content-visibility: visible !important; }'
	});
	for (const { name, width, height, text } of SIZES) {
		await page.setViewportSize({ width, height });
		await page.evaluate(async (text) => {
			document.documentElement.style.fontSize = `${text}%`;
			// Waits for resize observers.
			for (let frame = 0; frame < 6; frame++) await new Promise(requestAnimationFrame);
		}, text);
		const errors = await page.evaluate<string[]>(findErrors);
		found.push(...errors.map((error) => `${name}: ${error}`));
	}
	await still.evaluate((style) => (style as Element).remove());
	await page.setViewportSize(usual);
	await page.evaluate(() => (document.documentElement.style.fontSize = ''));
	return found;
}
