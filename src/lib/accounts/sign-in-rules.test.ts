import { expect, test } from 'vitest';
import { pathAfterSignIn } from './after-sign-in.ts';
import { loginErrorKey } from './login-errors.ts';

test.each([
	['/login', true, '/home'],
	['/register/verifyEmail', true, '/home'],
	['/serie/login', true, undefined],
	['/library', true, undefined],
	['/library', false, '/welcome'],
	['/login', undefined, '/welcome']
])('a sign-in on %s, welcomed %s, leads to %s', (path, welcomed, target) => {
	expect(pathAfterSignIn(path, welcomed)).toBe(target);
});

const WRONG = 'AUTH_ERROR.EMAIL_OR_PASSWORD_INCORRECT';

test.each([
	[WRONG, false, 'ctx.login.error_generic'],
	[WRONG, true, 'ctx.login.error_generic'],
	[`MIROVALE_RESPONSE_ERROR: ${WRONG}`, true, 'ctx.login.error_generic'],
	[`MIROVALE_RESPONSE_ERROR: ${WRONG}`, false, undefined]
])('%s, from the partner: %s, is told as %s', (data, partner, key) => {
	expect(loginErrorKey({ data, statusCode: 401 }, partner)).toBe(key);
});

test('no answer at all is a matter of the connection', () => {
	expect(loginErrorKey({ data: '', statusCode: 0 }, false)).toBe('ctx.offline.not_logged');
});
