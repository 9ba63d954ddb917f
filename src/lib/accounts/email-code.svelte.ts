import { get } from 'svelte/store';

import { confirmEmail, verifyEmail } from '#lib/core/api/accounts.ts';
import { t } from '#lib/core/i18n/i18n.ts';
import { showNotice } from '#lib/core/notice.ts';
import { EMAIL_TO_VERIFY_KEY, savePreference } from '#lib/core/preferences.ts';
import { deviceInfo, emailToVerify } from '#lib/core/stores.ts';
import { explain, tellFailure } from '#lib/core/refusals.ts';
import { completeSignIn } from './complete-sign-in.ts';
import { CODE_REFUSALS } from './refusals.ts';

export const CODE_LENGTH = 6;
const RESEND_LOCK_MS = 60_000;

/** Whichever screen asks, an address gets a new code only after a while. */
let lastRequest = { email: '', time: -RESEND_LOCK_MS };

/** An account waits for its address to be proved, also over a restart. */
export function awaitCode(email: string): void {
	emailToVerify.set(email);
	void savePreference(EMAIL_TO_VERIFY_KEY, email);
}

/** The mailed code that proves an address and lets its owner in. */
export class EmailCode {
	code = $state('');
	codeError = $state('');
	loading = $state(false);
	#email: () => string;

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
		const answer = await confirmEmail({ email: this.#email(), code: this.code, fingerPrint });
		if (answer.error) this.codeError = explain(answer, CODE_REFUSALS);
		else await completeSignIn(answer.data, { newAccount: true });
		this.loading = false;
	}

	/** Has a new code mailed, once a minute. */
	async askNewCode(): Promise<void> {
		const [email, time] = [this.#email(), Date.now()];
		if (email === lastRequest.email && time - lastRequest.time < RESEND_LOCK_MS) {
			return showNotice(get(t)('ctx.register.toast.wait'));
		}
		lastRequest = { email, time };
		const answer = await verifyEmail({ email });
		if (answer.error) tellFailure(answer);
		else showNotice(get(t)('ctx.register.toast.new_code_sent'));
	}
}
