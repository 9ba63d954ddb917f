import type { Page, Route } from 'playwright';
import { inFrames, scrollerOf } from './measuring.ts';
import type { Bench } from './run.ts';

const VOLUMES = 110;
const CHAPTERS = 1000;
const CHARACTERS = 300;
const SERIE = 'la-panetteria-in-fondo-al-mare';
/** Time for the app's own start-up work, which would distort the measurement. */
const START_MS = 4000;

interface Numbered {
	number: number;
}

/** Lengthens a series to the size of one that has been published for decades. */
async function makeLong(page: Page, serviceUrl: string): Promise<void> {
	// Only browsers resolve subdomains of "localhost", so Playwright's requests use `serviceUrl`.
	const ask = (route: Route) => {
		const { pathname, search } = new URL(route.request().url());
		return route.fetch({ url: serviceUrl + pathname + search });
	};
	let isStarting = true;
	await page.route(`**/main/v1/series/${SERIE}`, async (route) => {
		if (isStarting) await page.waitForTimeout(START_MS);
		isStarting = false;
		const response = await ask(route);
		const serie = (await response.json()) as {
			volumes: (Numbered & { chapters: Numbered[] })[];
		};
		const [volume] = serie.volumes;
		const firstOf = (index: number) => Math.round((index * CHAPTERS) / VOLUMES);
		const volumes = Array.from({ length: VOLUMES }, (_, index) => ({
			...volume!,
			number: index + 1,
			chapters: Array.from({ length: firstOf(index + 1) - firstOf(index) }, (_, place) => ({
				...volume!.chapters[0]!,
				number: firstOf(index) + place + 1
			}))
		}));
		const editions = Array.from({ length: 6 }, (_, index) => ({
			name: `Edizione ${index}`,
			volumes: volumes.map(({ chapters: _, ...volume }) => volume)
		}));
		await route.fulfill({ response, json: { ...serie, paper: true, volumes, editions } });
	});
	await page.route('**/characters/all*', async (route) => {
		const response = await ask(route);
		const { page: found } = (await response.json()) as { page: object[] };
		const characters = Array.from({ length: CHARACTERS }, (_, index) => ({
			...found[index % found.length],
			_id: `character-${index}`
		}));
		await route.fulfill({ response, json: { page: characters, totalItems: CHARACTERS } });
	});
}

/** Scrolls to the end as fast as a fling gesture, and returns statistics of the frames. */
async function scrollThrough(page: Page): Promise<string> {
	const scroller = await scrollerOf(page.locator('main').locator('h1, h2, article').first());
	return scroller.evaluate(async (scroller) => {
		const frames: number[] = [];
		for (
			let last = performance.now(), top = -1;
			top !== scroller.scrollTop && frames.length < 600;
		) {
			top = scroller.scrollTop;
			scroller.scrollTop += 60;
			await new Promise(requestAnimationFrame);
			const now = performance.now();
			frames.push(now - last);
			last = now;
		}
		frames.sort((a, b) => a - b);
		const at = (share: number) => frames[Math.floor((frames.length - 1) * share)]!.toFixed(0);
		return `${frames.length} frames: median ${at(0.5)} ms, 95 % ${at(0.95)} ms, longest ${at(1)} ms`;
	});
}

/** Opens the series page by its URL with an empty cache, and returns the loading times. */
async function openCold(page: Page) {
	await page.goto(`/serie/${SERIE}`, { waitUntil: 'commit' });
	return page.evaluate(async (serie) => {
		const until = async (isThere: () => unknown) => {
			while (!isThere()) await new Promise(requestAnimationFrame);
			return performance.now();
		};
		const title = await until(() => document.querySelector('main h1')?.textContent.trim());
		const cover = await until(
			() => document.querySelector<HTMLImageElement>('main img[src*="/covers/"]')?.naturalWidth
		);
		const response = performance
			.getEntriesByType('resource')
			.find(({ name }) => name.endsWith(`/series/${serie}`)) as PerformanceResourceTiming;
		return { response: response.responseEnd, title, cover };
	}, SERIE);
}

async function measureLink({ openPage, print }: Bench): Promise<void> {
	const page = await openPage();
	const session = await page.context().newCDPSession(page);
	const bytesPerSecond = 10_000_000 / 8;
	await session.send('Network.emulateNetworkConditions', {
		offline: false,
		latency: 20,
		downloadThroughput: bytesPerSecond,
		uploadThroughput: bytesPerSecond
	});
	const { title, cover } = await openCold(page);
	print('link opened cold at 10 Mbit/s: title', `${title.toFixed(0)} ms`);
	print('link opened cold at 10 Mbit/s: cover', `${cover.toFixed(0)} ms`);
}

/** Measures a series with a thousand chapters and three hundred characters. */
export async function measure(bench: Bench): Promise<void> {
	await measureLink(bench);

	const { openPage, print, serviceUrl } = bench;
	const page = await openPage({ slower: 4 });
	await makeLong(page, serviceUrl);
	const { response, title } = await openCold(page);
	print('response to title and cover placeholder', inFrames(title - response));

	const visit = async (address: string, shown: string) => {
		await page.goto(address);
		await page.getByText(shown).first().waitFor();
		await page.waitForTimeout(START_MS);
	};

	await visit(`/serie/${SERIE}`, 'I miei progressi');
	print('overview scrolled through', await scrollThrough(page));
	await page.getByRole('tab', { name: 'Volumi' }).click();
	await page.getByRole('button', { name: /^Volume 1\b/ }).waitFor();
	await page.waitForTimeout(1000);
	print('digital volumes scrolled through', await scrollThrough(page));
	await page.getByRole('tab', { name: 'Cartaceo' }).click();
	await page.getByRole('checkbox').first().waitFor();
	await page.waitForTimeout(1000);
	print('paper volumes scrolled through', await scrollThrough(page));
	await visit(`/serie/${SERIE}/characters`, 'Chi incontrerai');
	print('characters scrolled through', await scrollThrough(page));
}
