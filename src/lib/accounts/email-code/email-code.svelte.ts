import { get } from 'svelte/store';

import { confirmEmail, login, verifyEmail, type LoginResult } from '#lib/core/api/accounts.ts';
import type { ApiResult, Failure } from '#lib/core/api/request.ts';
import { Fault } from '#lib/core/fault.svelte.ts';
import { CODE_LENGTH, ruleText } from '#lib/core/field-rules.ts';
import { t } from '#lib/core/i18n/i18n.ts';
import { showNotice } from '#lib/core/notice.ts';
import { EMAIL_TO_VERIFY_KEY, savePreference } from '#lib/core/preferences.ts';
import { deviceInfo, emailToVerify } from '#lib/core/stores.ts';
import { explain, tellFailure } from '#lib/core/saving/refusals.ts';
import { isRefusal } from '#lib/core/saving/waiting.ts';
import { completeSignIn } from '../complete-sign-in.ts';
import { CODE_REFUSALS } from '../refusals.ts';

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
	readonly email: string;
	code = $state('');
	codeError = new Fault(() => this.code);
	loading = $state(false);
	/** No code is needed any more: the way in is the sign-in. */
	alreadyVerified = $state(false);
	readonly #password: string;

	/** The password is that of whoever has just chosen it. */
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

	/** An old code is refused as well, whatever the service calls it. */
	#explain(answer: Failure): string {
		const isKnown = answer.data in CODE_REFUSALS || !isRefusal(answer);
		return isKnown ? explain(answer, CODE_REFUSALS) : ruleText('code_wrong');
	}

	async #prove(): Promise<ApiResult<LoginResult>> {
		const [email, password] = [this.email, this.#password];
		const fingerPrint = get(deviceInfo)?.deviceId ?? '';
		const answer = await confirmEmail({ email, code: this.code, fingerPrint });
		this.alreadyVerified = answer.error && answer.data === 'AUTH_ERROR.ALREADY_VERIFIED';
		if (!this.alreadyVerified || !password) return answer;
		// The service took the code before, though its answer never came.
		const signedIn = await login({ email, password, rememberMe: true });
		return signedIn.error ? answer : signedIn;
	}

	/** Has a new code mailed, once a minute. */
	async askNewCode(): Promise<void> {
		const [email, time] = [this.email, Date.now()];
		if (email === lastRequest.email && time - lastRequest.time < RESEND_LOCK_MS) {
			return showNotice(get(t)('ctx.register.toast.wait'));
		}
		lastRequest = { email, time };
		const answer = await verifyEmail({ email });
		if (answer.statusCode === 429) showNotice(get(t)('ctx.register.toast.wait'));
		else if (answer.error) tellFailure(answer);
		else showNotice(get(t)('ctx.register.toast.new_code_sent'));
	}
}
