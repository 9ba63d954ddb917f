/*
 * Tests sorting in a real browser, with the list inside a popup sheet that competes for the same
 * touches, scrolling and Escape key. Touches are sent through the browser's debugging protocol, so
 * that its own scrolling and click handling take part. Each test calls `setUp`, which waits until
 * the sheet has come to rest, because all points are measured on the screen. The results are the
 * recorded moves, the clicks that reached a card and the calls of `onDismiss`.
 */
import { createRawSnippet, type Snippet } from 'svelte';
import { expect, test, vi } from 'vitest';
import { render } from 'vitest-browser-svelte';
import { cdp, userEvent } from 'vitest/browser';
import InfoPopup from '../popups/InfoPopup.svelte';
import type { Move } from './places.ts';
import SortableList from './SortableList.svelte';
import '../../../app.css';

// Vitest hoists this above the imports, so the components get the stub as well.
vi.mock('$app/navigation', () => ({ onNavigate: () => {} }));

const dialogs = () => [...document.querySelectorAll<HTMLElement>('[role=dialog]')];
/**
 * Leaves out animations started by `animate()`, such as those after a drop.
 */
const moving = () => document.getAnimations().filter((motion) => motion instanceof CSSTransition);
const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

type Point = [x: number, y: number];

/** Makes the browser itself create an input event at a point of this page. */
function input(
	method: string,
	[x, y]: Point,
	parameters: (at: { x: number; y: number }) => object
) {
	// The test runs in a frame that may be scaled, while the protocol counts from the outer page.
	// With a frame at x = 100 and a scale of 0.5, a point at 200 becomes 100 + 200 × 0.5 = 200.
	const frame = frameElement!.getBoundingClientRect();
	const scale = frame.width / innerWidth;
	const session = cdp() as unknown as { send(method: string, parameters: object): Promise<void> };
	const at = { x: frame.x + x * scale, y: frame.y + y * scale };
	return session.send(`Input.${method}`, parameters(at));
}

const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', point: Point) =>
	input('dispatchTouchEvent', point, (at) => ({
		type,
		touchPoints: type === 'touchEnd' ? [] : [at]
	}));

/** Simulates a long press, followed by a drag to another point. */
async function longPressAndDrag(from: Point, to: Point) {
	await touch('touchStart', from);
	// Longer than `LONG_PRESS_MS`, so the item is held before the first movement, which would
	// otherwise cancel the press.
	await pause(300);
	for (const share of [0.1, 0.5, 0.9, 1]) {
		await touch('touchMove', [
			from[0] + (to[0] - from[0]) * share,
			from[1] + (to[1] - from[1]) * share
		]);
	}
}

/** Long timeout, because animations are slow on a busy machine. */
const until = <T>(check: () => T) => vi.waitFor(check, 5000);

/** Sheet with twelve rows of 80 px, of which only some are visible. The last row is locked. */
async function setUp() {
	const moves: Move[] = [];
	const clicked = vi.fn();
	const onDismiss = vi.fn();
	const card = createRawSnippet<[string]>((item) => ({
		render: () => `<button style="width: 100%; height: 80px">${item()}</button>`,
		setup: (button) => button.addEventListener('click', () => clicked(item()))
	}));
	const list = {
		items: [...'ABCDEFGHIJKL'],
		keyOf: (item: string) => item,
		nameOf: (item: string) => item,
		isLocked: (item: string) => item === 'L',
		card,
		// Records the move but leaves `items` as they are, so `rows` keeps matching the displayed
		// order.
		onReorder: (move: Move) => moves.push(move)
	};
	// A compiled snippet takes an anchor node as its first argument, like a component.
	const children = ((place: never) => SortableList(place, list)) as unknown as Snippet;
	await render(InfoPopup, {
		isOpen: true,
		title: 'Ordina',
		style: '--height: 500px;',
		children,
		onDismiss
	});
	await until(() => expect(dialogs()).toHaveLength(1));
	const dialog = dialogs()[0]!;
	// Points measured while the sheet still slides in would miss their rows.
	await until(() => expect(moving()).toEqual([]));
	const rows = [...dialog.querySelectorAll('li')];
	// Measured at each call, so the result depends on the current scroll position.
	const centre = (row: number): Point => {
		const { left, top, width } = rows[row]!.getBoundingClientRect();
		return [left + width / 2, top + 40];
	};
	return {
		moves,
		clicked,
		onDismiss,
		rows,
		centre,
		top: () => dialog.getBoundingClientRect().top,
		scroller: rows[0]!.closest<HTMLElement>('.overflow-y-auto')!
	};
}

