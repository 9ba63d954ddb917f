import { get } from 'svelte/store';

import { confirmEmail, login, verifyEmail, type LoginResult } from '#lib/core/api/accounts.ts';
import type { ApiResult, Failure } from '#lib/core/api/request.ts';
import { ValidationError } from '#lib/core/validation-error.svelte.ts';
import { CODE_LENGTH, ruleText } from '#lib/core/field-rules.ts';
import { t } from '#lib/core/i18n/i18n.ts';
import { showNotice } from '#lib/core/notice.ts';
import { EMAIL_TO_VERIFY_KEY, savePreference } from '#lib/core/preferences.ts';
import { deviceInfo, emailToVerify } from '#lib/core/stores.ts';
import { explain, showFailure } from '#lib/core/saving/error-messages.ts';
import { isPermanentFailure } from '#lib/core/saving/user-files.ts';
import { completeSignIn } from '../complete-sign-in.ts';
import { CODE_REFUSALS } from '../refusals.ts';

const RESEND_LOCK_MS = 60_000;

/** Last request for a code, shared by all screens because the service limits the requests per address. */
let lastRequest = { email: '', time: -RESEND_LOCK_MS };

/** Stores the address that must be verified, also for the next start. */
export function awaitCode(email: string): void {
	emailToVerify.set(email);
	void savePreference(EMAIL_TO_VERIFY_KEY, email);
}

/** Verification of an e-mail address with a code. Signs the user in afterwards. */
export class EmailCode {
	readonly email: string;
	code = $state('');
	codeError = new ValidationError(() => this.code);
	loading = $state(false);
	/** True if the address was already verified. The user then has to sign in. */
	alreadyVerified = $state(false);
	readonly #password: string;

	/** `password` is known directly after the registration. */
	constructor(email: string, password = '') {
		this.email = email;
		this.#password = password;
	}

	async confirm(): Promise<void> {
		if (this.loading) return;
		this.codeError.begin(this.code.length === CODE_LENGTH ? '' : ruleText('code_wrong'));
		if (this.codeError.text) return;
		this.loading = true;
		const answer = await this.#prove();
		if (answer.error) this.codeError.text = this.#explain(answer);
		else await completeSignIn(answer.data, { newAccount: true });
		this.loading = false;
	}

	/**
	 * Returns the error message. Expired codes have various error codes, all of which mean "wrong code" to
	 * the user.
	 */
	#explain(answer: Failure): string {
		const isKnown = answer.data in CODE_REFUSALS || !isPermanentFailure(answer);
		return isKnown ? explain(answer, CODE_REFUSALS) : ruleText('code_wrong');
	}

	async #prove(): Promise<ApiResult<LoginResult>> {
		const [email, password] = [this.email, this.#password];
		const fingerPrint = get(deviceInfo)?.deviceId ?? '';
		const answer = await confirmEmail({ email, code: this.code, fingerPrint });
		this.alreadyVerified = answer.error && answer.data === 'AUTH_ERROR.ALREADY_VERIFIED';
		if (!this.alreadyVerified || !password) return answer;
		// Signs in with the password: the code is already used if the response to an earlier request was
		// lost.
		const signedIn = await login({ email, password, rememberMe: true });
		return signedIn.error ? answer : signedIn;
	}

	/** Requests a new code, at most once per minute. */
	async requestNewCode(): Promise<void> {
		const [email, oldCode, time] = [this.email, this.code, Date.now()];
		if (email === lastRequest.email && time - lastRequest.time < RESEND_LOCK_MS) {
			return showNotice(get(t)('ctx.register.toast.wait'));
		}
		lastRequest = { email, time };
		const answer = await verifyEmail({ email });
		if (answer.statusCode === 429) showNotice(get(t)('ctx.register.toast.wait'));
		else if (answer.error) showFailure(answer);
		else {
			showNotice(get(t)('ctx.register.toast.new_code_sent'));
			this.codeError.text = '';
			// On a slow connection, the user may already have typed the new code.
			if (this.code === oldCode) this.code = '';
		}
	}
}
