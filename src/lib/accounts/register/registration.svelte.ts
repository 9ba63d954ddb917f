import { get } from 'svelte/store';

import { checkRegisterEmail, login, register } from '#lib/core/api/accounts.ts';
import type { ApiResult, Failure } from '#lib/core/api/request.ts';
import { ValidationError } from '#lib/core/validation-error.svelte.ts';
import { t } from '#lib/core/i18n/i18n.ts';
import { deviceInfo, emailToVerify, logged } from '#lib/core/stores.ts';
import { routes } from '#lib/core/routes.ts';
import { isPermanentFailure } from '#lib/core/saving/user-files.ts';
import { openAccountPage } from '#lib/core/history/account-pages.ts';
import type { PickedFile } from '#lib/kit/buttons/UploadButton.svelte';
import { emailRule, passwordRule, ruleText } from '#lib/core/field-rules.ts';
import { explain, showFailure } from '#lib/core/saving/error-messages.ts';
import { tabStorage } from '#lib/platform/tab-storage.ts';
import { AccountDetails } from '../account-details.svelte.ts';
import { awaitCode } from '../email-code/email-code.svelte.ts';
import { EmailForm } from '../email-form.svelte.ts';
import { REGISTRATION_KEY } from '../session.ts';
import { completeProfile, savePendingProfile } from './complete-profile.ts';

export type RegisterStep = 'email_social' | 'password_birthday' | 'username' | 'code';

const STEP_BEFORE: Partial<Record<RegisterStep, RegisterStep>> = {
	password_birthday: 'email_social',
	username: 'password_birthday',
	code: 'email_social'
};

/** State of the registration, from the e-mail address to the verification code. */
export class Registration extends EmailForm {
	/** Continues with the code if an account is waiting for its verification. */
	currentStep = $state<RegisterStep>(get(emailToVerify) ? 'code' : 'email_social');
	emailError = new ValidationError(() => this.email);
	password = $state('');
	passwordError = new ValidationError(() => this.password);
	profileImage = $state.raw<PickedFile>();
	details = new AccountDetails();
	loadingApi = $state(false);
	/**
	 * Address and username of the last registration request. Its account may exist even if the response was
	 * lost.
	 */
	made = { email: '', username: '' };

	constructor() {
		super();
		if (this.currentStep === 'code') this.email = get(emailToVerify);
	}

	/** Saved in the tab's storage for a reload, without password and picture. */
	toJSON() {
		const { currentStep, email, details, made } = this;
		return { currentStep, email, details, made };
	}

	restore({ details, currentStep, ...kept }: ReturnType<Registration['toJSON']>): void {
		Object.assign(this, kept);
		Object.assign(this.details, details);
		this.currentStep = currentStep === 'username' ? 'password_birthday' : currentStep;
	}

	/** Returns false if there is no previous step. */
	back(): boolean {
		const before = STEP_BEFORE[this.currentStep];
		if (before) this.currentStep = before;
		return before !== undefined;
	}

	async checkEmail(): Promise<void> {
		if (this.loadingApi) return;
		this.emailError.begin(ruleText(emailRule(this.email)));
		if (this.emailError.text) return;
		if (this.email === get(emailToVerify)) {
			this.currentStep = 'code';
			return;
		}
		this.loadingApi = true;
		const answer = await checkRegisterEmail(this.email);
		this.loadingApi = false;
		if (!answer.error) this.currentStep = 'password_birthday';
		else if (isPermanentFailure(answer))
			this.emailError.text = ruleText('email_already_registered');
		else this.emailError.text = explain(answer);
	}

	checkPassword(): void {
		this.passwordError.begin(ruleText(passwordRule(this.password)));
		const birthdayFits = this.details.birthdayFits(get(deviceInfo)?.platform !== 'ios');
		if (!this.passwordError.text && birthdayFits) this.currentStep = 'username';
	}

	async submit(): Promise<void> {
		if (this.loadingApi || !this.details.isReady()) return;
		this.emailError.begin();
		this.passwordError.begin();
		const { email, profileImage } = this;
		const { newsletter, fields } = this.details;
		this.loadingApi = true;
		const answer = await register({ ...fields, email, password: this.password.trim(), code: '' });
		const isMade = !answer.error || (await this.#isOwn(answer));
		const pending = isMade && (await savePendingProfile(email, { profileImage, newsletter }));
		this.loadingApi = false;
		if (answer.error && !isMade) return this.#explain(answer);
		this.made = { email, username: fields.username };
		if (!answer.error && pending && pending.profileImage) {
			// The pending file is named after the entered address, which the response may lack.
			const { user, jwt } = answer.data;
			void completeProfile({ user: { ...user, email }, jwt }, pending);
		}
		awaitCode(email);
		// Restores the registered address, because the user may have changed the input during the request.
		this.email = email;
		this.currentStep = 'code';
	}

	/**
	 * Whether the existing account was created by this registration: browsers repeat a request if the
	 * connection breaks.
	 */
	async #isOwn({ data }: ApiResult): Promise<boolean> {
		if (data !== 'AUTH_ERROR.EMAIL_ALREADY_IN_USE') return false;
		const { email, password } = this;
		if (this.made.email === email) return true;
		const known = await login({ email, password: password.trim(), rememberMe: true });
		return known.data === 'AUTH_ERROR.EMAIL_NOT_VERIFIED';
	}

	/**
	 * Whether the username belongs to the account that this registration has created for a mistyped
	 * address.
	 */
	#isOwnName = () =>
		this.made.username === this.details.fields.username && this.made.email !== this.email;

	/** Displays the error at its field, which may belong to a previous step. */
	#explain(answer: Failure): void {
		switch (answer.data) {
			case 'AUTH_ERROR.EMAIL_ALREADY_IN_USE':
				this.emailError.text = ruleText('email_already_registered');
				break;
			case 'AUTH_ERROR.PASSWORD_PATTERN_INCORRECT':
				this.passwordError.text = ruleText('password_format_invalid');
				break;
			case 'AUTH_ERROR.USERNAME_ALREADY_IN_USE':
				this.details.usernameError.text = this.#isOwnName()
					? get(t)('ctx.register.mapped_errors.username_own', this.made)
					: ruleText('username_already_in_use');
				break;
			default:
				this.made = { email: this.email, username: this.details.fields.username };
				showFailure(answer);
		}
	}
}

let draft: Registration | undefined;
// Removes the password from memory after the sign-in.
logged.subscribe((session) => {
	if (session) draft = undefined;
});

/**
 * Returns the current registration, which is kept while the user visits other pages and after a reload.
 */
export function continueRegistration(): Registration {
	if (!draft) {
		draft = new Registration();
		const kept = tabStorage.get<ReturnType<Registration['toJSON']>>(REGISTRATION_KEY);
		// The code step is over if the address was verified in another browser tab.
		const isOver = kept?.currentStep === 'code' && kept.email !== get(emailToVerify);
		if (kept && !isOver) draft.restore(kept);
	} else if (draft.currentStep === 'email_social') {
		draft.prefill();
		draft.emailError.begin();
	}
	return draft;
}

export const saveRegistration = (registration: Registration) =>
	tabStorage.set(REGISTRATION_KEY, registration);

/** Returns to the first step to correct a mistyped address. */
export function mendAddress(email: string): void {
	const registration = continueRegistration();
	registration.email = email;
	registration.currentStep = 'email_social';
	if (location.pathname !== routes.register()) void openAccountPage(routes.register());
}
