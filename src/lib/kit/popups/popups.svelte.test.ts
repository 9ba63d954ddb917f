import { createRawSnippet, type Snippet } from 'svelte';
import { beforeEach, expect, test, vi } from 'vitest';
import { render } from 'vitest-browser-svelte';
import { page } from 'vitest/browser';
import { onBackButton } from '#lib/core/history/back-button.ts';
import { onEntryShown } from '#lib/core/history/history.ts';
import { showNotice } from '#lib/platform/notice.ts';
import ChoicePopup from './ChoicePopup.svelte';
import { ENTRY } from './entry.ts';
import { answerStep, raise } from './layers.ts';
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

/** Patient, since a busy machine moves popups slowly. */
const until = <T>(check: () => T) => vi.waitFor(check, 5000);

const html = (markup: string) => createRawSnippet(() => ({ render: () => markup }));
/** A compiled snippet is a function of the place where it draws, like a component. */
const head = ((place: never) => ModalHeader(place, { title: 'Titolo' })) as unknown as Snippet;
const dialogs = () => [...document.querySelectorAll<HTMLElement>('[role=dialog]')];
const moving = () => document.getAnimations().filter((motion) => motion instanceof CSSTransition);
const settled = () => until(() => expect(moving()).toEqual([]));
const gone = () => until(() => expect(dialogs()).toEqual([]));
const pressEscape = () => dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape' }));
const pressBack = () => dispatchEvent(new CustomEvent('phone:back'));

/** A finger's way, a step each 60 ms; it may touch down so many ms after now. */
function drag(target: Element, way: number[], after = 0, beforeItsEnd = () => {}) {
	let time = performance.now() + after;
	const fire = (type: string, y: number) => {
		const touch = new Touch({ identifier: 1, target, clientX: 100, clientY: y });
		const touches = type === 'touchend' ? [] : [touch];
		const event = new TouchEvent(type, { bubbles: true, cancelable: true, touches });
		target.dispatchEvent(Object.defineProperty(event, 'timeStamp', { value: time }));
	};
	fire('touchstart', way[0]!);
	for (const y of way.slice(1)) {
		time += 60;
		fire('touchmove', y);
	}
	beforeItsEnd();
	fire('touchend', 0);
}

async function openPopup(props = {}) {
	const heard: string[] = [];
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
		onDismiss: () => heard.push('dismiss'),
		...props
	});
	await until(() => expect(dialogs()).not.toEqual([]));
	await settled();
	return { heard, screen, sheet: () => sheet!, dialog: dialogs().at(-1)! };
}

const haste = document.createElement('style');
haste.textContent = '.popup-layer > * { transition-duration: 60ms !important }';
document.head.append(haste);

beforeEach(async () => {
	// The last test's popups are still on their way out.
	await gone();
	navigations.clear();
	await page.viewport(390, 844);
});

test.each<[string, (popup: Awaited<ReturnType<typeof openPopup>>) => unknown]>([
	['a swipe', ({ dialog }) => drag(dialog, [600, 640, 760, 840])],
	[
		'its handle, once the phone was turned on its side and back',
		async ({ dialog }) => {
			await page.viewport(844, 390);
			await until(() => expect(dialog.className).toContain('popup-card'));
			await page.viewport(390, 844);
			await until(() => expect(dialog.className).toBe('popup-frame'));
			drag(dialog.querySelector('.popup-handle')!, [600, 640, 760, 840]);
		}
	],
	[
		'a swipe from what goes meanwhile',
		({ dialog }) => {
			const button = [...dialog.querySelectorAll('button')].at(-1)!;
			drag(button, [600, 640, 760, 840], 0, () => button.remove());
		}
	],
	['a tap beside it', () => document.querySelector<HTMLElement>('.popup-backdrop')!.click()],
	['the header', ({ dialog }) => dialog.querySelector<HTMLElement>('header button')!.click()],
	['Escape', pressEscape],
	['the phone’s back button', pressBack],
	['its owner', ({ screen }) => screen.rerender({ isOpen: false })],
	['its handle', ({ sheet }) => Promise.all([sheet().dismiss(), sheet().dismiss()])]
])('a popup closed by %s says so once and can be opened again', async (_, close) => {
	const popup = await openPopup();
	await close(popup);
	await gone();
	await until(() => expect(popup.heard).toEqual(['dismiss']));
	expect(document.body.style.overflowY).toBe('');
	await popup.sheet().present();
	expect(dialogs()).toHaveLength(1);
	await popup.sheet().dismiss();
	expect(popup.heard).toEqual(['dismiss', 'dismiss']);
});

