import { createRawSnippet, type Snippet } from 'svelte';
import { beforeEach, expect, test, vi } from 'vitest';
import { render } from 'vitest-browser-svelte';
import { page } from 'vitest/browser';
import { onBackButton } from '#lib/core/history/back-button.ts';
import { onEntryShown } from '#lib/core/history/history.ts';
import { showNotice } from '#lib/platform/notice.ts';
import ChoicePopup from './ChoicePopup.svelte';
import { ENTRY, entryOf, type PopupEntry } from './entry.ts';
import { handleBrowserBack, raise } from './layers.ts';
import ModalHeader from './ModalHeader.svelte';
import PopupModal from './PopupModal.svelte';
import PortalPopup from './PortalPopup.svelte';
import type { SheetHandle } from './sheet.svelte.ts';
import '../../../app.css';

type Target = { url: URL; route: { id: string } };
type Navigation = {
	shallow: boolean;
	from: Target;
	to: Target;
	complete: Promise<void>;
};
const navigations = vi.hoisted(() => new Set<(navigation: Navigation) => void>());
vi.mock('$app/navigation', () => ({
	onNavigate: (callback: (navigation: Navigation) => void) => void navigations.add(callback)
}));

function navigate(to: string, shallow = false) {
	const targetOf = (address: string) => {
		const url = new URL(address, 'http://app');
		return { url, route: { id: url.pathname } };
	};
	const ends = { from: targetOf('/home'), to: targetOf(to) };
	const complete = Promise.resolve();
	for (const callback of navigations) callback({ shallow, ...ends, complete });
}

/** Long timeout, because animations are slow on a busy machine. */
const until = <T>(check: () => T) => vi.waitFor(check, 5000);

const html = (markup: string) => createRawSnippet(() => ({ render: () => markup }));
/** A compiled snippet takes an anchor node as its first argument, like a component. */
const head = ((place: never) => ModalHeader(place, { title: 'Titolo' })) as unknown as Snippet;
const dialogs = () => [...document.querySelectorAll<HTMLElement>('[role=dialog]')];
const moving = () => document.getAnimations().filter((motion) => motion instanceof CSSTransition);
const settled = () => until(() => expect(moving()).toEqual([]));
const gone = () => until(() => expect(dialogs()).toEqual([]));
const pressEscape = () => dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape' }));
const pressBack = () => dispatchEvent(new CustomEvent('phone:back'));

/**
 * Simulates a finger that moves along the y coordinates in `path`, one step per 60 ms. `after` delays the
 * touch by ms.
 */
function drag(target: Element, path: number[], after = 0, beforeEnd = () => {}) {
	let time = performance.now() + after;
	const fire = (type: string, y: number) => {
		const touch = new Touch({ identifier: 1, target, clientX: 100, clientY: y });
		const touches = type === 'touchend' ? [] : [touch];
		const event = new TouchEvent(type, { bubbles: true, cancelable: true, touches });
		target.dispatchEvent(Object.defineProperty(event, 'timeStamp', { value: time }));
	};
	fire('touchstart', path[0]!);
	for (const y of path.slice(1)) {
		time += 60;
		fire('touchmove', y);
	}
	beforeEnd();
	fire('touchend', 0);
}

async function openPopup(props = {}) {
	const events: string[] = [];
	let sheet: SheetHandle | undefined;
	const screen = await render(PopupModal, {
		isOpen: true,
		get modalInstance() {
			return sheet;
		},
		set modalInstance(value) {
			sheet = value;
		},
		breakpoints: [0, 1],
		initialBreakpoint: 1,
		style: '--height: auto;',
		outsideCloses: true,
		head,
		children: html('<div style="height: 200px"><button>Dentro</button></div>'),
		onDismiss: () => events.push('dismiss'),
		...props
	});
	await until(() => expect(dialogs()).not.toEqual([]));
	await settled();
	return { events, screen, sheet: () => sheet!, dialog: dialogs().at(-1)! };
}

