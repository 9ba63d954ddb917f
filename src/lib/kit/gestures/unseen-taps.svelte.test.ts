import { expect, onTestFinished, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { ignoreUnseenTaps } from './unseen-taps.ts';

/**
 * Uses a fake clock, because clicks are slow on a busy machine. Also cleans up after a failure, which
 * would otherwise make the retry and the next test fail.
 */
function ignoreTapsDuringTest(now: () => number) {
	const clock = vi.spyOn(performance, 'now').mockImplementation(now);
	const stop = ignoreUnseenTaps();
	onTestFinished(() => {
		stop();
		clock.mockRestore();
		document.body.replaceChildren();
	});
}

/** Creates a button that is replaced by another one at the same position, like "Next" on a new page. */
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
	['immediately', 0],
	['after a while', 900]
])(
	'a tap on an element that appears under the finger %s only counts after a delay',
	async (_, delay) => {
		let time = 1000;
		ignoreTapsDuringTest(() => time);
		const { counts, first, next } = setUp(delay);
		await userEvent.click(first);
		await expect.poll(() => next.isConnected, { interval: 10 }).toBe(true);
		await userEvent.click(next);
		expect(counts).toEqual({ first: 1, next: 0 });
		time += 600;
		await userEvent.click(next);
		await userEvent.click(next);
		expect(counts).toEqual({ first: 1, next: 2 });
	}
);

test.each([
	['opens a section', '<button aria-expanded="false">Altro</button>'],
	['selects a volume', '<button role="checkbox">Volume 1</button>'],
	['turns a switch on', '<label>Notifiche <input type="checkbox" role="switch" /></label>']
])('a double tap %s without undoing it', async (_, html) => {
	let time = 1000;
	let changes = 0;
	ignoreTapsDuringTest(() => time);
	document.body.innerHTML = html;
	const control = document.body.firstElementChild!;
	const toggle = control.querySelector('input') ?? control;
	toggle.addEventListener('click', () => changes++);
	await userEvent.dblClick(control, { position: { x: 5, y: 5 } });
	expect(changes).toBe(1);
	time += 600;
	await userEvent.click(control, { position: { x: 5, y: 5 } });
	expect(changes).toBe(2);
});

test("a tap on a label toggles its switch immediately after the app's start", async () => {
	ignoreTapsDuringTest(() => 100);
	const label = document.createElement('label');
	label.innerHTML = 'Notifiche <input type="checkbox" />';
	document.body.append(label);
	await userEvent.click(label, { position: { x: 5, y: 5 } });
	expect(label.querySelector('input')!.checked).toBe(true);
});
