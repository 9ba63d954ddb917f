import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import {
	birthdayRule,
	birthdayText,
	emailRule,
	normalizeEmailInput,
	passwordRule,
	usernameRule
} from './field-rules.ts';

beforeAll(() => void vi.useFakeTimers({ now: new Date(2026, 5, 15, 12) }));
afterAll(() => void vi.useRealTimers());

test.each([
	[emailRule, '', 'email_empty'],
	[emailRule, 'ada@example.com ', 'email_invalid'],
	[emailRule, 'ada@example', 'email_invalid'],
	[emailRule, 'ada.b+c@mail.example.com', undefined],
	[passwordRule, '   ', 'password_empty'],
	[passwordRule, ' aB345 ', 'password_short'],
	[passwordRule, 'abc1234', 'password_missing_req'],
	[passwordRule, 'abcÀÈ12', 'password_missing_req'],
	[passwordRule, 'aB3456', undefined],
	[usernameRule, '', 'username_empty'],
	[usernameRule, 'ada_b', 'username_short'],
	[usernameRule, ' ada_bi', 'username_special_characters'],
	[usernameRule, 'adalì-b', 'username_special_characters'],
	[usernameRule, 'a'.repeat(41), undefined],
	[usernameRule, 'a_da-1', undefined]
])('%o for "%s" returns %s', (rule, text, code) => expect(rule(text)).toBe(code));

test.each([
	['', '', '', false, undefined, undefined],
	['', '', '', true, 'birthday_invalid', undefined],
	['', '', '2000', false, 'birthday_invalid', undefined],
	['31', '2', '2000', true, 'birthday_invalid', undefined],
	['29', '2', '2000', true, undefined, '2000-02-29'],
	['1', '0', '2000', true, 'birthday_invalid', undefined],
	['1', '2', '20', true, 'birthday_invalid', undefined],
	// The service calculates ages with 365 days per year, ignoring leap days.
	['15', '6', '2012', true, undefined, '2012-06-15'],
	['20', '6', '2012', true, 'birthday_adult', '2012-06-20'],
	['1', '8', '1925', true, undefined, '1925-08-01'],
	['1', '1', '1925', true, 'birthday_old', '1925-01-01']
])(
	'validates the birthday "%s/%s/%s" (required: %s)',
	(dayValue, monthValue, yearValue, required, code, text) => {
		const birthday = { dayValue, monthValue, yearValue };
		expect(birthdayRule(birthday, required)).toBe(code);
		expect(birthdayText(birthday)).toBe(text);
	}
);

test('removes spaces and capitals from e-mail addresses', () => {
	expect(normalizeEmailInput(' Ada @Example.com')).toBe('ada@example.com');
});
