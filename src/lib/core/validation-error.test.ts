import { expect, test } from 'vitest';
import { ValidationError } from './validation-error.svelte.ts';

test('only shows the error for the submitted input', () => {
	const form = { email: 'ada@example.com', password: '' };
	const fault = new ValidationError(() => [form.email, form.password]);
	fault.begin('Scrivi la password');
	expect(fault.text).toBe('Scrivi la password');
	form.password = 'Fumetti1';
	expect(fault.text).toBe('');

	fault.begin();
	form.email = 'bruno@example.com';
	fault.text = 'Email o password errate';
	expect(fault.text).toBe('');
	form.email = 'ada@example.com';
	expect(fault.text).toBe('Email o password errate');
});
