import { goto, type BeforeNavigate } from '$app/navigation';
import { page } from '$app/state';
import { expect, test, vi } from 'vitest';
import { closePopup, historySettled, openPopup, waitForPopups } from './history.ts';
import type { PageState } from '../records.ts';

/**
 * Minimal mock of SvelteKit's router: page state per history entry, and navigations that take a while.
 */
vi.mock('$app/state', () => ({ page: { state: {} }, navigating: {} }));
vi.mock('$app/navigation', () => ({
	goto: vi.fn(async (url: string | URL, { shallow = false, state = {} } = {}) => {
		if (!shallow) await new Promise((resolve) => setTimeout(resolve, 5));
		history.pushState(state, '', url);
		page.state = state as PageState;
	})
}));
addEventListener('popstate', ({ state }) => {
	setTimeout(() => (page.state = state ?? {}), 5);
});

const move = (path: string): BeforeNavigate =>
	({
		type: 'link',
		shallow: false,
		to: { url: new URL(path, location.href) },
		cancel: vi.fn()
	}) as unknown as BeforeNavigate;

test('postpones a navigation while a popup is closing', async () => {
	const start = location.pathname;
	await openPopup('showLogout');
	expect(page.state).toEqual({ showLogout: true });

	const closed = closePopup('showLogout');
	const library = move('/library');
	expect(waitForPopups(library)).toBe(true);
	expect(library.cancel).toHaveBeenCalledOnce();
	await closed;
	expect([location.pathname, page.state]).toEqual([start, {}]);
	await vi.waitFor(() => expect(location.pathname).toBe('/library'));
	expect(vi.mocked(goto)).toHaveBeenLastCalledWith(library.to!.url);

	await historySettled();
	expect(waitForPopups(move('/search'))).toBe(false);
	history.back();
	await vi.waitFor(() => expect(location.pathname).toBe(start));
});