const fastTransitions = document.createElement('style');
fastTransitions.textContent = '.popup-layer > * { transition-duration: 60ms !important }';
document.head.append(fastTransitions);

beforeEach(async () => {
	// Wait until the popups of the previous test have closed.
	await gone();
	navigations.clear();
	await page.viewport(390, 844);
});

test.each<[string, (popup: Awaited<ReturnType<typeof openPopup>>) => unknown]>([
	['a swipe', ({ dialog }) => drag(dialog, [600, 640, 760, 840])],
	[
		'a swipe on its handle after rotating the phone twice',
		async ({ dialog }) => {
			await page.viewport(844, 390);
			await until(() => expect(dialog.className).toContain('popup-card'));
			await page.viewport(390, 844);
			await until(() => expect(dialog.className).toBe('popup-frame'));
			drag(dialog.querySelector('.popup-handle')!, [600, 640, 760, 840]);
		}
	],
	[
		'a swipe that starts on an element removed during the swipe',
		({ dialog }) => {
			const button = [...dialog.querySelectorAll('button')].at(-1)!;
			drag(button, [600, 640, 760, 840], 0, () => button.remove());
		}
	],
	['a tap outside', () => document.querySelector<HTMLElement>('.popup-backdrop')!.click()],
	['its close button', ({ dialog }) => dialog.querySelector<HTMLElement>('header button')!.click()],
	['Escape', pressEscape],
	['the phone’s back button', pressBack],
	['its parent component', ({ screen }) => screen.rerender({ isOpen: false })],
	['two calls of dismiss()', ({ sheet }) => Promise.all([sheet().dismiss(), sheet().dismiss()])]
])('a popup closed by %s calls onDismiss once and can be opened again', async (_, close) => {
	const popup = await openPopup();
	await close(popup);
	await gone();
	await until(() => expect(popup.events).toEqual(['dismiss']));
	expect(document.body.style.overflowY).toBe('');
	await popup.sheet().present();
	expect(dialogs()).toHaveLength(1);
	await popup.sheet().dismiss();
	expect(popup.events).toEqual(['dismiss', 'dismiss']);
});

test('calls only the specific callback for a swipe or a tap outside, if there is one', async () => {
	const events: string[] = [];
	const listeners = {
		customEvent: true,
		onCloseSwipe: () => events.push('swipe'),
		onCloseBackdrop: () => events.push('backdrop'),
		onDismiss: () => events.push('dismiss')
	};
	const { dialog, sheet } = await openPopup(listeners);
	drag(dialog, [600, 640, 760, 840]);
	await gone();
	await sheet().present();
	document.querySelector<HTMLElement>('.popup-backdrop')!.click();
	await gone();
	await until(() => expect(events).toEqual(['swipe', 'backdrop']));
});

test('a swipe scrolls the content first, and moves the sheet only from the top of the content', async () => {
	const { dialog, events } = await openPopup({
		style: '--height: 400px;',
		children: html('<div id="long" style="height: 2000px"></div>')
	});
	const content = dialog.querySelector('#long')!;
	const scroller = content.parentElement!;
	const top = dialog.getBoundingClientRect().top;

	drag(content, [700, 680, 500]);
	scroller.scrollTop = 300;
	drag(content, [500, 540, 800]);
	await new Promise((resolve) => scroller.addEventListener('scroll', resolve, { once: true }));
	scroller.scrollTop = 0;
	drag(content, [500, 540, 800]);
	expect(dialog.getBoundingClientRect().top).toBe(top);
	expect(events).toEqual([]);

	drag(content, [500, 540, 800], 600);
	await gone();
	await until(() => expect(events).toEqual(['dismiss']));
});

test('restores the scroll position of each view', async () => {
	const { dialog, screen } = await openPopup({
		view: 'list',
		style: '--height: 400px;',
		children: html('<div id="long" style="height: 2000px"></div>')
	});
	const scroller = dialog.querySelector('#long')!.parentElement!;
	scroller.scrollTop = 300;
	for (const [view, place] of [
		['recap', 0],
		['list', 300]
	] as const) {
		await screen.rerender({ view });
		await until(() => expect(scroller.scrollTop).toBe(place));
	}
});