test('an owner that tells swipes and taps apart hears the particular report alone', async () => {
	const heard: string[] = [];
	const listeners = {
		customEvent: true,
		onCloseSwipe: () => heard.push('swipe'),
		onCloseBackdrop: () => heard.push('backdrop'),
		onDismiss: () => heard.push('dismiss')
	};
	const { dialog, sheet } = await openPopup(listeners);
	drag(dialog, [600, 640, 760, 840]);
	await gone();
	await sheet().present();
	document.querySelector<HTMLElement>('.popup-backdrop')!.click();
	await gone();
	await until(() => expect(heard).toEqual(['swipe', 'backdrop']));
});

test('a finger scrolls the content first and moves the sheet only from its top', async () => {
	const { dialog, heard } = await openPopup({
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
	expect(heard).toEqual([]);

	drag(content, [500, 540, 800], 600);
	await gone();
	await until(() => expect(heard).toEqual(['dismiss']));
});

test('each view of a popup is found again where it was left', async () => {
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

test('the focus follows the steps of a popup, and comes back to what opened them', async () => {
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

test('what goes alone leaves the focus to the part around it', async () => {
	const children = html('<ul><li tabindex="-1"><button>Risposte</button></li></ul>');
	const { dialog } = await openPopup({ children });
	const button = [...dialog.querySelectorAll('button')].at(-1)!;
	button.focus();
	button.remove();
	await until(() => expect(document.activeElement).toBe(dialog.querySelector('li')));
});

test('a short sheet stays where a small or upward pull, or a second finger, leaves it', async () => {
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

test('the content of a sheet ends where the screen does, wherever the sheet rests', async () => {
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

test('three popups close from the top, and each gives the focus back', async () => {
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

test('a popup gives the focus back to the page when the one that led to it has gone', () => {
	const opener = document.body.appendChild(document.createElement('button'));
	const openLayer = () => {
		const layer = document.createElement('div');
		layer.innerHTML = '<div role="dialog" tabindex="-1"></div>';
		return raise(layer, () => undefined);
	};
	opener.focus();
	const closeStep = openLayer();
	// Its button has gone, too.
	(document.activeElement as HTMLElement).blur();
	const closeAnswer = openLayer();
	closeStep();
	closeAnswer();
	expect(document.activeElement).toBe(opener);
	opener.remove();
});

test('the back button closes the popup on top alone, and leaves one that only its owner closes', async () => {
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

test('a browser’s step back closes the popup, and leaves the page with the next one', async () => {
	const entry = (historyIndex: number) => ({ 'sveltekit:metadata': { historyIndex } });
	history.replaceState(entry(1), '');
	history.pushState(entry(2), '');
	onEntryShown();
	const arrivals: unknown[] = [];
	const arrive = ({ state }: PopStateEvent) => arrivals.push(state);
	addEventListener('popstate', answerStep);
	addEventListener('popstate', arrive);
	const { heard } = await openPopup();
	history.back();
	await gone();
	expect(heard).toEqual(['dismiss']);
	expect(arrivals).toEqual([entry(2)]);
	onEntryShown();
	history.back();
	await until(() => expect(arrivals).toEqual([entry(2), entry(1)]));
	removeEventListener('popstate', answerStep);
	removeEventListener('popstate', arrive);
	history.replaceState(null, '');
});

test.each<[string, () => unknown]>([
	['before it shows', () => {}],
	['on its way in', () => until(() => expect(moving()).not.toEqual([]))],
	['at rest', async () => (await until(() => expect(dialogs()).toHaveLength(1)), settled())]
])('a popup removed %s leaves quietly', async (_, moment) => {
	const onDismiss = vi.fn();
	const screen = await render(PopupModal, { isOpen: true, onDismiss });
	await moment();
	await screen.unmount();
	expect(document.body.style.overflowY).toBe('');
	await gone();
	expect(onDismiss).not.toHaveBeenCalled();
});

test('a popup closed and called back at once stays, and reports nothing', async () => {
	const { screen, heard } = await openPopup();
	await screen.rerender({ isOpen: false });
	await screen.rerender({ isOpen: true });
	await settled();
	expect(dialogs()).toHaveLength(1);
	expect(dialogs()[0]!.inert).toBe(false);
	expect(heard).toEqual([]);
});

test('a move closes a popup without a report, also one that changes the query alone', async () => {
	const { heard } = await openPopup();
	navigate('/library', true);
	await settled();
	expect(dialogs()).toHaveLength(1);
	navigate('/home?tab=2');
	await gone();
	expect(heard).toEqual([]);
});

test.each([
	[true, ['dismiss']],
	[false, []]
])('a whole sheet without stops, closed by a tap beside it: %s', async (outsideCloses, told) => {
	const { dialog, heard } = await openPopup({ breakpoints: undefined, outsideCloses });
	const { top } = dialog.getBoundingClientRect();
	drag(dialog, [600, 640, 760, 840]);
	await settled();
	await until(() => expect(heard).toEqual(told));
	if (!outsideCloses) expect(dialog.getBoundingClientRect().top).toBe(top);
});

test('an answer that takes a while is seen at work before its popup closes', async () => {
	const work = Promise.withResolvers<void>();
	const heard: string[] = [];
	const props = {
		isOpen: true,
		loadingApi: false,
		choices: [{ value: 'delete', text: 'Elimina' }],
		onChoose: async (value: string) => {
			heard.push(value);
			await screen.rerender({ loadingApi: true });
			await work.promise;
		},
		onDismiss: () => heard.push('dismiss')
	};
	const screen = await render(ChoicePopup, props);
	await page.getByRole('button', { name: 'Elimina' }).click();
	await expect.element(page.getByText('Caricamento')).toBeVisible();
	expect(heard).toEqual(['delete']);
	work.resolve();
	await gone();
	await until(() => expect(heard).toEqual(['delete', 'dismiss']));
});

test('a portal popup locks the page only where it shows and while it is there', async () => {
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

test('a popup takes a message away, but not before it could be seen', async () => {
	showNotice('Non riuscito');
	const shownAt = performance.now();
	await openPopup();
	await until(() => expect(document.querySelector('.native-toast')).toBeNull());
	const seen = performance.now() - shownAt;
	expect(seen).toBeGreaterThan(1400);
	expect(seen).toBeLessThan(3400);
});

test('a message stands above a popup and, once that has gone, above the bar at the foot', async () => {
	const bar = document.createElement('div');
	bar.className = 'foot fixed inset-x-0 bottom-0 h-30';
	document.body.append(bar);
	const { sheet, dialog } = await openPopup();
	showNotice('Fatto');
	const message = document.querySelector('.native-toast')!;
	const roomAbove = (element: Element) =>
		element.getBoundingClientRect().top - message.getBoundingClientRect().bottom;
	await until(() => expect(roomAbove(dialog)).toBeCloseTo(8));
	void sheet().dismiss();
	await until(() => expect(roomAbove(bar)).toBeCloseTo(8));
	bar.remove();
});
