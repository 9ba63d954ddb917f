import { readFileSync } from 'node:fs';
import type { Page } from 'playwright';
import type { Bench } from './run.ts';

const SERIE = '/serie/la-panetteria-in-fondo-al-mare/1';
const TURNS = 200;
const OPENINGS = 7;
/** A phone on the road. */
export const ROAD = {
	offline: false,
	latency: 60,
	downloadThroughput: 1_250_000,
	uploadThroughput: 500_000
};

interface Turn {
	frames: number;
	longTasks: number[];
	held: number;
}

/** How quickly pages come and turn, and what long reading leaves behind. */
export async function measure({ openPage, print, serviceUrl }: Bench): Promise<void> {
	const page = await openPage({ slower: 4 });
	await page.addInitScript(watchPages, TURNS + 2);
	await signIn(page, new URL(serviceUrl).port);
	await openChapter(page, 2);

	const session = await page.context().newCDPSession(page);
	await session.send('Network.enable');
	await session.send('Network.emulateNetworkConditions', ROAD);
	const openings = [];
	while (openings.length < OPENINGS) {
		await openMenu(page);
		// What the start of the app still does is not the reader's.
		await page.waitForTimeout(2000);
		openings.push(await openChapter(page, 3));
	}
	const opening = openings.sort((a, b) => a.shown - b.shown)[Math.floor(OPENINGS / 2)]!;
	const ms = (time: number) => `${time.toFixed(0)} ms`;
	print('from the tap to the first page, at 10 Mbit a second', ms(opening.shown));
	print('of which its bytes need', ms(await bytesAlone(page, opening.address)));
	print('the second page is asked for later than that by', ms(opening.second));
	await session.send('Network.emulateNetworkConditions', {
		...ROAD,
		latency: 0,
		downloadThroughput: -1
	});

	await openChapter(page, 2);
	const turns = await turnPages(page, 20);
	const early = await memoryOf(page);
	turns.push(...(await turnPages(page, TURNS - turns.length)));
	const late = await memoryOf(page);
	await openChapter(page, 2);
	await page.waitForTimeout(2000);
	const taps = await turnPages(page, 20, true);
	const longTasks = turns.flatMap((turn) => turn.longTasks);
	print(
		`${turns.length} turns: frames until the page shows`,
		Math.max(...turns.map(({ frames }) => frames))
	);
	print('the same by a tap', Math.max(...taps.map(({ frames }) => frames)));
	print('tasks over 50 ms, the longest', `${longTasks.length}, ${ms(Math.max(0, ...longTasks))}`);
	print('pages held at a time', Math.max(...turns.map(({ held }) => held)));
	print('script memory after 20 turns, after all', `${early.script}, ${late.script} MB`);
	print('memory of the whole browser', `${early.browser}, ${late.browser} MB`);
	print('object addresses in use', `${early.addresses}, ${late.addresses}`);
}

/** Runs in the page before the app: makes the chapters longer, and counts object addresses. */
export function watchPages(length: number): void {
	const { fetch } = window;
	window.fetch = async (input, init) => {
		const answer = await fetch(input, init);
		if (!/\/chapter\/\d+/.test(String(input)) || !answer.ok) return answer;
		const chapter = (await answer.json()) as { pages: string[] };
		const pages = Array.from(
			{ length },
			(_, index) =>
				`${chapter.pages[index % chapter.pages.length]}?copy=${index}-${performance.timeOrigin}`
		);
		return Response.json({ ...chapter, pages });
	};
	const addresses = new Set<string>();
	const { createObjectURL, revokeObjectURL } = URL;
	URL.createObjectURL = (thing) => {
		const address = createObjectURL(thing);
		addresses.add(address);
		return address;
	};
	URL.revokeObjectURL = (address) => {
		addresses.delete(address);
		revokeObjectURL(address);
	};
	Object.assign(window, { addresses });
}

export async function signIn(page: Page, port: string): Promise<void> {
	await page.goto('/menu');
	await page.evaluate(async (port) => {
		const service = `http://${location.hostname}:${port}`;
		const call = (path: string, init: RequestInit) =>
			fetch(service + path, init).then((answer) => answer.json());
		const { token } = await call('/_test/sessions', {
			method: 'POST',
			headers: { 'content-type': 'application/json' },
			body: JSON.stringify({ email: 'lettore@example.com' })
		});
		const user = await call('/main/v1/users', { headers: { authorization: `Bearer ${token}` } });
		localStorage['CapacitorStorage.user'] = JSON.stringify(user);
		localStorage['CapacitorStorage.logged'] = token;
		localStorage['CapacitorStorage.dontShowAnymore'] = '["reader-guide"]';
		// The stand-in draws each page when it is first asked for it.
		const pages = [2, 3].flatMap((chapter) =>
			Array.from(
				{ length: 16 },
				(_, page) => `/pages/la-panetteria-in-fondo-al-mare/1/${chapter}/${page + 1}`
			)
		);
		await Promise.all(pages.map((page) => fetch(service + page, { cache: 'no-store' })));
	}, port);
	await openMenu(page);
}

