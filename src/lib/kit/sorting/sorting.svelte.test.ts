import { createRawSnippet, type Snippet } from 'svelte';
import { expect, test, vi } from 'vitest';
import { render } from 'vitest-browser-svelte';
import { cdp, userEvent } from 'vitest/browser';
import InfoPopup from '../popups/InfoPopup.svelte';
import type { Move } from './places.ts';
import SortableList from './SortableList.svelte';
import '../../../app.css';

vi.mock('$app/navigation', () => ({ onNavigate: () => {} }));

const dialogs = () => [...document.querySelectorAll<HTMLElement>('[role=dialog]')];
const moving = () => document.getAnimations().filter((motion) => motion instanceof CSSTransition);
const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

type Point = [x: number, y: number];

/** Has the browser itself make an input, at a point of this page. */
function input(
	method: string,
	[x, y]: Point,
	parameters: (at: { x: number; y: number }) => object
) {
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

/** A finger that rests on one point and then goes to another. */
async function carry(from: Point, to: Point) {
	await touch('touchStart', from);
	await pause(300);
	for (const share of [0.1, 0.5, 0.9, 1]) {
		await touch('touchMove', [
			from[0] + (to[0] - from[0]) * share,
			from[1] + (to[1] - from[1]) * share
		]);
	}
}

/** Patient, since a busy machine moves sheets slowly. */
const until = <T>(check: () => T) => vi.waitFor(check, 5000);

/** Twelve rows of 80 px in a sheet that shows some of them; the last one is locked. */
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
		onReorder: (move: Move) => moves.push(move)
	};
	// A compiled snippet is a function of the place where it draws, like a component.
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
	await until(() => expect(moving()).toEqual([]));
	const rows = [...dialog.querySelectorAll('li')];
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

test('a finger that rests takes an entry along and leaves the sheet where it is', async () => {
	const { moves, centre, top, scroller, clicked } = await setUp();
	const before = top();
	await carry(centre(0), centre(2));
	await touch('touchEnd', centre(2));
	await expect.poll(() => moves).toEqual([{ from: 0, to: 2 }]);
	expect([top(), scroller.scrollTop]).toEqual([before, 0]);
	expect(clicked).not.toHaveBeenCalled();
});

test('a finger that moves at once scrolls', async () => {
	const { moves, centre, scroller } = await setUp();
	const [x, y] = centre(3);
	// All at once: a busy machine would let the finger rest between them.
	await Promise.all([
		touch('touchStart', [x, y]),
		...[30, 60, 90, 120, 150, 180].map((way) => touch('touchMove', [x, y - way])),
		touch('touchEnd', [x, y])
	]);
	await expect.poll(() => scroller.scrollTop).toBeGreaterThan(100);
	expect(moves).toEqual([]);
});

test('an entry held at the edge scrolls the list to its end, but passes no locked one', async () => {
	const { moves, centre, scroller } = await setUp();
	const edge: Point = [centre(1)[0], scroller.getBoundingClientRect().bottom - 10];
	await carry(centre(1), edge);
	const end = scroller.scrollHeight - scroller.clientHeight;
	await expect.poll(() => scroller.scrollTop, { timeout: 5000 }).toBeGreaterThan(end - 30);
	await touch('touchEnd', edge);
	await expect.poll(() => moves).toEqual([{ from: 1, to: 10 }]);
});

test('a mouse drags, and clicks what an entry holds', async () => {
	const { moves, clicked, rows } = await setUp();
	await userEvent.click(rows[1]!.querySelector('button:last-child')!);
	expect(clicked.mock.calls).toEqual([['B']]);
	await userEvent.dragAndDrop(rows[2]!, rows[0]!);
	expect(moves).toEqual([{ from: 2, to: 0 }]);
	expect(clicked).toHaveBeenCalledOnce();
});

test('keys move an entry; Escape takes it back and leaves the sheet open', async () => {
	const { moves, onDismiss, rows } = await setUp();
	rows[1]!.querySelector('button')!.focus();
	await userEvent.keyboard(' {ArrowDown}{ArrowDown}{Escape}');
	expect(moves).toEqual([]);
	await userEvent.keyboard(' {ArrowDown}{ArrowDown} ');
	expect(moves).toEqual([{ from: 1, to: 3 }]);
	expect(onDismiss).not.toHaveBeenCalled();
	await userEvent.keyboard('{Escape}');
	await until(() => expect(onDismiss).toHaveBeenCalledOnce());
});
