import { expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { dropUnseenTaps } from './unseen-taps.ts';

/** A control that leads to another one at the same place, such as the first of the next page. */
function setUp(delay: number) {
	const counts = { first: 0, next: 0 };
	const make = (name: keyof typeof counts) => {
		const button = document.createElement('button');
		button.textContent = name;
		button.style.cssText =
			'position: fixed; inset: 40px auto auto 40px; width: 120px; height: 44px';
		button.onclick = () => counts[name]++;
		return button;
	};
	const [first, next] = [make('first'), make('next')];
	document.body.append(first);
	first.addEventListener('click', () => setTimeout(() => first.replaceWith(next), delay));
	return { counts, first, next };
}

test.each([
	['at once', 0],
	['after a while', 900]
])('a tap on what has come under the finger %s counts once it was seen', async (_, delay) => {
	// Clicks take longer on a busy machine.
	let time = 1000;
	const clock = vi.spyOn(performance, 'now').mockImplementation(() => time);
	const stop = dropUnseenTaps();
	const { counts, first, next } = setUp(delay);
	await userEvent.click(first);
	await expect.poll(() => next.isConnected, { interval: 10 }).toBe(true);
	await userEvent.click(next);
	expect(counts).toEqual({ first: 1, next: 0 });
	time += 600;
	await userEvent.click(next);
	await userEvent.click(next);
	expect(counts).toEqual({ first: 1, next: 2 });
	next.remove();
	stop();
	clock.mockRestore();
});

test('a tap on a label moves its switch also right after the start', async () => {
	const clock = vi.spyOn(performance, 'now').mockReturnValue(100);
	const stop = dropUnseenTaps();
	const label = document.createElement('label');
	label.innerHTML = 'Notifiche <input type="checkbox" />';
	document.body.append(label);
	await userEvent.click(label, { position: { x: 5, y: 5 } });
	expect(label.querySelector('input')!.checked).toBe(true);
	label.remove();
	stop();
	clock.mockRestore();
});
