import { expect, test } from 'vitest';
import { reasonOf } from '#lib/core/saving/error-messages.ts';
import { LOGIN_REFUSALS, PARTNER_REFUSALS } from './refusals.ts';

const WRONG = 'AUTH_ERROR.EMAIL_OR_PASSWORD_INCORRECT';

test.each([
	[WRONG, LOGIN_REFUSALS, 'ctx.login.error_generic'],
	[WRONG, PARTNER_REFUSALS, 'ctx.login.error_generic'],
	[`MIROVALE_RESPONSE_ERROR: ${WRONG}`, PARTNER_REFUSALS, 'ctx.login.error_generic'],
	[`MIROVALE_RESPONSE_ERROR: ${WRONG}`, LOGIN_REFUSALS, undefined]
])('shows the right message for %s', (data, refusals, key) => {
	expect(reasonOf({ data, error: true, statusCode: 401 }, refusals)).toBe(key);
});

test('reports a connection error without a response', () => {
	expect(reasonOf({ data: '', error: true, statusCode: 0 }, LOGIN_REFUSALS)).toBe(
		'ctx.offline.not_logged'
	);
});
