import { createRawSnippet } from 'svelte';
import { afterEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { render } from 'vitest-browser-svelte';
import { onBackButton } from '#lib/core/history/back-button.ts';
import { offlineNavigation, panicMode } from '#lib/core/stores.ts';
import Input from '#lib/kit/fields/Input.svelte';
import { showNotice } from '#lib/platform/notice.ts';
import '../../../app.css';
import CenteredModal from './CenteredModal.svelte';
import ImageGalleryPopup from './ImageGalleryPopup.svelte';
import TabBar from './tabs/TabBar.svelte';
import TabsShell from './TabsShell.svelte';

afterEach(() => {
	offlineNavigation.set(false);
	panicMode.set(false);
});

test('the back button calls the handler with the highest priority, newest first', () => {
	const calls: string[] = [];
	const answer = (name: string, result?: boolean) => () => {
		calls.push(name);
		return result;
	};
	const press = () => {
		calls.length = 0;
		dispatchEvent(new CustomEvent('phone:back'));
		return calls.join(' ');
	};
	onBackButton(answer('shell'), 0);
	const releasePage = onBackButton(answer('page'), 10);
	const releaseNewer = onBackButton(answer('newer', false), 10);
	onBackButton(answer('low'), 5);
	expect(press()).toBe('newer page');
	releasePage();
	expect(press()).toBe('newer low');
	releaseNewer();
	expect(press()).toBe('low');
});

test('several quick taps on a tab navigate once', async () => {
	const onTabNavigation = vi.fn();
	const screen = await render(TabBar, { onTabNavigation });
	const search = screen.getByRole('button', { name: 'Cerca' });
	await expect.element(search).toBeVisible();
	for (let tap = 0; tap < 2; tap++) (search.element() as HTMLElement).click();
	await vi.waitFor(() => expect(onTabNavigation).toHaveBeenCalled());
	expect(onTabNavigation.mock.calls).toEqual([[{ path: 'search' }]]);
});

test('the tab bar appears after the tap that closed the keyboard has ended, below toasts', async () => {
	const screen = await render(TabsShell);
	screen.container.className = 'fixed inset-0';
	const bar = screen.getByRole('navigation');
	const { container } = await render(Input, {});
	const field = container.querySelector('input')!;
	const press = (type: string) => document.body.dispatchEvent(new PointerEvent(type));
	field.focus();
	await expect.element(bar).not.toBeInTheDocument();
	press('pointerdown');
	field.blur();
	await new Promise((resolve) => setTimeout(resolve, 100));
	await expect.element(bar).not.toBeInTheDocument();
	showNotice('Fatto');
	press('pointerup');
	await expect.element(bar).toBeVisible();
	const topOfBar = () => bar.element().getBoundingClientRect().top;
	const endOfToast = () => document.querySelector('.native-toast')!.getBoundingClientRect().bottom;
	await expect.poll(() => topOfBar() - endOfToast()).toBeCloseTo(8);
});

test('shows two tabs and a message while offline', async () => {
	const screen = await render(TabBar);
	const strip = screen.getByRole('status');
	await expect.element(screen.getByRole('button').nth(4)).toBeVisible();
	offlineNavigation.set(true);
	await expect.element(strip).toBeVisible();
	expect(screen.getByRole('button').elements()).toHaveLength(2);
	panicMode.set(true);
	await expect.element(strip).not.toBeInTheDocument();
});

test('the gallery wraps around and fits each image', async () => {
	const picture = (name: string) => `data:image/svg+xml,<svg xmlns="${name}"/>`;
	const images = ['a', 'b', 'c'].map(picture);
	const screen = await render(ImageGalleryPopup, { images, position: 3 });
	const image = screen.baseElement.getElementsByTagName('img');
	const shown = () => images.indexOf(image[1]!.getAttribute('src')!) + 1;
	const area = () => image[0]!.parentElement!;
	expect(shown()).toBe(3);

	await page.getByAltText(/^Immagine/).dblClick();
	expect(area().style.transform).toContain('scale(2)');

	await page.getByRole('button', { name: 'Avanti' }).click();
	expect(shown()).toBe(1);
	expect(area().style.transform).toBe('');
	await page.getByRole('button', { name: 'Precedente' }).click();
	expect(shown()).toBe(3);
});

test.each([
	[{}, true, true],
	[{ outsideClose: false }, false, true],
	[{ disableClose: true }, false, false]
])(
	'the dialog with %j closes by a tap outside: %s, by its button: %s',
	async (props, ...closes) => {
		const header = createRawSnippet(() => ({ render: () => '<b>Titolo</b>' }));
		for (const [index, target] of ['.popup-backdrop', '.popup-card button'].entries()) {
			const onModalClose = vi.fn();
			const screen = await render(CenteredModal, {
				showClose: true,
				header,
				onModalClose,
				...props
			});
			document.querySelector<HTMLElement>(target)!.click();
			expect(onModalClose).toHaveBeenCalledTimes(closes[index] ? 1 : 0);
			await screen.unmount();
			await vi.waitFor(() => expect(document.querySelector('.popup-layer')).toBeNull());
		}
	}
);
