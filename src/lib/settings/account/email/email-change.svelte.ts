import { get } from 'svelte/store';

import { changeEmail, confirmEmailChange } from '#lib/core/api/accounts.ts';
import { adoptUserChange } from '#lib/core/api/users.ts';
import { emailRule, ruleText } from '#lib/core/field-rules.ts';
import { t } from '#lib/core/i18n/i18n.ts';
import { showNotice } from '#lib/core/notice.ts';
import { explain } from '#lib/core/saving/refusals.ts';
import { deviceInfo, user } from '#lib/core/stores.ts';

const RESEND_LOCK_MS = 60_000;

const ADDRESS_REFUSALS = {
	'USER_ERROR.YOU_MUST_INSERT_A_DIFFERENT_EMAIL': 'ctx.change_email.email_already_used'
};
const CODE_REFUSALS = {
	'AUTH_ERROR.CODE_INCORRECT': 'ctx.change_email.wrong_verification_code'
};

/** The account moves to another address once both, the old and the new one, have answered. */
export class EmailChange {
	step = $state<'insert' | 'verify' | 'success'>('insert');
	newEmail = $state('');
	emailError = $state('');
	emailCode = $state({ current: '', new: '' });
	codeError = $state('');
	busy = $state(false);
	#nextResend = 0;

	async sendCodes(): Promise<void> {
		this.emailError = ruleText(emailRule(this.newEmail));
		if (!this.emailError && this.newEmail === get(user).email) {
			this.emailError = get(t)('ctx.change_email.email_already_used_by_you');
		}
		if (this.emailError) return;
		const refusal = await this.#askCodes();
		if (refusal === undefined) this.step = 'verify';
		else this.emailError = refusal;
	}

	async resendCodes(): Promise<void> {
		if (Date.now() < this.#nextResend) return showNotice(get(t)('ctx.register.toast.wait'));
		const refusal = await this.#askCodes();
		if (refusal === undefined) {
			this.#nextResend = Date.now() + RESEND_LOCK_MS;
			showNotice(get(t)('ctx.change_email.new_code_sent'));
		} else if (refusal) {
			showNotice(refusal);
		}
	}

	async verifyCodes(): Promise<void> {
		if (this.busy) return;
		this.busy = true;
		this.codeError = '';
		const email = this.newEmail;
		const answer = await confirmEmailChange({
			email,
			temporaryCode: this.emailCode.current,
			code: this.emailCode.new,
			fingerPrint: get(deviceInfo)?.deviceId ?? ''
		});
		this.busy = false;
		if (answer.error) {
			this.codeError = explain(answer, CODE_REFUSALS);
		} else {
			void adoptUserChange({ email });
			this.step = 'success';
		}
	}

	/** Answers why the service sends none; an empty text when that has been told. */
	async #askCodes(): Promise<string | undefined> {
		if (this.busy) return '';
		this.busy = true;
		const answer = await changeEmail({ temporaryEmail: this.newEmail });
		this.busy = false;
		return answer.error ? explain(answer, ADDRESS_REFUSALS) : undefined;
	}
}
