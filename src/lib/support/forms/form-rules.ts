/** Validation of support forms. Returns codes, whose messages are in `ctx.support.form_errors`. */
import { emailRule, rule } from '#lib/core/field-rules.ts';

export const MAX_MESSAGE_LENGTH = 1000;
/** Maximum length that the service accepts. */
export const MAX_TICKET_LENGTH = 5000;

const isThere = (text: string) => text !== '';

/** Returns the code of the first error per field. Whitespace counts as text. */
export function findFaults(
	fields: object,
	minLength: number,
	maxLength = MAX_MESSAGE_LENGTH
): Record<string, string> {
	const rules: Record<string, (text: string) => string | undefined> = {
		firstName: rule(['firstName_empty', isThere]),
		lastName: rule(['lastName_empty', isThere]),
		email: emailRule,
		username: rule(['username_empty', isThere]),
		object: rule(['object_empty', isThere]),
		message: rule(
			['message_empty', isThere],
			['message_short', (text) => text.length >= minLength],
			['message_long', (text) => text.length <= maxLength]
		)
	};
	const faults = Object.entries(fields).map(([name, text]) => [name, rules[name]?.(text)]);
	return Object.fromEntries(faults.filter(([, fault]) => fault));
}
