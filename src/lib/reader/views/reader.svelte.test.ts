import { zipSync } from 'fflate';
import { flushSync } from 'svelte';
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { render } from 'vitest-browser-svelte';

import '../../../app.css';
import { cachedSerie, showUserData } from '#lib/comics/serie/user-records.ts';
import { writeLibraryBlob } from '#lib/core/files.ts';
import { loadTranslations } from '#lib/core/i18n/i18n.ts';
import { logged, offlineNavigation, subscriptions } from '#lib/core/stores.ts';
import { Reader } from '../reader.svelte.ts';
import type { PageSource, ReaderData } from '../types.ts';
import ReaderHost from './ReaderHost.svelte';

const WIDTH = 400;
/** Page heights, all different as in a webtoon. */
const HEIGHTS = [400, 1040, 720, 1600, 600, 1200, 880, 480];
const BORDER = 10;

const realFetch = window.fetch;
const asked: number[] = [];
const stopped: number[] = [];
/** Lets a test delay the response for a page. */
let answer: (index: number) => Promise<unknown> = async () => {};

/** Draws a page file: red upper half, blue lower half, white border. */
async function drawFile(height: number): Promise<Blob> {
	const half = height / 2;
	const slice = async (colour: string, top: number) => {
		const canvas = new OffscreenCanvas(WIDTH, half);
		const context = canvas.getContext('2d')!;
		context.fillStyle = 'white';
		context.fillRect(0, 0, WIDTH, half);
		context.fillStyle = colour;
		context.fillRect(BORDER, top, WIDTH - 2 * BORDER, half - BORDER);
		return new Uint8Array(await (await canvas.convertToBlob()).arrayBuffer());
	};
	const geometry = {
		...{ width: WIDTH, height: 2 * half, cropLeft: BORDER, cropRight: WIDTH - BORDER },
		...{ cropTop: BORDER, cropBottom: 2 * half - BORDER }
	};
	const entries = {
		'slice-00.webp': await slice('rgb(255 0 0)', BORDER),
		'slice-01.webp': await slice('rgb(0 0 255)', 0),
		'geometry.json': new TextEncoder().encode(JSON.stringify(geometry))
	};
	return new Blob([zipSync(entries, { level: 0 }) as BlobPart]);
}

let files: Blob[];

beforeAll(async () => {
	files = await Promise.all(HEIGHTS.map(drawFile));
	await loadTranslations('it', '');
});
beforeEach(() => {
	asked.length = stopped.length = 0;
	answer = async () => {};
	vi.stubGlobal('fetch', async (input: RequestInfo | URL, init?: RequestInit) => {
		const index = Number(/\/pages\/(\d+)/.exec(String(input))?.[1] ?? NaN);
		if (Number.isNaN(index)) return realFetch(input, init);
		asked.push(index);
		init?.signal?.addEventListener('abort', () => stopped.push(index));
		await answer(index);
		return new Response(files[index]);
	});
});
afterEach(() => vi.unstubAllGlobals());

function openReader(
	at: number,
	settings: Partial<Reader['settings']> = {},
	pages: PageSource[] = HEIGHTS.map((_, index) => `/pages/${index}`)
) {
	const chapter = { number: 1, pages: pages.length };
	const data = {
		serie: {
			info: { pathName: 'a', chaptersList: [chapter, { ...chapter, number: 2 }] },
			volume: { number: 1 },
			chapter: { number: 1, pages, downloaded: false, unique: '1' },
			myStats: { progress: { volume: 1, chapter: 1, page: 1 } },
			reading: { volume: 1, chapter: 1, page: at + 1, pageChange: true }
		}
	} as unknown as ReaderData;
	const reader = new Reader(data, async () => {});
	Object.assign(reader.settings, settings);
	render(ReaderHost, { reader });
	return reader;
}

const box = (index: number) => document.querySelector(`#wrap-${index}`)!;

async function drawn(index: number): Promise<HTMLCanvasElement> {
	const canvas = () => box(index).querySelector<HTMLCanvasElement>('[aria-busy=false] canvas');
	await expect.poll(canvas, { message: `page ${index} is drawn` }).not.toBeNull();
	return canvas()!;
}

/** Returns the colours of a canvas in its first row, in each half, and in its last row. */
function colours(canvas: HTMLCanvasElement): string {
	const { width, height } = canvas;
	const context = new OffscreenCanvas(width, height).getContext('2d')!;
	context.drawImage(canvas, 0, 0);
	const names = [0, height * 0.4, height * 0.6, height - 1].map((y) => {
		const [red = 0, , blue = 0] = context.getImageData(width / 2, y, 1, 1).data;
		if (red > 200 && blue > 200) return 'white';
		return red > blue ? 'red' : 'blue';
	});
	return `${width}x${height} ${names.join(' ')}`;
}