export async function openMenu(page: Page): Promise<void> {
	await page.goto('/menu');
	await page.getByText('Logout').waitFor();
}

/** By a link, as from any screen of the app; answers when it was tapped, and its first page shown. */
export function showChapter(page: Page, chapter: number) {
	return page.evaluate(async (address) => {
		const link = document.body.appendChild(document.createElement('a'));
		link.href = address;
		performance.clearResourceTimings();
		const tap = performance.now();
		link.click();
		link.remove();
		const shown = await new Promise<number>((resolve) => {
			const observer = new MutationObserver(() => {
				const isHere = location.pathname.startsWith(address.replace('/1/reader', '/'));
				if (!isHere || !document.querySelector('#wrap-0 [aria-busy=false]')) return;
				observer.disconnect();
				resolve(performance.now());
			});
			observer.observe(document, { attributes: true, childList: true, subtree: true });
		});
		return { tap, shown };
	}, `${SERIE}/${chapter}/1/reader`);
}

/** The same from the service, which is asked for the second page later. */
async function openChapter(page: Page, chapter: number) {
	const { tap, shown } = await showChapter(page, chapter);
	const [first, second] = await page.evaluate(async () => {
		const asked = () =>
			performance
				.getEntriesByType('resource')
				.filter(({ name }) => /\/pages\/.*copy=/.test(name))
				.map(({ name, startTime }) => ({ name, startTime }));
		while (asked().length < 2) await new Promise((resolve) => setTimeout(resolve, 20));
		return asked();
	});
	return { shown: shown - tap, second: second!.startTime - shown, address: first!.name };
}

const bytesAlone = (page: Page, address: string) =>
	page.evaluate(async (address) => {
		const start = performance.now();
		await fetch(address, { cache: 'no-store' }).then((answer) => answer.arrayBuffer());
		return performance.now() - start;
	}, address);

/** Turns on once the next page is there, as a reader does. */
function turnPages(page: Page, count: number, byTap = false): Promise<Turn[]> {
	return page.evaluate(
		async ({ count, byTap }) => {
			const frame = () => new Promise(requestAnimationFrame);
			const isDrawn = (index: number) =>
				document.querySelector(`#wrap-${index} [aria-busy=false]`) !== null;
			const isShown = (index: number) =>
				Math.abs(document.querySelector(`#wrap-${index}`)?.getBoundingClientRect().left ?? 1) < 1;
			let tasks: number[] = [];
			const observer = new PerformanceObserver((list) =>
				tasks.push(...list.getEntries().map(({ duration }) => duration))
			);
			observer.observe({ type: 'longtask' });

			const turns = [];
			while (turns.length < count) {
				const next = Number(location.pathname.split('/')[5]);
				while (!isDrawn(next)) await frame();
				tasks = [];
				const key = new KeyboardEvent('keydown', { key: 'ArrowLeft', bubbles: true });
				const tap = new MouseEvent('click', { clientX: 10, clientY: 400, bubbles: true });
				if (byTap) document.elementFromPoint(10, 400)!.dispatchEvent(tap);
				else document.body.dispatchEvent(key);
				let frames = 0;
				do {
					await frame();
					frames++;
				} while (!isShown(next) || !isDrawn(next));
				await new Promise((resolve) => setTimeout(resolve, 250));
				const held = document.querySelectorAll('#readerContainer [id^=pag-]').length;
				turns.push({ frames, longTasks: tasks, held });
			}
			observer.disconnect();
			return turns;
		},
		{ count, byTap }
	);
}

/** A browser that is driven also keeps the answers of the network: some 0.2 MB a page. */
export async function memoryOf(page: Page) {
	const session = await page.context().newCDPSession(page);
	await session.send('HeapProfiler.collectGarbage');
	const { usedSize } = await session.send('Runtime.getHeapUsage');
	const browser = await page.context().browser()!.newBrowserCDPSession();
	const { processInfo } = await browser.send('SystemInfo.getProcessInfo');
	const resident = processInfo.map(({ id }) => {
		const [, pages = '0'] = readFileSync(`/proc/${id}/statm`, 'utf8').split(' ');
		return Number(pages) * 4096;
	});
	const addresses = await page.evaluate(
		() => (window as unknown as { addresses: Set<string> }).addresses.size
	);
	const megabytes = (bytes: number) => Math.round(bytes / 2 ** 20);
	return {
		script: megabytes(usedSize),
		browser: megabytes(resident.reduce((sum, size) => sum + size, 0)),
		addresses
	};
}