test('the focus moves to the heading of a new step, and back to the button that opened the step', async () => {
	const steps = {
		choice: { title: 'Acquista', button: 'Regala' },
		friend: { title: 'A chi lo regali?', button: 'Ondina' },
		message: { title: 'Acquista', button: 'Indietro' }
	};
	const headOf = (title: string) =>
		((place: never) => ModalHeader(place, { title })) as unknown as Snippet;
	const show = ({ title, button }: (typeof steps)['choice']) => ({
		head: headOf(title),
		children: html(`<p><button>${button}</button></p>`)
	});
	const { dialog, screen } = await openPopup(show(steps.choice));
	const focused = () => document.activeElement?.textContent.trim();
	[...dialog.querySelectorAll('button')].at(-1)!.focus();
	expect(focused()).toBe('Regala');
	for (const next of [steps.friend, steps.message]) {
		await screen.rerender(show(next));
		await until(() => expect(focused()).toBe(next.title));
		[...dialog.querySelectorAll('button')].at(-1)!.focus();
		await screen.rerender(show(steps.choice));
		await until(() => expect(focused()).toBe('Regala'));
	}
});

test('when a focused element is removed, its focusable parent gets the focus', async () => {
	const children = html('<ul><li tabindex="-1"><button>Risposte</button></li></ul>');
	const { dialog } = await openPopup({ children });
	const button = [...dialog.querySelectorAll('button')].at(-1)!;
	button.focus();
	button.remove();
	await until(() => expect(document.activeElement).toBe(dialog.querySelector('li')));
});

test('a short sheet returns to its position after a small or upward swipe, or when a second finger touches', async () => {
	const { dialog } = await openPopup();
	const { top } = dialog.getBoundingClientRect();
	drag(dialog, [700, 690, 640, 640, 640]);
	drag(dialog, [700, 710, 730, 730, 730]);
	await settled();
	expect(dialog.getBoundingClientRect().top).toBe(top);
	drag(dialog, [600, 640, 760, 840], 0, () => {
		const touches = [1, 2].map((identifier) => new Touch({ identifier, target: dialog }));
		dialog.dispatchEvent(new TouchEvent('touchstart', { touches }));
	});
	await settled();
	expect(dialog.getBoundingClientRect().top).toBe(top);
});

test('the content of a sheet ends at the bottom of the screen at every breakpoint', async () => {
	const { dialog, sheet } = await openPopup({
		breakpoints: [0.25, 0.5, 0.75],
		initialBreakpoint: 0.5,
		style: '',
		children: html('<div style="height: 2000px"></div>')
	});
	const end = () => dialog.querySelector('.overflow-y-auto')!.getBoundingClientRect().bottom;
	await until(() => expect(end()).toBeCloseTo(innerHeight));
	await sheet().setCurrentBreakpoint(0.75);
	await until(() => expect(end()).toBeCloseTo(innerHeight));
});

test('three popups close one by one from the top, and return the focus', async () => {
	for (let count = 1; count <= 3; count++) {
		const { dialog } = await openPopup();
		expect(dialogs()).toHaveLength(count);
		expect(document.activeElement).toBe(dialog);
		[...dialog.querySelectorAll('button')].at(-1)!.focus();
	}
	for (let left = 2; left >= 1; left--) {
		pressEscape();
		await until(() => expect(dialogs()).toHaveLength(left));
		expect(document.activeElement?.textContent).toBe('Dentro');
		expect(dialogs().at(-1)!.contains(document.activeElement)).toBe(true);
		expect(document.body.style.overflowY).toBe('hidden');
	}
});

function openLayer(entry?: PopupEntry) {
	const layer = document.createElement('div');
	layer.innerHTML = `<div role="dialog" tabindex="-1">${entry?.key ?? ''}</div>`;
	return raise(layer, () => undefined, entry);
}

