/*
 * Tests the tab components in a real browser, since the indicator and the pinning depend on actual
 * layout. `setUp` renders a bar and returns its buttons, its indicator and helpers that read the
 * current state from the DOM. Observers report the positions some time after a change, so these
 * checks poll or wait for frames. The sticky test builds its own scroll container instead and has
 * to remove it at the end.
 */
import { mount, tick, unmount } from 'svelte';
import { expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { render } from 'vitest-browser-svelte';
import '../../../app.css';
import StickyTabs from './StickyTabs.svelte';
import TabSwitch from './TabSwitch.svelte';
import Tabs from './Tabs.svelte';

/** Two frames are enough for an `IntersectionObserver` to report. */
const frame = () => new Promise(requestAnimationFrame);

const tabs = ['Digitale', 'Cartaceo', 'Playlist'].map((title) => ({ key: title, title }));

async function setUp(component: typeof Tabs | typeof TabSwitch, props = {}) {
	const onTabClicked = vi.fn();
	const screen = await render(component, { tabs, onTabClicked, ...props });
	const bar = screen.container.querySelector('[role=tablist]')!;
	const buttons = [...bar.querySelectorAll<HTMLElement>('[role=tab]')];
	const mark = bar.querySelector<HTMLElement>(':scope > span')!;
	// Measured again in each poll, because the tabs change their width when their font has loaded.
	const markIsUnder = (index: number) =>
		expect
			.poll(() => {
				const { offsetLeft, offsetWidth } = buttons[index]!;
				// The browser adds the final semicolon when it serialises the style from
				// `TabMark`.
				return mark.style.cssText === `width: ${offsetWidth}px; translate: ${offsetLeft}px;`;
			})
			.toBe(true);
	// Undefined if no tab is selected.
	const active = () => bar.querySelector('[aria-selected=true]')?.textContent.trim();
	return { screen, onTabClicked, buttons, mark, markIsUnder, active };
}

test('the first tab is active by default; a tap selects another and calls onTabClicked', async () => {
	const { buttons, markIsUnder, active, onTabClicked } = await setUp(Tabs);
	expect(active()).toBe('Digitale');
	await markIsUnder(0);

	buttons[1]!.click();
	// Tapping the tab that is already active must not report a second change.
	buttons[1]!.click();
	await markIsUnder(1);
	expect(active()).toBe('Cartaceo');
	expect(onTabClicked.mock.calls).toEqual([[{ activeTab: 'Cartaceo', previousTab: 'Digitale' }]]);
});

test("with an unknown key, the indicator starts at the first tab and later doesn't move", async () => {
	const { screen, markIsUnder, active, onTabClicked } = await setUp(Tabs, {
		currentActiveTab: 'none'
	});
	expect(active()).toBeUndefined();
	// The unknown key gives no active index, so an indicator that hasn't been placed yet falls
	// back to tab 0.
	await markIsUnder(0);

	await screen.rerender({ currentActiveTab: 'Playlist' });
	await markIsUnder(2);
	await screen.rerender({ currentActiveTab: 'none' });
	// Once placed, the indicator has no such fallback and stays under the last active tab.
	await markIsUnder(2);
	expect(onTabClicked).not.toHaveBeenCalled();
});

test('arrow keys move the focus and Enter selects a tab', async () => {
	const { buttons, active } = await setUp(Tabs);
	buttons[0]!.focus();
	await userEvent.keyboard('{ArrowLeft}');
	// Focus wraps around: (0 - 1 + 3) % 3 = 2.
	expect(document.activeElement).toBe(buttons[2]);
	expect(active()).toBe('Digitale');
	await userEvent.keyboard('{Enter}');
	expect(active()).toBe('Playlist');
});

test('TabSwitch explains why a tab is disabled, and can hide the indicator without an active tab', async () => {
	// Lets the 400 ms below pass at once. Real timers return before the frames are awaited.
	vi.useFakeTimers();
	const { buttons, mark, markIsUnder, active, onTabClicked } = await setUp(TabSwitch, {
		tabs: [{ ...tabs[0]!, disabled: 'Non ancora' }, ...tabs.slice(1)],
		currentActiveTab: 'none',
		disableIndicatorIfNoActive: true
	});
	buttons[0]!.click();
	expect(document.querySelector('.native-toast')?.textContent).toBe('Non ancora');
	vi.advanceTimersByTime(400);
	vi.useRealTimers();
	await frame();
	await frame();
	// The two frames give a `ResizeObserver` time to run, so a width of 0 means that the indicator
	// was really not placed.
	expect(mark.offsetWidth).toBe(0);
	expect(onTabClicked).not.toHaveBeenCalled();

	buttons[1]!.click();
	await markIsUnder(1);
	expect(active()).toBe('Cartaceo');
});

test('sticky tabs are pinned when scrolled to the top', async () => {
	const page = document.createElement('div');
	page.style.cssText = 'height: 300px; overflow-y: auto';
	// Adds a marker of another component before the tabs, and places the tabs below the visible area.
	page.innerHTML = '<i class="trigger"></i><div style="height: 500px"></div>';
	// Must come before mounting, because `innerHTML +=` recreates all children. Without
	// transitions, the opacity is either 0 or 1.
	page.innerHTML += '<style>::before { transition: none !important }</style>';
	document.body.append(page);
	const component = mount(StickyTabs, { target: page, props: { tabs, stickyTabs: true } });
	// Makes the content long enough to scroll well past the tabs.
	page.append(Object.assign(document.createElement('div'), { style: 'height: 2000px' }));
	await tick();

	const holder = page.querySelector('[role=tablist]')!.parentElement!;
	const expectPinned = async (scrollTop: number, pinned: boolean) => {
		page.scrollTop = scrollTop;
		await frame();
		await frame();
		await expect.poll(() => getComputedStyle(holder, '::before').opacity).toBe(pinned ? '1' : '0');
	};
	// The marker is below the 300 px view here, which must not count as pinned.
	await expectPinned(0, false);
	// 490 and 510 lie just before and after the end of the 500 px spacer, where the tabs start.
	await expectPinned(490, false);
	await expectPinned(510, true);
	await expectPinned(1200, true);
	// Compared while scrolled to 1200, far beyond the tabs' own position, so it proves that they
	// stick.
	expect(holder.getBoundingClientRect().top).toBe(page.getBoundingClientRect().top);
	await expectPinned(0, false);

	// `mount` was called directly, so the test also has to clean up itself.
	await unmount(component);
	page.remove();
});
