import { get } from 'svelte/store';

import { checkRegisterEmail, register } from '#lib/core/api/accounts.ts';
import type { ApiResult } from '#lib/core/api/request.ts';
import { deviceInfo, emailToVerify, logged } from '#lib/core/stores.ts';
import { isRefusal } from '#lib/core/waiting.ts';
import type { PickedFile } from '#lib/kit/buttons/UploadButton.svelte';
import { emailRule, passwordRule, ruleText } from '#lib/core/field-rules.ts';
import { explain, tellFailure } from '#lib/core/refusals.ts';
import { AccountDetails } from '../account-details.svelte.ts';
import { awaitCode, EmailCode } from '../email-code/email-code.svelte.ts';
import { completeProfile } from './complete-profile.ts';

export type RegisterStep = 'email_social' | 'password_birthday' | 'username' | 'code';

const STEP_BEFORE: Partial<Record<RegisterStep, RegisterStep>> = {
	password_birthday: 'email_social',
	username: 'password_birthday',
	code: 'email_social'
};

/** Creates an account, step by step, until the mailed code lets its owner in. */
export class Registration {
	/** Whoever left before the code came goes on with it. */
	currentStep = $state<RegisterStep>(get(emailToVerify) ? 'code' : 'email_social');
	email = $state(get(emailToVerify));
	emailError = $state('');
	password = $state('');
	passwordError = $state('');
	profileImage = $state.raw<PickedFile>();
	details = new AccountDetails();
	emailCode = new EmailCode(
		() => this.email,
		() => this.password.trim()
	);
	loadingApi = $state(false);
	/** The service may have made this account, though its answer never came. */
	#unsure = '';

	/** Tells whether there was a step to go back to. */
	back(): boolean {
		const before = STEP_BEFORE[this.currentStep];
		if (before) this.currentStep = before;
		return before !== undefined;
	}

	async checkEmail(): Promise<void> {
		this.emailError = ruleText(emailRule(this.email));
		if (this.emailError || this.loadingApi) return;
		if (this.email === get(emailToVerify)) {
			this.currentStep = 'code';
			return;
		}
		this.loadingApi = true;
		const answer = await checkRegisterEmail(this.email);
		this.loadingApi = false;
		if (!answer.error) this.currentStep = 'password_birthday';
		else if (isRefusal(answer)) this.emailError = ruleText('email_already_registered');
		else this.emailError = explain(answer);
	}

	checkPassword(): void {
		this.passwordError = ruleText(passwordRule(this.password));
		const birthdayFits = this.details.birthdayFits(get(deviceInfo)?.platform !== 'ios');
		if (!this.passwordError && birthdayFits) this.currentStep = 'username';
	}

	async submit(): Promise<void> {
		if (!this.details.isReady() || this.loadingApi) return;
		const { email, profileImage } = this;
		const { newsletter, fields } = this.details;
		this.loadingApi = true;
		const answer = await register({ ...fields, email, password: this.password.trim(), code: '' });
		this.loadingApi = false;
		if (answer.error && !this.#isOwn(answer)) return this.#explain(answer);
		if (!answer.error) void completeProfile(answer.data, { profileImage, newsletter });
		awaitCode(email);
		this.currentStep = 'code';
	}

	#isOwn = ({ data }: ApiResult) =>
		data === 'AUTH_ERROR.EMAIL_ALREADY_IN_USE' && this.#unsure === this.email;

	/** Each field tells of its own fault, also those of earlier steps. */
	#explain(answer: Extract<ApiResult, { error: true }>): void {
		switch (answer.data) {
			case 'AUTH_ERROR.EMAIL_ALREADY_IN_USE':
				this.emailError = ruleText('email_already_registered');
				break;
			case 'AUTH_ERROR.PASSWORD_PATTERN_INCORRECT':
				this.passwordError = ruleText('password_format_invalid');
				break;
			case 'AUTH_ERROR.USERNAME_ALREADY_IN_USE':
				this.details.usernameError = ruleText('username_already_in_use');
				break;
			default:
				this.#unsure = this.email;
				tellFailure(answer);
		}
	}
}

let draft: Registration | undefined;
// A password stays no longer than it is needed.
logged.subscribe((session) => {
	if (session) draft = undefined;
});

/** What was typed is there again for whoever looks at another page meanwhile. */
export const continueRegistration = () => (draft ??= new Registration());
