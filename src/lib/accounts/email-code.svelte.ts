import { get } from 'svelte/store';

import { confirmEmail, verifyEmail } from '#lib/core/api/accounts.ts';
import { t } from '#lib/core/i18n/i18n.ts';
import { deviceInfo } from '#lib/core/stores.ts';
import { showGenericError, showNotice } from '#lib/core/notice.ts';
import { completeSignIn } from './complete-sign-in.ts';

export const CODE_LENGTH = 6;
const RESEND_LOCK_MS = 60_000;

const ERRORS: Record<string, string> = {
	'AUTH_ERROR.ALREADY_VERIFIED': 'ctx.register.mapped_errors.code_already_verified',
	'AUTH_ERROR.CODE_INCORRECT': 'ctx.register.mapped_errors.code_wrong',
	'AUTH_ERROR.USER_NOT_FOUND': 'ctx.register.mapped_errors.code_user_not_found'
};

/** The mailed code that proves an address and lets its owner in. */
export class EmailCode {
	code = $state('');
	codeError = $state('');
	loading = $state(false);
	#email: () => string;
	#resendAllowed = true;

	constructor(email: () => string) {
		this.#email = email;
	}

	async confirm(): Promise<void> {
		if (this.loading) return;
		this.codeError = '';
		if (this.code.length !== CODE_LENGTH) {
			this.codeError = get(t)('ctx.register.mapped_errors.code_wrong');
			return;
		}
		this.loading = true;
		const fingerPrint = get(deviceInfo)?.deviceId ?? '';
		const { data, error } = await confirmEmail({
			email: this.#email(),
			code: this.code,
			fingerPrint
		});
		if (!error) await completeSignIn(data, { newAccount: true });
		else if (ERRORS[data]) this.codeError = get(t)(ERRORS[data]);
		else showGenericError();
		this.loading = false;
	}

	/** Has a new code mailed, once a minute. */
	async askNewCode(): Promise<void> {
		if (!this.#resendAllowed) {
			showNotice(get(t)('ctx.register.toast.wait'));
			return;
		}
		this.#resendAllowed = false;
		const { error } = await verifyEmail({ email: this.#email() });
		if (error) showGenericError();
		else showNotice(get(t)('ctx.register.toast.new_code_sent'));
		setTimeout(() => (this.#resendAllowed = true), RESEND_LOCK_MS);
	}
}
