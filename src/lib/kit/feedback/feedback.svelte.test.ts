import { afterEach, expect, test, vi } from 'vitest';
import { render } from 'vitest-browser-svelte';
import '../../../app.css';
import { PagedList } from '#lib/core/lists/paged-list.svelte.ts';
import ListEnd from './ListEnd.svelte';
import LoadingScreen from './LoadingScreen.svelte';
import { percent, stepPercent } from './percent.ts';
import ProgressRing from './ProgressRing.svelte';

afterEach(() => void vi.useRealTimers());

/** Two frames are enough for an `IntersectionObserver` to report. */
const frame = () => new Promise(requestAnimationFrame);

test('loads further pages until the screen is full, and stops after an error', async () => {
	let requests = 0;
	const list = new PagedList<{ _id: string }>({
		load: async () => {
			if (++requests === 3) return { data: '', error: true, statusCode: 500 };
			const page = [{ _id: String(requests) }];
			return { data: { page, totalItems: 4 }, error: false, statusCode: 200 };
		}
	});
	const screen = await render(ListEnd, { list });
	const retry = screen.getByRole('button');
	await expect.element(retry).toBeVisible();
	await frame();
	await frame();
	expect([requests, list.items.length]).toEqual([3, 2]);

	await retry.click();
	await expect.poll(() => list.items.length).toBe(4);
	await expect.element(retry).not.toBeInTheDocument();
	expect(requests).toBe(5);
});

test('ProgressRing animates to each new value', async () => {
	const screen = await render(ProgressRing, { progress: 25 });
	const arc = screen.container.querySelector('circle:last-of-type')!;
	const left = () => parseFloat(getComputedStyle(arc).strokeDashoffset);
	await expect.poll(left).toBe(75);
	await screen.rerender({ progress: 60 });
	expect(left()).toBeGreaterThan(40);
	await expect.poll(left).toBe(40);
	await screen.rerender({ progress: NaN });
	await expect.poll(left).toBe(100);
});

test.each([
	[NaN, 0],
	[-5, 0],
	[150, 100]
])('a progress of %s is displayed as %s %%', (progress, shown) => {
	expect(percent(progress)).toBe(shown);
});

test.each([
	[1, 4, 0],
	[2, 4, 100 / 3],
	[6, 4, 100],
	[1, 1, 100]
])('step %s of %s fills %s %% of the line', (step, steps, filled) => {
	expect(stepPercent(step, steps)).toBeCloseTo(filled);
});

test('LoadingScreen displays the given text first, then random ones', async () => {
	vi.useFakeTimers();
	const { container } = await render(LoadingScreen, { text: 'Arrivo', route: 'reload' });
	expect(container.textContent).toContain('Arrivo');
	await vi.advanceTimersByTimeAsync(3500);
	expect(container.textContent).not.toContain('Arrivo');
	expect(container.textContent.trim()).not.toBe('');
});
