/*
 * Renders the carousel in a browser with a list that contains a duplicate, then scrolls to its end
 * to trigger loading. The stores tell it how many items are loaded and how many exist.
 */
import { writable } from 'svelte/store';
import { expect, test, vi } from 'vitest';
import { render } from 'vitest-browser-svelte';
import SeriesCarousel from './SeriesCarousel.svelte';

vi.mock('$app/navigation', () => ({ goto: vi.fn(), onNavigate: () => {} }));
vi.mock('$app/state', () => ({ page: { state: {}, url: new URL('http://localhost/') } }));

test('loads more at the end and removes duplicates', async () => {
	const list = Array.from({ length: 8 }, (_, index) => ({
		pathName: `n${index}`,
		title: { it: `Serie ${index}` },
		coverImage: ''
	}));
	// 8 of 10 leaves something to load; the callback raises it to the total.
	const loaded = writable(8);
	const load = vi.fn(async () => loaded.set(10));
	const screen = await render(SeriesCarousel, {
		series: [...list, list[7]!],
		sectionCurrentItems: loaded,
		sectionTotalItems: writable(10),
		scrollCallback: writable(load)
	});
	expect(screen.getByRole('button').elements()).toHaveLength(8);
	expect(load).not.toHaveBeenCalled();
	const row = screen.container.querySelector('.scroll-row')!;
	row.scrollTo({ left: row.scrollWidth });
	// Polls, because scroll events arrive asynchronously.
	await expect.poll(() => load.mock.calls.length).toBe(1);
});
