/**
 * Validation rules of account forms. A rule returns the code of the first error or undefined; the
 * messages are in `ctx.register.mapped_errors`.
 */
import dayjs from 'dayjs';
import { get } from 'svelte/store';
import { isEmailAddress } from './helpers.ts';
import { t } from './i18n/i18n.ts';
import { MAX_TITLE } from './records.ts';

export const lowercaseRegex = /[a-z]/;
export const uppercaseRegex = /[A-Z]/;
export const digitRegex = /[0-9]/;

/** Number of digits in a verification code. */
export const CODE_LENGTH = 6;

const MIN_LENGTH = 6;
const YEAR_MS = 365 * 24 * 3600 * 1000;

type Check<Code> = [code: Code, passes: (text: string) => boolean];

/** Combines checks into a rule that returns the first error. */
export const rule =
	<Code extends string>(...checks: Check<Code>[]) =>
	(text: string): Code | undefined =>
		checks.find(([, passes]) => !passes(text))?.[0];

/** Returns the message for the error code of a validation rule. */
export const ruleText = (code: string | undefined) =>
	code ? get(t)(`ctx.register.mapped_errors.${code}`) : '';

const isLongEnough = (text: string) => text.length >= MIN_LENGTH;

export const emailRule = rule(
	['email_empty', (text) => text !== ''],
	['email_invalid', isEmailAddress]
);

const trimmedPasswordRule = rule(
	['password_empty', (text) => text !== ''],
	['password_short', isLongEnough],
	[
		'password_missing_req',
		(text) => [lowercaseRegex, uppercaseRegex, digitRegex].every((needed) => needed.test(text))
	]
);

export const passwordRule = (text: string) => trimmedPasswordRule(text.trim());

/** Criteria of a strong password, displayed while the user types. */
export const PASSWORD_MARKS = [
	{ key: 'lowercase', fits: (text: string) => lowercaseRegex.test(text) },
	{ key: 'maiusc', fits: (text: string) => uppercaseRegex.test(text) },
	{ key: 'number', fits: (text: string) => digitRegex.test(text) },
	{ key: 'minmax', fits: isLongEnough }
];

export const usernameRule = rule(
	['username_empty', (text) => text !== ''],
	['username_short', isLongEnough],
	['username_special_characters', (text) => /^[\w-]+$/.test(text)]
);

/** Returns the error message for a title. `missing` is the translation key for an empty one. */
export function titleError(title: string, missing: string): string {
	if (!title.trim()) return get(t)(missing);
	return title.length > MAX_TITLE ? get(t)('common.title_too_long', { number: MAX_TITLE }) : '';
}

/** Values of the input fields for day, month and year; empty strings if missing. */
export interface Birthday {
	dayValue: string;
	monthValue: string;
	yearValue: string;
}

/** Returns undefined for dates that don't exist. */
function toDate({ dayValue, monthValue, yearValue }: Birthday): dayjs.Dayjs | undefined {
	const text = `${yearValue}-${monthValue.padStart(2, '0')}-${dayValue.padStart(2, '0')}`;
	const date = dayjs(text);
	// dayjs would convert 30 February to a day in March.
	return date.format('YYYY-MM-DD') === text ? date : undefined;
}

export function birthdayRule(birthday: Birthday, required: boolean) {
	const { dayValue, monthValue, yearValue } = birthday;
	if (!required && !dayValue && !monthValue && !yearValue) return undefined;
	const date = toDate(birthday);
	if (!date) return 'birthday_invalid';
	const age = Math.floor((Date.now() - date.valueOf()) / YEAR_MS);
	if (age < 14) return 'birthday_adult';
	return age > 100 ? 'birthday_old' : undefined;
}

/** Formats the birthday as "YYYY-MM-DD"; undefined if it is missing or invalid. */
export const birthdayText = (birthday: Birthday) => toDate(birthday)?.format('YYYY-MM-DD');

export const normalizeEmailInput = (text: string) => text.replaceAll(' ', '').toLowerCase();