test('a long press drags an item without moving the sheet', async () => {
	const { moves, centre, top, scroller, clicked } = await setUp();
	const before = top();
	await longPressAndDrag(centre(0), centre(2));
	await touch('touchEnd', centre(2));
	await expect.poll(() => moves).toEqual([{ from: 0, to: 2 }]);
	// Neither the sheet nor the list may have followed the finger.
	expect([top(), scroller.scrollTop]).toEqual([before, 0]);
	expect(clicked).not.toHaveBeenCalled();
});

test('a swipe scrolls the list', async () => {
	const { moves, centre, scroller } = await setUp();
	const [x, y] = centre(3);
	// Sent at once, because pauses on a busy machine would make it a long press.
	await Promise.all([
		touch('touchStart', [x, y]),
		...[30, 60, 90, 120, 150, 180].map((way) => touch('touchMove', [x, y - way])),
		touch('touchEnd', [x, y])
	]);
	await expect.poll(() => scroller.scrollTop).toBeGreaterThan(100);
	// The first step of 30 px exceeds `MOVE_THRESHOLD_PX`, which ends the press before its timer
	// fires.
	expect(moves).toEqual([]);
});

test("dragging an item to the edge scrolls the list, but doesn't pass locked items", async () => {
	const { moves, centre, scroller } = await setUp();
	// This is 54 px inside the 64 px edge zone, so the list scrolls at 54 / 64 × 0.8 ≈ 0.68 px per
	// ms while the finger rests.
	const edge: Point = [centre(1)[0], scroller.getBoundingClientRect().bottom - 10];
	await longPressAndDrag(centre(1), edge);
	const end = scroller.scrollHeight - scroller.clientHeight;
	await expect.poll(() => scroller.scrollTop, { timeout: 5000 }).toBeGreaterThan(end - 30);
	await touch('touchEnd', edge);
	// Row 11 is locked, so 10 is the last open position, however far down the finger is.
	await expect.poll(() => moves).toEqual([{ from: 1, to: 10 }]);
});

test('a mouse can drag items and click buttons inside them', async () => {
	const { moves, clicked, rows } = await setUp();
	await userEvent.click(rows[1]!.querySelector('button:last-child')!);
	expect(clicked.mock.calls).toEqual([['B']]);
	await userEvent.dragAndDrop(rows[2]!, rows[0]!);
	expect(moves).toEqual([{ from: 2, to: 0 }]);
	// The click that ends the drag is swallowed, so the count stays at one.
	expect(clicked).toHaveBeenCalledOnce();
});

test('the keyboard moves an item; Escape cancels without closing the sheet', async () => {
	const { moves, onDismiss, rows } = await setUp();
	rows[1]!.querySelector('button')!.focus();
	// Space picks the item up. Escape sets its target back to its start, and a drop there reports
	// no move.
	await userEvent.keyboard(' {ArrowDown}{ArrowDown}{Escape}');
	expect(moves).toEqual([]);
	await userEvent.keyboard(' {ArrowDown}{ArrowDown} ');
	expect(moves).toEqual([{ from: 1, to: 3 }]);
	expect(onDismiss).not.toHaveBeenCalled();
	// With no item held, Escape reaches the sheet again.
	await userEvent.keyboard('{Escape}');
	await until(() => expect(onDismiss).toHaveBeenCalledOnce());
});