test.each(['by a worker', 'on the main thread'])('draws and crops a page %s', async (where) => {
	const { transferControlToOffscreen, getContext } = HTMLCanvasElement.prototype;
	if (where === 'on the main thread') {
		Reflect.deleteProperty(HTMLCanvasElement.prototype, 'transferControlToOffscreen');
		// Simulates browsers in which `getContext` fails for a transferred canvas.
		const given = new WeakSet();
		HTMLCanvasElement.prototype.getContext = function (this: HTMLCanvasElement, kind: string) {
			return given.has(this) ? null : given.add(this) && getContext.call(this, kind);
		} as typeof getContext;
	}
	try {
		const reader = openReader(0);
		const canvas = await drawn(0);
		await expect.poll(() => colours(canvas)).toBe('400x400 white red blue white');
		reader.settings.borderCut = true;
		await expect.poll(() => colours(canvas)).toBe('380x380 red red blue blue');
		reader.settings.borderCut = false;
		await expect.poll(() => colours(canvas)).toBe('400x400 white red blue white');
	} finally {
		Object.assign(HTMLCanvasElement.prototype, { transferControlToOffscreen, getContext });
	}
});

test('loads the first page before others, and continues after a failure', async () => {
	let broken = true;
	let release = () => {};
	answer = (index) => {
		if (index === 2) return new Promise<void>((resolve) => (release = resolve));
		return index === 3 && broken ? Promise.reject(new Error('gone')) : Promise.resolve();
	};
	const reader = openReader(2);
	flushSync();
	expect(asked).toEqual([2]);
	release();
	await drawn(2);
	await drawn(1);

	reader.turn('next');
	const retry = page.getByRole('button', { name: 'Riprova' });
	await expect.element(retry).toBeVisible();
	reader.turn('next');
	await drawn(4);
	reader.turn('back');
	broken = false;
	await retry.click();
	await drawn(3);
});

test('aborts downloads of skipped pages', async () => {
	answer = async (index) => {
		if (index > 0) await new Promise(() => {});
	};
	const reader = openReader(0);
	await expect.poll(() => asked).toEqual([0, 1, 2, 3]);
	reader.showPage(2);
	await expect.poll(() => stopped).toEqual([1]);
});

test('reloads failed pages when the device is online again', async () => {
	offlineNavigation.set(true);
	answer = () => Promise.reject(new Error('offline'));
	openReader(0);
	await expect.element(page.getByRole('button', { name: 'Riprova' })).toBeVisible();
	answer = async () => {};
	offlineNavigation.set(false);
	await drawn(0);
});

test('shows an error for a stalled page, which may still arrive', async () => {
	vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
	let arrive = () => {};
	answer = async (index) => {
		if (index === 0) await new Promise<void>((resolve) => (arrive = resolve));
	};
	openReader(0);
	const retry = page.getByRole('button', { name: 'Riprova' });
	vi.advanceTimersByTime(4999);
	flushSync();
	expect(retry.query()).toBeNull();
	vi.advanceTimersByTime(1);
	vi.useRealTimers();
	await expect.element(retry).toBeVisible();
	await drawn(1);
	arrive();
	await drawn(0);
});

test('reads downloaded pages from the device, and requests damaged and missing ones', async () => {
	const pages = [0, 1, 2].map((index) => ({
		path: `/download/a/1/1/${index + 1}`,
		link: `/pages/${index}`
	}));
	expect(await writeLibraryBlob(pages[0]!.path, files[0]!)).toBe(false);
	expect(await writeLibraryBlob(pages[1]!.path, new Blob(['{"message":"DOWN"}']))).toBe(false);
	answer = (index) => (index === 2 ? Promise.reject(new Error('Offline')) : Promise.resolve());
	const reader = openReader(0, {}, pages);
	await drawn(0);
	reader.turn('next');
	await drawn(1);
	reader.turn('next');
	await expect.element(page.getByText('La pagina 3 non si è caricata')).toBeVisible();
	expect(asked).not.toContain(0);
});

