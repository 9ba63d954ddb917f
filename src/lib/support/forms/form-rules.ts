/** What the support forms ask of their fields; `ctx.support.form_errors` has a text for each code. */
import { isEmailAddress } from '#lib/core/helpers.ts';

export const MAX_MESSAGE_LENGTH = 1000;

type Check = [code: string, passes: (text: string, minLength: number) => boolean];

const isThere = (text: string) => text !== '';

const checks: Record<string, Check[]> = {
	firstName: [['firstName_empty', isThere]],
	lastName: [['lastName_empty', isThere]],
	email: [
		['email_empty', isThere],
		['email_invalid', isEmailAddress]
	],
	username: [['username_empty', isThere]],
	object: [['object_empty', isThere]],
	message: [
		['message_empty', isThere],
		['message_short', (text, minLength) => text.length >= minLength],
		['message_long', (text) => text.length <= MAX_MESSAGE_LENGTH]
	]
};

/** The code of the first thing that is wrong, by the field's name. Blanks count as text. */
export function findFaults(fields: object, minLength: number): Record<string, string> {
	const faults: Record<string, string> = {};
	for (const [name, text] of Object.entries(fields)) {
		const fault = checks[name]?.find(([, passes]) => !passes(text, minLength));
		if (fault) faults[name] = fault[0];
	}
	return faults;
}