test('a popup whose code loads slowly opens below popups that have opened in the meantime', async () => {
	const closeAlert = openLayer();
	const entry = entryOf('showSerie', 'luna');
	await new Promise(requestAnimationFrame);
	const closeSignIn = openLayer();
	const closeSerie = openLayer(entry);
	expect(dialogs().map((dialog) => dialog.textContent)).toEqual(['', 'showSerie', '']);
	expect(document.activeElement).toBe(dialogs().at(-1));
	for (const close of [closeSignIn, closeSerie, closeAlert]) close();
});

test('a popup returns the focus to the page if the popup that opened it has been closed', () => {
	const opener = document.body.appendChild(document.createElement('button'));
	opener.focus();
	const closeStep = openLayer();
	// Simulates that the focused button of this popup has been removed.
	(document.activeElement as HTMLElement).blur();
	const closeAnswer = openLayer();
	closeStep();
	closeAnswer();
	expect(document.activeElement).toBe(opener);
	opener.remove();
});

test("the phone's back button closes only the topmost popup, unless users can't close it", async () => {
	const onBack = vi.fn();
	const release = onBackButton(onBack, 0);
	const back = vi.fn();
	const entry = { leave: vi.fn(async () => {}), back };
	const inHistory = { props: { head }, context: new Map([[ENTRY, { entry, taken: false }]]) };
	await render(PopupModal, inHistory);
	await until(() => expect(dialogs()).toHaveLength(1));
	pressBack();
	expect(back).toHaveBeenCalledOnce();
	await openPopup();
	pressBack();
	await until(() => expect(dialogs()).toHaveLength(1));
	await openPopup({ outsideCloses: false, breakpoints: [1], head: undefined });
	pressBack();
	expect(dialogs()).toHaveLength(2);
	expect(back).toHaveBeenCalledOnce();
	expect(onBack).not.toHaveBeenCalled();
	release();
});

test('the browser’s back button closes the popup first, and leaves the page the second time', async () => {
	const entry = (historyIndex: number) => ({ 'sveltekit:metadata': { historyIndex } });
	history.replaceState(entry(1), '');
	history.pushState(entry(2), '');
	onEntryShown();
	const arrivals: unknown[] = [];
	const arrive = ({ state }: PopStateEvent) => arrivals.push(state);
	addEventListener('popstate', handleBrowserBack);
	addEventListener('popstate', arrive);
	const { events } = await openPopup();
	history.back();
	await gone();
	expect(events).toEqual(['dismiss']);
	expect(arrivals).toEqual([entry(2)]);
	onEntryShown();
	history.back();
	await until(() => expect(arrivals).toEqual([entry(2), entry(1)]));
	removeEventListener('popstate', handleBrowserBack);
	removeEventListener('popstate', arrive);
	history.replaceState(null, '');
});

test.each<[string, () => unknown]>([
	['before it is displayed', () => {}],
	['during the opening animation', () => until(() => expect(moving()).not.toEqual([]))],
	[
		'after the opening animation',
		async () => (await until(() => expect(dialogs()).toHaveLength(1)), settled())
	]
])('a popup removed %s closes without calling onDismiss', async (_, moment) => {
	const onDismiss = vi.fn();
	const screen = await render(PopupModal, { isOpen: true, onDismiss });
	await moment();
	await screen.unmount();
	expect(document.body.style.overflowY).toBe('');
	await gone();
	expect(onDismiss).not.toHaveBeenCalled();
});

test('a popup that is closed and immediately reopened stays open without calling onDismiss', async () => {
	const { screen, events } = await openPopup();
	await screen.rerender({ isOpen: false });
	await screen.rerender({ isOpen: true });
	await settled();
	expect(dialogs()).toHaveLength(1);
	expect(dialogs()[0]!.inert).toBe(false);
	expect(events).toEqual([]);
});

