import { get } from 'svelte/store';

import { t } from '#lib/core/i18n/i18n.ts';
import { birthdayRule, birthdayText, usernameRule, type Birthday } from './field-rules.ts';

/** The text for the first thing that is wrong with a field. */
export const ruleText = (code: string | undefined) =>
	code ? get(t)(`ctx.register.mapped_errors.${code}`) : '';

/** What a new account has besides the proof of whose it is. */
export class AccountDetails {
	username = $state('');
	usernameError = $state('');
	birthday = $state<Birthday>({ dayValue: '', monthValue: '', yearValue: '' });
	birthdayError = $state('');
	friendReferral = $state('');
	/** Whose code that is. */
	referrer = $state('');
	terms = $state(false);
	termsError = $state(false);
	newsletter = $state(false);

	birthdayFits(required: boolean): boolean {
		this.birthdayError = ruleText(birthdayRule(this.birthday, required));
		return !this.birthdayError;
	}

	/** The name can be taken, and the terms are accepted. */
	isReady(): boolean {
		this.usernameError = ruleText(usernameRule(this.username.trim()));
		this.termsError = !this.terms;
		return !this.usernameError && this.terms;
	}

	/** As the service takes them. */
	get fields() {
		return {
			username: this.username.trim(),
			birthday: birthdayText(this.birthday),
			friendReferral: this.friendReferral
		};
	}
}
