import { tick } from 'svelte';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { render } from 'vitest-browser-svelte';
import Checkbox from './Checkbox.svelte';
import CheckboxGroup from './CheckboxGroup.svelte';
import Radio from './Radio.svelte';
import ToggleSwitch from './ToggleSwitch.svelte';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

function bound<P extends object>(props: P): P {
	const state = $state(props);
	return state;
}

test('quick taps on a checkbox are reported once, with the final state', async () => {
	const calls: string[] = [];
	const props = bound({
		checked: false,
		onChecked: () => calls.push(`on ${props.checked}`),
		onUnchecked: () => calls.push(`off ${props.checked}`)
	});
	const screen = await render(Checkbox, props);
	const box = screen.container.querySelector('input')!;
	box.click();
	box.click();
	expect(calls).toEqual(['on true']);
	expect(props.checked).toBe(false);
	vi.advanceTimersByTime(350);
	expect(calls).toEqual(['on true', 'off false']);

	box.click();
	box.click();
	await screen.unmount();
	expect(calls.slice(2)).toEqual(['on true', 'off false']);
});

test("with stopPropagation, taps on a checkbox don't reach the parent element", async () => {
	const onclick = vi.fn();
	const card = vi.fn();
	const { container } = await render(Checkbox, { text: 'Scelgo', stopPropagation: true, onclick });
	container.addEventListener('click', card);
	container.querySelector<HTMLElement>('label span')!.click();
	expect(onclick).toHaveBeenCalledTimes(1);
	expect(card).not.toHaveBeenCalled();
});

test.each([
	['checkbox', Checkbox],
	['switch', ToggleSwitch]
])('a %s keeps its state if the owner rejects the change', async (_, component) => {
	const owner = {
		get checked() {
			return true;
		},
		set checked(_) {}
	};
	const { container } = await render(component as typeof Checkbox, owner);
	const input = container.querySelector('input')!;
	input.click();
	await vi.waitFor(() => expect(input.checked).toBe(true));
});

test('a group contains no duplicates after quick taps', async () => {
	const genres = ['Fantasy', 'Commedia'].map((name) => ({ name, value: { name, _id: name } }));
	const names = () => props.value.map(({ name }) => name);
	const seen: string[][] = [];
	const props = bound({
		options: genres,
		value: [] as { name: string; _id: string }[],
		onchange: () => void seen.push(names())
	});
	const { container } = await render(CheckboxGroup, props);
	const [fantasy, comedy] = container.querySelectorAll('input');
	for (let tap = 0; tap < 3; tap++) fantasy!.click();
	comedy!.click();
	vi.advanceTimersByTime(350);
	await tick();
	expect(names()).toEqual(['Fantasy', 'Commedia']);
	expect([fantasy!.checked, comedy!.checked]).toEqual([true, true]);
	props.value = [];
	await tick();
	expect([fantasy!.checked, comedy!.checked]).toEqual([false, false]);
	expect(seen.at(-1)).toEqual(['Fantasy', 'Commedia']);
});

test('radio buttons share a value; a switch calls onchange after updating its value', async () => {
	const radio = bound({ group: undefined as string | undefined, value: 'a', onchange: vi.fn() });
	const first = await render(Radio, radio);
	const dot = first.container.querySelector('input')!;
	expect(dot.checked).toBe(false);
	dot.click();
	expect(radio.group).toBe('a');
	radio.group = 'b';
	await tick();
	expect(dot.checked).toBe(false);

	const calls: unknown[] = [];
	const toggle = bound({
		checked: true,
		onchange: (detail: { checked: boolean }) => calls.push([detail.checked, toggle.checked])
	});
	const second = await render(ToggleSwitch, toggle);
	second.container.querySelector('input')!.click();
	expect(calls).toEqual([[false, false]]);
});
