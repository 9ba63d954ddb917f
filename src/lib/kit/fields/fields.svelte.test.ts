import { createRawSnippet, tick } from 'svelte';
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { cdp, userEvent } from 'vitest/browser';
import { render } from 'vitest-browser-svelte';
import { get } from 'svelte/store';
import { focusOnInput } from '#lib/core/stores.ts';
import '../../../app.css';
import CodeInput from './CodeInput.svelte';
import EmailField from './EmailField.svelte';
import Input from './Input.svelte';
import SearchInput from './SearchInput.svelte';
import Textarea from './Textarea.svelte';
import Tooltip from './Tooltip.svelte';
import VerificationCodeField from './VerificationCodeField.svelte';

/** Creates reactive props, so that tests can read values that the component binds. */
function bound<P extends object>(props: P): P {
	const state = $state(props);
	return state;
}

function type(element: HTMLInputElement | HTMLTextAreaElement, text: string) {
	element.value = text;
	element.dispatchEvent(new InputEvent('input', { bubbles: true }));
}

describe('Input', () => {
	test('the eye button shows and hides the password', async () => {
		const onRightIconClick = vi.fn();
		const props = {
			type: 'password',
			value: 'segreto',
			rightIcon: 'visibility',
			onRightIconClick
		} as const;
		const { container } = await render(Input, props);
		const field = container.querySelector('input')!;
		const eye = container.querySelector('button')!;
		eye.click();
		await tick();
		expect([
			field.type,
			field.value,
			eye.querySelector('.icon')!.getAttribute('data-icon')
		]).toEqual(['text', 'segreto', 'visibility_off']);
		eye.click();
		await tick();
		expect(field.type).toBe('password');
		expect(onRightIconClick).not.toHaveBeenCalled();
	});

	test('a number field is limited to maxLength digits, and can display text while disabled', async () => {
		const props = bound({ type: 'number', maxLength: 2, value: '', disabled: false, error: 'No' });
		const { container } = await render(Input, props);
		type(container.querySelector('input')!, '-5');
		expect(props.value).toBe('5');
		type(container.querySelector('input')!, '4711');
		expect(props.value).toBe('47');
		expect(props.error).toBe('');
		props.disabled = true;
		await tick();
		expect(container.querySelector('input')!.type).toBe('text');
		props.disabled = false;
		await tick();
		expect(container.querySelector('input')!.type).toBe('number');
	});

	test('Tab skips the button that clears the field', async () => {
		const { container } = await render(Input, { value: 'Luna' });
		container.querySelector('input')!.focus();
		await userEvent.tab();
		expect(document.activeElement).not.toBe(container.querySelector('button'));
	});

	test('an IME composition is normalised when it ends, without moving the caret', async () => {
		const props = bound({ value: '@example.com' });
		const { container } = await render(EmailField, props);
		const field = container.querySelector('input')!;
		field.focus();
		field.setSelectionRange(0, 0);
		for (const text of ['M', 'Ma', 'Mar']) {
			const caret = { selectionStart: text.length, selectionEnd: text.length };
			await cdp().send('Input.imeSetComposition', { text, ...caret });
		}
		expect([field.value, props.value]).toEqual(['Mar@example.com', 'mar@example.com']);
		await cdp().send('Input.insertText', { text: 'Marta' });
		expect([field.value, field.selectionStart]).toEqual(['marta@example.com', 5]);
	});

	test('digits typed or pasted in the middle of a full code keep their order', async () => {
		const props = bound({ label: 'Codice', placeholder: '', value: '123456' });
		const { container } = await render(VerificationCodeField, props);
		const field = container.querySelector('input')!;
		field.focus();
		field.setSelectionRange(2, 2);
		for (const text of ['7', '8 9', '0']) document.execCommand('insertText', false, text);
		expect([props.value, field.selectionStart]).toEqual(['127890', 6]);
	});

	test('the navigation bar is displayed again when a focused field is removed', async () => {
		const screen = await render(Input, {});
		screen.container.querySelector('input')!.focus();
		expect(get(focusOnInput)).toBe(true);
		await screen.unmount();
		expect(get(focusOnInput)).toBe(false);
	});
});

describe('SearchInput', () => {
	beforeEach(() => void vi.useFakeTimers());
	afterEach(() => void vi.useRealTimers());

	test('reports every keystroke immediately, and the text after a pause', async () => {
		const onchange = vi.fn();
		const onNotDebouncedChange = vi.fn();
		const props = bound({ search: '', onchange, onNotDebouncedChange });
		const screen = await render(SearchInput, props);
		const field = screen.container.querySelector('input')!;
		for (const text of ['l', 'lu', 'lun']) {
			type(field, text);
			vi.advanceTimersByTime(100);
		}
		expect(onNotDebouncedChange).toHaveBeenCalledTimes(3);
		expect(onchange).not.toHaveBeenCalled();
		vi.advanceTimersByTime(250);
		expect(onchange).toHaveBeenCalledTimes(1);
		expect(props.search).toBe('lun');

		await tick();
		screen.container.querySelector('button')!.click();
		vi.advanceTimersByTime(350);
		expect(onchange).toHaveBeenCalledTimes(2);
		expect(props.search).toBe('');

		type(field, 'x');
		await screen.unmount();
		vi.advanceTimersByTime(1000);
		expect(onchange).toHaveBeenCalledTimes(2);
	});
});

