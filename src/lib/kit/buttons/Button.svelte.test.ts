import { createRawSnippet } from 'svelte';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { render } from 'vitest-browser-svelte';
import Button from './Button.svelte';

const children = createRawSnippet(() => ({ render: () => '<span>Compra</span>' }));

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

async function setUp(props = {}) {
	const onclick = vi.fn();
	const ontouchend = vi.fn();
	const screen = await render(Button, { children, onclick, ontouchend, ...props });
	const element = screen.container.querySelector('button')!;
	return { onclick, ontouchend, element, screen };
}

test('a series of quick taps calls onclick for the first and the last', async () => {
	const { onclick, element } = await setUp();
	for (let tap = 0; tap < 4; tap++) {
		element.click();
		vi.advanceTimersByTime(100);
	}
	expect(onclick).toHaveBeenCalledTimes(1);
	vi.advanceTimersByTime(300);
	expect(onclick).toHaveBeenCalledTimes(2);
	element.click();
	expect(onclick).toHaveBeenCalledTimes(3);
});

test('with stopPropagation, none of several quick taps reaches the parent element', async () => {
	const { element, screen } = await setUp({ stopPropagation: true });
	const card = vi.fn();
	screen.container.addEventListener('click', card);
	for (let tap = 0; tap < 3; tap++) element.click();
	vi.advanceTimersByTime(1000);
	expect(card).not.toHaveBeenCalled();
});

test.each<[string, (button: Awaited<ReturnType<typeof setUp>>) => unknown]>([
	['the button has been disabled', ({ screen }) => screen.rerender({ disabled: true })],
	['its popup is closing', ({ screen }) => (screen.container.inert = true)]
])('a debounced tap is dropped when %s', async (_, change) => {
	const button = await setUp();
	button.element.click();
	button.element.click();
	await change(button);
	vi.advanceTimersByTime(1000);
	expect(button.onclick).toHaveBeenCalledTimes(1);
});

test('a disabled button reports taps, but not every one', async () => {
	const { onclick, ontouchend, element } = await setUp({ disabled: true });
	const touch = () =>
		element.firstElementChild!.dispatchEvent(new Event('touchend', { bubbles: true }));
	touch();
	vi.advanceTimersByTime(2000);
	touch();
	expect(ontouchend).toHaveBeenCalledTimes(1);
	vi.advanceTimersByTime(1600);
	touch();
	expect(ontouchend).toHaveBeenCalledTimes(2);
	expect(onclick).not.toHaveBeenCalled();
});

test.each([
	['ignores quick taps', 300, false],
	['accepts one of several slow taps', 600, true],
	['accepts the second tap', 1000, true]
])(
	'a button that spends coins ignores taps in its first second, and then %s',
	async (_, interval, activates) => {
		const { onclick, element } = await setUp({ spends: true });
		const above = document.createElement('div');
		above.className = 'popup-layer';
		document.body.append(above);
		vi.advanceTimersByTime(1200);
		above.remove();
		for (let time = 0; time < 3000; time += interval) {
			element.click();
			if (time <= 1000) expect(onclick).not.toHaveBeenCalled();
			vi.advanceTimersByTime(interval);
		}
		expect(onclick.mock.calls.length > 0).toBe(activates);
	}
);
