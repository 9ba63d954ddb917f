import { readable, writable } from 'svelte/store';
import { expect, test, vi } from 'vitest';
import { clickOutside, infiniteScroll } from './attachments.ts';
import { getQueryParam, getQueryParamList, syncQueryParams } from './query.ts';
import {
	listDataDir,
	makeDataDir,
	readDataJson,
	readLibraryFile,
	writeDataFile,
	writeLibraryBlob
} from './files.ts';
import { sanitizeHtml } from './html.ts';

test('filters live in the address, one call after the other', () => {
	syncQueryParams({ genres: ['a', 'b'], sort: 'title', page: 0 }, { sort: 'title' });
	syncQueryParams({ title: 'x' });
	expect(getQueryParamList('genres')).toEqual(['a', 'b']);
	expect([getQueryParam('title'), getQueryParam('sort'), getQueryParam('page')]).toEqual([
		'x',
		undefined,
		undefined
	]);
	syncQueryParams({ genres: [], title: '' });
	expect(location.search).not.toContain('genres');
});

test('device files answer, and never throw', async () => {
	expect(await readDataJson('/probe/missing.json')).toBeUndefined();
	expect(await listDataDir('/probe')).toEqual({ result: [], error: true });
	expect(await makeDataDir('/probe')).toBe(false);
	expect(await writeDataFile('/probe/a.json', 'not JSON', false)).toBe(false);
	expect(await readDataJson('/probe/a.json')).toBeUndefined();
	expect(await readDataJson('/probe/a.json', false)).toBe('not JSON');
	const bytes = new Blob([new Uint8Array([0, 255, 7])]);
	expect(await writeLibraryBlob('/serie/1/1/1', bytes)).toBe(false);
	expect(await readLibraryFile('/serie/1/1/1')).toBeTruthy();
});

test('a page that does not fill the screen is followed by the next', async () => {
	const list = document.createElement('div');
	list.innerHTML = '<p id="end" style="height: 10px"></p>';
	document.body.append(list);
	const [currentItems, totalItems] = [writable(0), writable(0)];
	const cb = vi.fn(async () => currentItems.update((count) => count + 2));
	infiniteScroll({ loadingElem: 'end', currentItems, totalItems, cb: readable(cb) })(list);
	await new Promise((resolve) => setTimeout(resolve, 50));
	// The screen itself loads the first page.
	totalItems.set(6);
	currentItems.set(2);
	await expect.poll(() => cb.mock.calls.length).toBe(2);
	list.remove();
});

test('only taps outside count, but for the ignored elements', () => {
	document.body.innerHTML =
		'<div id="in"><b></b></div><div id="out"></div><div class="skip"><i></i></div>';
	const cb = vi.fn();
	const stop = clickOutside({ cb, ignore: ['.skip'] })(document.querySelector('#in')!);
	const click = (selector: string) => document.querySelector<HTMLElement>(selector)!.click();
	click('#in b');
	click('.skip i');
	expect(cb).not.toHaveBeenCalled();
	click('#out');
	(stop as () => void)();
	click('#out');
	expect(cb).toHaveBeenCalledTimes(1);
});

test.each([
	['<b class="fixed inset-0" style="x" onclick="y">a</b>', '<b>a</b>'],
	['<script>x</script><img src=x onerror=y>a', 'a'],
	['<a href="javascript:x">a</a>', '<a target="_blank" rel="noopener noreferrer">a</a>'],
	[undefined, '']
])('markup %s', (html, expected) => expect(sanitizeHtml(html)).toBe(expected));