test('keeps the vertical position while pages load and after rotation', async () => {
	const waiting = new Map<number, () => void>();
	answer = (index) => new Promise((resolve) => waiting.set(index, resolve as () => void));
	const arrive = async (index: number) => {
		await expect.poll(() => waiting.has(index)).toBe(true);
		waiting.get(index)!();
		await drawn(index);
	};
	const reader = openReader(5, { verticalScroll: true });
	const top = (index: number) => Math.round(box(index).getBoundingClientRect().top);
	expect(top(5)).toBe(0);
	await arrive(5);
	expect(top(5)).toBe(0);

	// Scrolls up to page 4, whose height isn't known yet, while page 5 stays visible.
	reader.scroller!.scrollBy(0, -500);
	await expect.poll(() => reader.currentPage).toBe(4);
	expect(top(5)).toBe(500);
	for (const index of [4, 3, 6]) await arrive(index);
	expect(top(5)).toBe(500);

	reader.currentPage = 3;
	flushSync();
	expect(top(3)).toBe(0);
	await page.viewport(700, 600);
	await expect.poll(() => box(3).clientHeight).toBe(2800);
	expect(top(3)).toBe(0);
	reader.scroller!.scrollBy(0, 1100);
	await new Promise(requestAnimationFrame);
	await page.viewport(390, 844);
	await expect.poll(() => box(3).clientHeight).toBe(1560);
	// The point in the middle of the screen must stay the same.
	expect(top(3)).toBe(Math.round(844 / 2 - (1400 / 2800) * 1560));
	expect(reader.currentPage).toBe(3);
});

test('an enlarged webcomic follows the finger and scrolls on at its edges', async () => {
	const reader = openReader(2, { verticalScroll: true });
	await drawn(2);
	const target = reader.zoomSurface!;
	const touch = (type: string, ...heights: number[]) => {
		const touches = heights.map(
			(clientY, identifier) => new Touch({ identifier, target, clientX: 200, clientY })
		);
		const init = { cancelable: true, touches, changedTouches: touches };
		target.dispatchEvent(new TouchEvent(type, init));
	};
	touch('touchstart', 300, 500);
	touch('touchmove', 200, 600);
	touch('touchend', 200, 600);
	const top = () => box(2).getBoundingClientRect().top;
	const { scrollTop } = reader.scroller!;
	const before = top();
	touch('touchstart', 800);
	touch('touchmove', 99);
	expect(top()).toBeCloseTo(before - 701, 0);
	expect(reader.scroller!.scrollTop).toBeGreaterThan(scrollTop);
	expect(reader.pageZoomed).toBe(true);
});

test.each(['Comics', 'Manga'])('centers a single page in %s', async (category) => {
	const reader = openReader(0, { doublePage: true });
	const { serie } = reader;
	reader.serie = {
		...serie,
		info: { ...serie.info, category },
		chapter: { ...serie.chapter, firstPageLeft: true }
	};
	const first = page.getByRole('img', { name: 'Pagina 1 di 8' });
	await page.viewport(844, 390);
	await expect.element(first).toBeVisible();
	const { left, right } = first.element().getBoundingClientRect();
	expect(left).toBeCloseTo(innerWidth - right, 0);
	await page.viewport(390, 844);
});

test('a swipe closes the offer that covers the pages', async () => {
	const reader = openReader(3, { doublePage: true });
	reader.showEnd('previewEndReached');
	flushSync();
	const target = page.getByRole('button', { name: 'Wishlist' }).element();
	const swipe = (type: string, clientX: number) => {
		const touch = new Touch({ identifier: 1, target, clientX });
		const init = { bubbles: true, touches: [touch], changedTouches: [touch] };
		target.dispatchEvent(new TouchEvent(type, init));
	};
	swipe('touchstart', 100);
	swipe('touchend', 200);
	expect(reader.openEnd).toBeUndefined();
	expect(reader.currentPage).toBe(3);
});

test('keeps the slider’s value when the earlier vote is loaded, and sends it', async () => {
	logged.set('ada');
	let tell = () => {};
	const known = new Promise<void>((resolve) => (tell = resolve));
	const sent = vi.fn();
	vi.stubGlobal('fetch', async (url: string, init?: RequestInit) => {
		if (!url.includes('review')) return realFetch(url);
		sent(init?.body);
		await known;
		return Response.json({ vote: 3 });
	});
	openReader(3, { doublePage: true }).showEnd('chapterEndReached');
	const slider = page.getByRole('slider');
	await slider.fill('8');
	tell();
	await vi.waitFor(() => expect(cachedSerie({ pathName: 'a' }).review?.vote).toBe(3));
	await expect.element(slider).toHaveValue('8');
	await page.getByRole('button', { name: 'Vota' }).click();
	await expect.poll(() => sent.mock.lastCall?.[0]).toContain('"vote":8');
	logged.set('');
});