describe('Textarea', () => {
	test('keeps the error about the maximum length until the text is shorter', async () => {
		const props = bound({
			value: 'Luna',
			error: 'Vecchio',
			maxLength: 5,
			countChar: true,
			onMaxLengthReached: () => void (props.error = 'Basta così')
		});
		const { container } = await render(Textarea, props);
		expect(container.textContent).toContain('Vecchio');
		const field = container.querySelector('textarea')!;
		type(field, 'Lun🌙');
		await tick();
		expect(props.error).toBe('Basta così');
		expect(container.textContent).toContain('5/5');
		type(field, 'Lun');
		await tick();
		expect(props.error).toBe('');
	});

	test('grows with its text and shrinks again', async () => {
		const props = bound({ value: 'a', autoResize: true });
		const { container } = await render(Textarea, props);
		const height = () => container.querySelector('textarea')!.offsetHeight;
		const before = height();
		props.value = 'a\nb\nc\nd\ne';
		await tick();
		expect(height()).toBeGreaterThan(before + 40);
		props.value = 'a';
		await tick();
		expect(height()).toBe(before);
	});
});

test.each([
	['Input', Input, 'input'],
	['Textarea', Textarea, 'textarea']
] as const)(
	'%s displays the same error again, and an error caused by the new text',
	async (_, Field, tag) => {
		let value = $state('');
		let error = $state('');
		const { container } = await render(Field as typeof Input, {
			get value() {
				return value;
			},
			set value(text) {
				value = text;
				if (text === 'ab') error = 'Non ab';
			},
			get error() {
				return error;
			},
			set error(text) {
				error = text;
			}
		});
		const shown = async () => {
			await tick();
			return container.querySelector('[role=alert]')?.textContent?.trim() ?? '';
		};
		for (let turn = 0; turn < 2; turn++) {
			error = 'Scrivi qualcosa';
			expect(await shown()).toContain('Scrivi qualcosa');
			type(container.querySelector(tag)!, 'a');
			expect(await shown()).toBe('');
			type(container.querySelector(tag)!, 'ab');
			expect(await shown()).toContain('Non ab');
		}
	}
);

describe('CodeInput', () => {
	async function setUp(given: Record<string, unknown> = {}) {
		const props = bound({ code: '', codeError: '', codeFromOutside: '', ...given });
		const { container } = await render(CodeInput, props);
		const boxes = () => [...container.querySelectorAll('input')];
		const shown = () =>
			boxes()
				.map((box) => box.value || '_')
				.join('');
		return { props, boxes, shown };
	}

	test('updates `code` when digits are typed, replaced and deleted', async () => {
		const { props, boxes, shown } = await setUp({ codeError: 'Sbagliato' });
		boxes()[0]!.focus();
		await userEvent.keyboard('12a34');
		expect([shown(), props.code, props.codeError]).toEqual(['1234__', '1234', '']);
		await userEvent.keyboard('{Backspace}');
		expect([shown(), props.code]).toEqual(['123___', '123']);
		await userEvent.keyboard('456');
		boxes()[1]!.focus();
		await userEvent.keyboard('98765');
		expect([shown(), props.code]).toEqual(['198765', '198765']);
	});

	test('accepts a pasted code and `codeFromOutside`', async () => {
		const { props, boxes, shown } = await setUp();
		const clipboardData = new DataTransfer();
		clipboardData.setData('text', '123 456');
		boxes()[0]!.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true }));
		await tick();
		expect([shown(), props.code]).toEqual(['123456', '123456']);
		props.code = '';
		await tick();
		expect(shown()).toBe('______');
		props.codeFromOutside = '98765';
		await tick();
		expect([shown(), props.code]).toEqual(['98765', '98765']);
	});
});

describe('Tooltip', () => {
	const children = createRawSnippet(() => ({
		render: () => '<button style="width:44px;height:44px">i</button>'
	}));
	const box = () => document.querySelector<HTMLElement>('[role=tooltip]');
	const press = (element: Element, name: string) =>
		element.dispatchEvent(new PointerEvent(name, { bubbles: true, pointerType: 'touch' }));

	beforeEach(() => void vi.useFakeTimers());
	afterEach(() => void vi.useRealTimers());

	test('a long press shows the tooltip inside the screen, without clicking the button', async () => {
		const screen = await render(Tooltip, {
			children,
			title: 'Una parola lunga',
			variant: 'element',
			position: 'top'
		});
		const button = screen.container.querySelector('button')!;
		const pressed = vi.fn();
		button.addEventListener('click', pressed);
		screen.container.style.cssText = 'position:fixed;top:0;left:0;width:44px';

		press(button, 'pointerdown');
		vi.advanceTimersByTime(500);
		await tick();
		vi.advanceTimersByTime(0);
		await tick();
		press(button, 'pointerup');
		button.click();
		expect(pressed).not.toHaveBeenCalled();
		const { left, top } = box()!.getBoundingClientRect();
		expect(box()!.parentElement).toBe(document.body);
		expect(left).toBeGreaterThanOrEqual(16);
		expect(top).toBeGreaterThanOrEqual(44);

		vi.advanceTimersByTime(2500);
		await tick();
		expect(box()).toBeNull();
		button.click();
		expect(pressed).toHaveBeenCalledTimes(1);
	});

	test('Escape and a tap outside close the tooltip', async () => {
		const { container } = await render(Tooltip, { children, title: 'Info', showOnTap: true });
		for (const leave of [
			() => window.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape' })),
			() => document.body.click()
		]) {
			container.querySelector('button')!.click();
			await tick();
			expect(box()).not.toBeNull();
			leave();
			await tick();
			expect(box()).toBeNull();
		}
	});
});
