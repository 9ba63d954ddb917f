import { page } from '$app/state';
import { get } from 'svelte/store';

import { changeEmail, confirmEmailChange } from '#lib/core/api/accounts.ts';
import { adoptUserChange, refreshUser } from '#lib/core/api/users.ts';
import { ValidationError } from '#lib/core/validation-error.svelte.ts';
import { emailRule, ruleText } from '#lib/core/field-rules.ts';
import { persistPopupState, updatePageState } from '#lib/core/history/history.ts';
import { t } from '#lib/core/i18n/i18n.ts';
import { showNotice } from '#lib/core/notice.ts';
import { explain } from '#lib/core/saving/error-messages.ts';
import { deviceInfo, user } from '#lib/core/stores.ts';

const RESEND_LOCK_MS = 60_000;

const ADDRESS_REFUSALS = {
	'USER_ERROR.YOU_MUST_INSERT_A_DIFFERENT_EMAIL': 'ctx.change_email.email_already_used'
};
const CODE_REFUSALS = {
	'AUTH_ERROR.CODE_INCORRECT': 'ctx.change_email.wrong_verification_code'
};

/**
 * Changes the account's e-mail address. Both the old and the new address must be verified with a code.
 */
export class EmailChange {
	newEmail = $state(page.state.changeEmailTo ?? '');
	step = $state<'insert' | 'verify' | 'success'>(this.newEmail ? 'verify' : 'insert');
	emailError = new ValidationError(() => this.newEmail);
	emailCode = $state({ current: '', new: '' });
	/** One error for both codes, because the service doesn't say which one is wrong. */
	codeError = new ValidationError(() => this.newEmail);
	busy = $state(false);
	#nextResend = 0;

	async sendCodes(): Promise<void> {
		if (this.busy) return;
		const email = this.newEmail;
		const isOwn = email === get(user).email;
		this.emailError.begin(
			isOwn ? get(t)('ctx.change_email.email_already_used_by_you') : ruleText(emailRule(email))
		);
		if (this.emailError.text) return;
		const refusal = await this.#askCodes(email);
		if (refusal !== undefined) {
			this.emailError.text = refusal;
			return;
		}
		this.newEmail = email;
		this.step = 'verify';
		await persistPopupState('showChangeEmail', { changeEmailTo: email });
	}

	async resendCodes(): Promise<void> {
		if (Date.now() < this.#nextResend) return showNotice(get(t)('ctx.register.toast.wait'));
		if (this.busy) return;
		const old = { ...this.emailCode };
		const refusal = await this.#askCodes(this.newEmail);
		if (refusal === undefined) {
			this.#nextResend = Date.now() + RESEND_LOCK_MS;
			showNotice(get(t)('ctx.change_email.new_code_sent'));
			this.codeError.text = '';
			// On a slow connection, the user may already have typed the new codes.
			if (this.emailCode.current === old.current) this.emailCode.current = '';
			if (this.emailCode.new === old.new) this.emailCode.new = '';
		} else if (refusal) {
			showNotice(refusal);
		}
	}

	async verifyCodes(): Promise<void> {
		if (this.busy) return;
		this.busy = true;
		this.codeError.begin();
		const email = this.newEmail;
		const answer = await confirmEmailChange({
			email,
			temporaryCode: this.emailCode.current,
			code: this.emailCode.new,
			fingerPrint: get(deviceInfo)?.deviceId ?? ''
		});
		const hasMoved = !answer.error || (await this.#hasMoved());
		this.busy = false;
		if (!hasMoved) {
			this.codeError.text = explain(answer, CODE_REFUSALS);
			return;
		}
		void adoptUserChange({ email });
		this.step = 'success';
		await updatePageState({}, ['changeEmailTo'], true);
	}

	/** Checks whether the address was changed although the response was lost. */
	async #hasMoved(): Promise<boolean> {
		const { data, error } = await refreshUser();
		return !error && data.email === this.newEmail;
	}

	/** Returns the error message, or an empty string if the error was already shown. */
	async #askCodes(email: string): Promise<string | undefined> {
		this.busy = true;
		const answer = await changeEmail({ temporaryEmail: email });
		this.busy = false;
		return answer.error ? explain(answer, ADDRESS_REFUSALS) : undefined;
	}
}
