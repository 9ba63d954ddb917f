import { passwordRule } from '#lib/core/field-rules.ts';

export interface Passwords {
	/** Current password; empty if the account has none. */
	old: string;
	password: string;
	repeat: string;
}

const textKey = (code: string | undefined) => code && `ctx.register.mapped_errors.${code}`;

/**
 * Returns the translation keys of validation errors by field. Only the new password is checked for
 * strength.
 */
export function findFaults(
	{ old, password, repeat }: Passwords,
	createPassword: boolean
): Partial<Passwords> {
	if (password !== repeat) return { repeat: 'common.password_no_match' };
	const faults = {
		old: textKey(createPassword || old ? undefined : 'password_empty'),
		password: textKey(passwordRule(password))
	};
	const isSame = !createPassword && old === password;
	if (isSame && !faults.password) {
		return { password: 'ctx.actions.account.changePassword.cant_same' };
	}
	return faults;
}
