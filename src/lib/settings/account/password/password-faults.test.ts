import { expect, test } from 'vitest';
import { findFaults } from './password-faults.ts';

const SHORT = 'ctx.register.mapped_errors.password_short';
const EMPTY = 'ctx.register.mapped_errors.password_empty';
const SAME = 'ctx.actions.account.changePassword.cant_same';

test.each([
	['a valid password', 'Vecchia1', 'Nuova12', 'Nuova12', {}],
	['a valid password from a weak one', 'old', 'Nuova12', 'Nuova12', {}],
	[
		'two different passwords, reported before other errors',
		'',
		'no',
		'No',
		{ repeat: 'common.password_no_match' }
	],
	['a short password', 'Vecchia1', 'Nu1', 'Nu1', { password: SHORT }],
	['a valid password without the current one', '', 'Nuova12', 'Nuova12', { old: EMPTY }],
	['the current password', 'Nuova12', 'Nuova12', 'Nuova12', { password: SAME }],
	['an empty password without the current one', '', '', '', { old: EMPTY, password: EMPTY }]
])('validates a change to %s', (_, old, password, repeat, faults) => {
	expect(findFaults({ old, password, repeat }, false)).toEqual(faults);
});

test('the first password doesn’t need a current one', () => {
	expect(findFaults({ old: '', password: 'Nuova12', repeat: 'Nuova12' }, true)).toEqual({});
});
