import { page } from '$app/state';
import { get } from 'svelte/store';

import { recoverPassword, setRecoveredPassword } from '#lib/core/api/accounts.ts';
import type { ApiResult } from '#lib/core/api/request.ts';
import { updatePagePlace } from '#lib/core/history/history.ts';
import { ValidationError } from '#lib/core/validation-error.svelte.ts';
import { t } from '#lib/core/i18n/i18n.ts';
import { captchaV2 } from '#lib/core/stores.ts';
import { isPermanentFailure } from '#lib/core/saving/user-files.ts';
import { emailRule, passwordRule, ruleText } from '#lib/core/field-rules.ts';
import { explain } from '#lib/core/saving/error-messages.ts';
import { orAlreadySet } from '#lib/core/session/new-password.ts';
import { EmailForm } from '../email-form.svelte.ts';

export const RESET_STEPS = ['emailRecovery', 'setPassword', 'resetCompleted'] as const;

/** Sets a new password, authorised by a code sent by e-mail. */
export class PasswordReset extends EmailForm {
	step = $state<(typeof RESET_STEPS)[number]>('emailRecovery');
	/** E-mail address of the account. Empty if the user has followed the link in the e-mail. */
	account = $state('');
	newPassword = $state('');
	confirmNewPassword = $state('');
	code = $state('');
	errors = {
		email: new ValidationError(() => this.email),
		code: new ValidationError(() => [this.account, this.code]),
		newPassword: new ValidationError(() => this.newPassword),
		confirmNewPassword: new ValidationError(() => [this.newPassword, this.confirmNewPassword])
	};
	loading = $state(false);

	constructor() {
		super();
		captchaV2.set('');
		// Restores the step after a reload: phones discard the page while the user looks up the code in
		// another app.
		const { resetFor } = page.state.place ?? {};
		if (resetFor) Object.assign(this, { account: resetFor, step: 'setPassword' });
	}

	/** Takes the code from the link in the e-mail. */
	takeCode(code: string): void {
		this.code = code;
		this.#show('setPassword');
	}

	/** Returns to the first step. The code is removed, because it belongs to the previous address. */
	changeAddress(): void {
		this.code = '';
		this.#show('emailRecovery');
	}

	async askCode(): Promise<void> {
		if (this.loading) return;
		const { errors, email } = this;
		errors.email.begin(ruleText(emailRule(email)));
		if (errors.email.text) return;
		this.account = email;
		await this.#send(
			() => recoverPassword({ email }),
			errors.email,
			'ctx.login.reset_password_wrong_mail',
			'setPassword'
		);
	}

	async setPassword(): Promise<void> {
		if (this.loading) return;
		const { account, code, newPassword, confirmNewPassword, errors } = this;
		errors.code.begin();
		errors.newPassword.begin(ruleText(passwordRule(newPassword)));
		errors.confirmNewPassword.begin();
		if (errors.newPassword.text) return;
		if (newPassword !== confirmNewPassword) {
			errors.confirmNewPassword.text = get(t)('ctx.login.reset_password_no_match');
			return;
		}
		const call = () => setRecoveredPassword({ email: account, code: code.trim(), newPassword });
		await this.#send(
			() => orAlreadySet(call(), { email: account, password: newPassword }),
			errors.code,
			'ctx.login.reset_password_wrong_code',
			'resetCompleted'
		);
	}

	async #send(
		call: () => Promise<ApiResult>,
		fault: ValidationError,
		refusal: string,
		next: PasswordReset['step']
	): Promise<void> {
		this.loading = true;
		const answer = await call();
		this.loading = false;
		if (!answer.error) this.#show(next);
		else fault.text = isPermanentFailure(answer) ? get(t)(refusal) : explain(answer);
	}

	/** Resets the reCAPTCHA token, which is only valid for one request. */
	#show(step: PasswordReset['step']): void {
		captchaV2.set('');
		this.step = step;
		void updatePagePlace({ resetFor: step === 'setPassword' ? this.account : undefined }, true);
	}
}
