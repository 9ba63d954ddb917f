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

test('quick taps on a box are told of once, with the state they end in', async () => {
	const told: string[] = [];
	const props = bound({
		checked: false,
		onChecked: () => told.push(`on ${props.checked}`),
		onUnchecked: () => told.push(`off ${props.checked}`)
	});
	const screen = await render(Checkbox, props);
	const box = screen.container.querySelector('input')!;
	box.click();
	box.click();
	expect(told).toEqual(['on true']);
	expect(props.checked).toBe(false);
	vi.advanceTimersByTime(350);
	expect(told).toEqual(['on true', 'off false']);

	box.click();
	box.click();
	await screen.unmount();
	expect(told.slice(2)).toEqual(['on true', 'off false']);
});

test('a box can keep its taps from the card around it', async () => {
	const onclick = vi.fn();
	const card = vi.fn();
	const { container } = await render(Checkbox, { text: 'Scelgo', stopPropagation: true, onclick });
	container.addEventListener('click', card);
	container.querySelector<HTMLElement>('label span')!.click();
	expect(onclick).toHaveBeenCalledTimes(1);
	expect(card).not.toHaveBeenCalled();
});

test.each([
	['box', Checkbox],
	['switch', ToggleSwitch]
])('a %s stays as it is when its owner refuses the tap', async (_, component) => {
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

test('a group is a set, whatever the speed of the taps', async () => {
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

test('radios share their value, switches report after it has changed', async () => {
	const radio = bound({ group: undefined as string | undefined, value: 'a', onchange: vi.fn() });
	const first = await render(Radio, radio);
	const dot = first.container.querySelector('input')!;
	expect(dot.checked).toBe(false);
	dot.click();
	expect(radio.group).toBe('a');
	radio.group = 'b';
	await tick();
	expect(dot.checked).toBe(false);

	const told: unknown[] = [];
	const toggle = bound({
		checked: true,
		onchange: (detail: { checked: boolean }) => told.push([detail.checked, toggle.checked])
	});
	const second = await render(ToggleSwitch, toggle);
	second.container.querySelector('input')!.click();
	expect(told).toEqual([[false, false]]);
});
