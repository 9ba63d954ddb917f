import { expect, test } from 'vitest';
import { findFaults } from './password-faults.ts';

const SHORT = 'ctx.register.mapped_errors.password_short';
const EMPTY = 'ctx.register.mapped_errors.password_empty';
const SAME = 'ctx.actions.account.changePassword.cant_same';

test.each([
	['another one', 'Vecchia1', 'Nuova12', 'Nuova12', {}],
	['one in place of a weak one', 'old', 'Nuova12', 'Nuova12', {}],
	['two that differ, before all else', '', 'no', 'No', { repeat: 'common.password_no_match' }],
	['a short one', 'Vecchia1', 'Nu1', 'Nu1', { password: SHORT }],
	['one without the present one', '', 'Nuova12', 'Nuova12', { old: EMPTY }],
	['the present one', 'Nuova12', 'Nuova12', 'Nuova12', { password: SAME }],
	['nothing at all', '', '', '', { old: EMPTY, password: EMPTY }]
])('changing to %s', (_, old, password, repeat, faults) => {
	expect(findFaults({ old, password, repeat }, false)).toEqual(faults);
});

test('the first password doesn’t need a current one', () => {
	expect(findFaults({ old: '', password: 'Nuova12', repeat: 'Nuova12' }, true)).toEqual({});
});
