import { readable, writable } from 'svelte/store';
import { expect, test, vi } from 'vitest';
import { clickOutside, infiniteScroll } from './svelte-attachments.ts';

test('loads another page while the screen isn’t filled', async () => {
	const list = document.createElement('div');
	list.innerHTML = '<p id="end" style="height: 10px"></p>';
	document.body.append(list);
	const [currentItems, totalItems] = [writable(0), writable(0)];
	const cb = vi.fn(async () => currentItems.update((count) => count + 2));
	infiniteScroll({ loadingElem: 'end', currentItems, totalItems, cb: readable(cb) })(list);
	await new Promise((resolve) => setTimeout(resolve, 50));
	// The component loads the first page itself; `infiniteScroll` loads the following ones.
	totalItems.set(6);
	currentItems.set(2);
	await expect.poll(() => cb.mock.calls.length).toBe(2);
	list.remove();
});

test('reports taps outside, except on ignored elements', () => {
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
