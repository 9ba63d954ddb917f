import { describe, expect, test } from 'vitest';
import { deleteLastDigit, spreadDigits, typeDigits } from './code-digits.ts';

const row = (text: string) => [...text].map((digit) => (digit === '_' ? '' : digit));

describe('typeDigits', () => {
	test.each([
		['a digit moves the focus to the next box', '____', 0, '4', '4___', 1],
		['a digit typed before the existing digit replaces it', '1234', 2, '93', '1294', 3],
		['a digit typed after the existing digit replaces it', '1234', 2, '39', '1294', 3],
		['the same digit typed again keeps the code', '1234', 2, '33', '1234', 3],
		['a digit in the last box keeps the focus there', '123_', 3, '4', '1234', 3],
		['an autofilled code is spread over all boxes', '____', 0, '1234', '1234', 3],
		['a letter in an empty box is ignored', '1___', 1, 'x', '1___', 1],
		['a letter typed after a digit is ignored', '1___', 0, '1x', '1___', 0],
		['a cleared box keeps the focus', '1234', 1, '', '1_34', 1]
	])('%s', (_, before, at, text, after, focus) => {
		expect(typeDigits(row(before), at, text)).toEqual({ digits: row(after), focus });
	});
});

test('a pasted code may contain spaces and is cut off after the last box', () => {
	expect(spreadDigits(row('______'), 0, ' 123 456 789')).toEqual({
		digits: row('123456'),
		focus: 5
	});
	expect(spreadDigits(row('___4__'), 3, '123456').digits).toEqual(row('123456'));
	expect(spreadDigits(row('1_____'), 1, '23')).toEqual({ digits: row('123___'), focus: 3 });
});

test('deletes the last digit', () => {
	expect(deleteLastDigit(row('123_'))).toEqual({ digits: row('12__'), focus: 2 });
	expect(deleteLastDigit(row('____'))).toEqual({ digits: row('____'), focus: 0 });
});