test('navigation closes a popup without calling onDismiss, even if only the query changes', async () => {
	const { events } = await openPopup();
	navigate('/library', true);
	await settled();
	expect(dialogs()).toHaveLength(1);
	navigate('/home?tab=2');
	await gone();
	expect(events).toEqual([]);
});

test.each([
	[true, ['dismiss']],
	[false, []]
])(
	'a full-height sheet without breakpoints can be swiped away only if outsideCloses is set: %s',
	async (outsideCloses, expected) => {
		const { dialog, events } = await openPopup({ breakpoints: undefined, outsideCloses });
		const { top } = dialog.getBoundingClientRect();
		drag(dialog, [600, 640, 760, 840]);
		await settled();
		await until(() => expect(events).toEqual(expected));
		if (!outsideCloses) expect(dialog.getBoundingClientRect().top).toBe(top);
	}
);

test('a popup displays a loading state until a slow choice has finished, then closes', async () => {
	const work = Promise.withResolvers<void>();
	const events: string[] = [];
	const props = {
		isOpen: true,
		loadingApi: false,
		choices: [{ value: 'delete', text: 'Elimina' }],
		onChoose: async (value: string) => {
			events.push(value);
			await screen.rerender({ loadingApi: true });
			await work.promise;
		},
		onDismiss: () => events.push('dismiss')
	};
	const screen = await render(ChoicePopup, props);
	await page.getByRole('button', { name: 'Elimina' }).click();
	await expect.element(page.getByText('Caricamento')).toBeVisible();
	expect(events).toEqual(['delete']);
	work.resolve();
	await gone();
	await until(() => expect(events).toEqual(['delete', 'dismiss']));
});

test('PortalPopup blocks scrolling of the page only while it is displayed', async () => {
	const onModalClose = vi.fn();
	const content = html('<button>Entra</button>');
	const screen = await render(PortalPopup, { content, onModalClose });
	expect(dialogs()).toEqual([]);
	expect(document.body.style.overflowY).toBe('');

	await page.viewport(639, 800);
	await until(() => expect(dialogs()).toHaveLength(1));
	expect(document.body.style.overflowY).toBe('hidden');
	dialogs()[0]!.querySelector('button')!.click();
	document.querySelector<HTMLElement>('.popup-backdrop')!.click();
	expect(onModalClose).toHaveBeenCalledTimes(2);
	await screen.rerender({ disableClose: true });
	document.querySelector<HTMLElement>('.popup-backdrop')!.click();
	expect(onModalClose).toHaveBeenCalledTimes(2);

	await screen.unmount();
	expect(document.body.style.overflowY).toBe('');
	await gone();
});

test('a popup removes a toast, but not before it could be read', async () => {
	showNotice('Non riuscito');
	const shownAt = performance.now();
	await openPopup();
	await until(() => expect(document.querySelector('.native-toast')).toBeNull());
	const seen = performance.now() - shownAt;
	expect(seen).toBeGreaterThan(1400);
	expect(seen).toBeLessThan(3400);
});

test('a toast is displayed above a popup, after closing above the bar at the bottom, and off the pressed button', async () => {
	const bar = document.createElement('div');
	bar.className = 'foot fixed inset-x-0 bottom-0 h-30';
	document.body.append(bar);
	const { sheet, dialog } = await openPopup();
	showNotice('Fatto');
	const roomAbove = (element: Element) =>
		element.getBoundingClientRect().top -
		document.querySelector('.native-toast')!.getBoundingClientRect().bottom;
	await until(() => expect(roomAbove(dialog)).toBeCloseTo(8));
	void sheet().dismiss();
	await until(() => expect(roomAbove(bar)).toBeCloseTo(8));
	const button = document.createElement('button');
	button.className = 'fixed inset-x-0 bottom-34 h-10';
	document.body.append(button);
	button.focus();
	showNotice('Di nuovo');
	await until(() => expect(roomAbove(button)).toBeCloseTo(8));
	button.remove();
	bar.remove();
});
