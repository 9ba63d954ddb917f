import { expect, test } from 'vitest';
import { findFaults } from './form-rules.ts';

const right = { email: 'anna@example.com', object: 'Ciao', message: 'x'.repeat(20) };

test.each<[changes: object, faults: object]>([
	[{}, {}],
	[{ email: '' }, { email: 'email_empty' }],
	[{ email: 'anna@example' }, { email: 'email_invalid' }],
	[
		{ message: '', object: '' },
		{ message: 'message_empty', object: 'object_empty' }
	],
	[{ message: 'x'.repeat(19) }, { message: 'message_short' }],
	[{ message: ' '.repeat(25) }, {}],
	[{ message: 'x'.repeat(1001) }, { message: 'message_long' }],
	[
		{ firstName: '', lastName: '', username: '' },
		{ firstName: 'firstName_empty', lastName: 'lastName_empty', username: 'username_empty' }
	],
	[{ types: [] }, {}]
])('%o has the errors %o', (changes, faults) => {
	expect(findFaults({ ...right, ...changes }, 20)).toEqual(faults);
});
