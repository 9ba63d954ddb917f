import type { Bench } from './run.ts';

interface Start {
	mark: number;
	frame: number;
	covers: number;
	scripts: number[];
	longestTask: number;
}

/** Measures the app's start on a slowed-down processor, and the scripts that it needs. */
export async function measure({ openPage, print }: Bench): Promise<void> {
	const page = await openPage({ slower: 4 });
	await page.addInitScript(watchStart);
	for (const start of ['first start', 'next start']) {
		await page.goto('/');
		const { mark, frame, covers, scripts, longestTask } = await page.evaluate(
			() => (window as unknown as { start: Promise<Start> }).start
		);
		const size = scripts.reduce((sum, bytes) => sum + bytes, 0) / 1024;
		print(`${start}: first paint, with the logo`, `${mark.toFixed(0)} ms`);
		print(`${start}: navigation bar`, `${frame.toFixed(0)} ms`);
		print(
			`${start}: scripts before the navigation bar`,
			`${size.toFixed(0)} KB in ${scripts.length} files`
		);
		print(`${start}: longest task before the navigation bar`, `${longestTask.toFixed(0)} ms`);
		print(`${start}: first covers`, `${covers.toFixed(0)} ms`);
	}
}

/** Runs in the page before the app's scripts. */
function watchStart(): void {
	const tasks: PerformanceEntry[] = [];
	new PerformanceObserver((list) => tasks.push(...list.getEntries())).observe({ type: 'longtask' });

	async function until<T>(find: () => T | undefined): Promise<{ found: T; time: number }> {
		for (;;) {
			const found = find();
			const time = await new Promise(requestAnimationFrame);
			if (found) return { found, time };
		}
	}

	async function watch(): Promise<Start> {
		const { time: frame } = await until(() => document.querySelector('nav'));
		const { time: covers } = await until(() =>
			[...document.querySelectorAll<HTMLImageElement>('main img[src*="/covers/"]')].find(
				({ complete, naturalWidth }) => complete && naturalWidth > 0
			)
		);
		const { found: paint } = await until(() => performance.getEntriesByType('paint')[0]);
		const files = performance.getEntriesByType('resource') as PerformanceResourceTiming[];
		return {
			mark: paint.startTime,
			frame,
			covers,
			scripts: files
				.filter(({ name, responseEnd }) => name.endsWith('.js') && responseEnd < frame)
				.map(({ encodedBodySize }) => encodedBodySize),
			longestTask: Math.max(
				0,
				...tasks.filter(({ startTime }) => startTime < frame).map(({ duration }) => duration)
			)
		};
	}
	Object.assign(window, { start: watch() });
}
