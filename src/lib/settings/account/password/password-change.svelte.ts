import { fromStore, get } from 'svelte/store';

import { changePassword, setPassword } from '#lib/core/api/accounts.ts';
import { adoptUserChange } from '#lib/core/api/users.ts';
import { ValidationError } from '#lib/core/validation-error.svelte.ts';
import { t } from '#lib/core/i18n/i18n.ts';
import { showFailure } from '#lib/core/saving/error-messages.ts';
import { orAlreadySet } from '#lib/core/session/new-password.ts';
import { user } from '#lib/core/stores.ts';
import { findFaults, type Passwords } from './password-faults.ts';

const owner = fromStore(user);

/** Accounts created with Google, Facebook or Apple have no password at first. */
export const lacksPassword = () => owner.current.hasPassword === false;

export class PasswordChange {
	readonly createPassword = lacksPassword();
	fields = $state<Passwords>({ old: '', password: '', repeat: '' });
	errors = {
		old: new ValidationError(() => this.fields.old),
		password: new ValidationError(() => [
			this.fields.password,
			this.fields.password === this.fields.old
		]),
		repeat: new ValidationError(() => [this.fields.password, this.fields.repeat])
	};
	busy = $state(false);

	/** Returns whether the new password was saved. */
	async save(): Promise<boolean> {
		if (this.busy) return false;
		const { old: oldPassword, password } = this.fields;
		const faults = findFaults(this.fields, this.createPassword);
		for (const field of ['old', 'password', 'repeat'] as const) {
			this.errors[field].begin(get(t)(faults[field] ?? ''));
		}
		if (Object.values(faults).some(Boolean)) return false;
		this.busy = true;
		const call = this.createPassword
			? setPassword({ password })
			: changePassword({ oldPassword, newPassword: password });
		const answer = await orAlreadySet(call, { email: get(user).email ?? '', password });
		this.busy = false;
		if (!answer.error) {
			if (this.createPassword) void adoptUserChange({ hasPassword: undefined });
			return true;
		}
		if (answer.statusCode === 403 && !this.createPassword) {
			this.errors.old.text = get(t)('ctx.change_password.wrong_password');
		} else {
			showFailure(answer);
		}
		return false;
	}
}