test('reloads a purchased chapter and hides the offer', async () => {
	const reader = openReader(3, { doublePage: true });
	reader.showEnd('previewEndReached');
	const wish = page.getByRole('button', { name: 'Wishlist' });
	await expect.element(wish).toBeVisible();
	const bought = showUserData('a', (data) => ({ ...data, purchased: [{ volume: 1 }] }));
	await expect.element(page.getByRole('button', { name: 'Riprova' })).toBeVisible();
	expect(wish.query()).toBeNull();
	bought.rollback();
});

test('the end of a chapter offers its volume, unless the user can already read all of it', async () => {
	const reader = openReader(3, { doublePage: true });
	reader.touchLayout = false;
	reader.showEnd('chapterEndGateOpen');
	const wish = page.getByRole('button', { name: 'Wishlist' });
	await expect.element(wish).toBeVisible();
	const { serie } = reader;
	reader.serie = { ...serie, info: { ...serie.info, loadMode: 'chapter' } };
	await expect.element(wish).not.toBeInTheDocument();
	reader.serie = { ...serie, volume: { ...serie.volume, subscription: true } };
	await expect.element(wish).toBeVisible();
	subscriptions.set([{ active: true }]);
	await expect.element(wish).not.toBeInTheDocument();
	subscriptions.set([]);
});

test('rotation and a change of direction keep the current page', async () => {
	const reader = openReader(3);
	const left = () => Math.round(box(3).getBoundingClientRect().left);
	expect(left()).toBe(0);
	const turning = page.viewport(844, 390);
	await new Promise((resolve) => addEventListener('resize', resolve, { once: true }));
	flushSync();
	expect(left()).toBe(0);
	// Simulates the momentum of a swipe during the page turn.
	box(3).parentElement!.scrollLeft += 1688;
	expect(left()).toBe(-1688);
	await turning;
	await expect.poll(left).toBe(0);
	reader.settings.toLeft = true;
	flushSync();
	expect(left()).toBe(0);
	await page.viewport(390, 844);
	await expect.poll(left).toBe(0);
	expect(reader.currentPage).toBe(3);
});

test('keys turn pages, except in inputs above them', async () => {
	const reader = openReader(3);
	const press = (target: EventTarget, key: string, more = {}) =>
		target.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true, ...more }));
	const field = document.body.appendChild(document.createElement('input'));
	press(field, 'd');
	field.type = 'range';
	press(field, 'd');
	press(document.body, 'ArrowRight', { shiftKey: true });
	expect(reader.currentPage).toBe(3);
	const popup = document.body.appendChild(document.createElement('div'));
	popup.ariaModal = 'true';
	press(document.body, 'd');
	expect(reader.currentPage).toBe(3);
	popup.remove();
	// The page slider is in a toolbar.
	const bar = document.body.appendChild(document.createElement('div'));
	bar.className = 'bar';
	bar.append(field);
	press(field, 'd');
	expect(reader.currentPage).toBe(4);
	bar.remove();
});

test.each([
	['one by one', {}, 4, false],
	['in spreads', { doublePage: true }, 5, false],
	['on a busy phone', {}, 4, true]
])(
	'a tap turns pages %s immediately, and a double tap reverts it',
	async (_, settings, next, late) => {
		const reader = openReader(3, settings);
		reader.interfaceHidden = true;
		await expect.poll(() => document.querySelector('[aria-busy=false]')).not.toBeNull();
		const surface = reader.zoomSurface!;
		const target = surface.firstElementChild!;
		const makeTap = () => {
			const at = { clientX: innerWidth - 20, clientY: 400 };
			const touch = new Touch({ identifier: 1, target, ...at });
			const init = { bubbles: true, cancelable: true, changedTouches: [touch] };
			return [
				new TouchEvent('touchstart', { ...init, touches: [touch] }),
				new TouchEvent('touchend', init),
				new MouseEvent('click', { bubbles: true, ...at })
			];
		};
		const tap = (events = makeTap()) => {
			for (const event of events) {
				target.dispatchEvent(event);
				flushSync();
			}
		};
		tap();
		expect([reader.currentPage, reader.reachedPage]).toEqual([next, 3]);
		const second = makeTap();
		if (late) await expect.poll(() => reader.reachedPage).toBe(next);
		tap(second);
		expect([reader.currentPage, reader.reachedPage]).toEqual([3, 3]);
		expect(reader.pageZoomed).toBe(true);
		await expect.poll(() => reader.doubleTapped).toBe(false);

		reader.settings.hozFill = 1.2;
		flushSync();
		tap();
		await expect.poll(() => reader.reachedPage).toBe(next);
	}
);
