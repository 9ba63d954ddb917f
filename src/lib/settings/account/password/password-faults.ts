import { passwordRule } from '#lib/core/field-rules.ts';

export interface Passwords {
	/** The present one; empty for an account that has none yet. */
	old: string;
	password: string;
	repeat: string;
}

const textKey = (code: string | undefined) => code && `ctx.register.mapped_errors.${code}`;

/** The keys of the texts for what is wrong, by field; only a new password has to meet the rules. */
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
