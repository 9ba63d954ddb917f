import { ValidationError } from '#lib/core/validation-error.svelte.ts';
import {
	birthdayRule,
	birthdayText,
	ruleText,
	usernameRule,
	type Birthday
} from '#lib/core/field-rules.ts';

/** Input for a new account, except e-mail address and password. */
export class AccountDetails {
	username = $state('');
	usernameError = new ValidationError(() => this.username);
	birthday = $state<Birthday>({ dayValue: '', monthValue: '', yearValue: '' });
	birthdayError = new ValidationError(() => this.birthday);
	friendReferral = $state('');
	/** Username of the friend whose code was entered. */
	referrer = $state('');
	terms = $state(false);
	termsError = $state(false);
	newsletter = $state(false);

	birthdayFits(required: boolean): boolean {
		this.birthdayError.begin(ruleText(birthdayRule(this.birthday, required)));
		return !this.birthdayError.text;
	}

	/** Validates username and terms, and displays errors. */
	isReady(): boolean {
		this.usernameError.begin(ruleText(usernameRule(this.username.trim())));
		this.termsError = !this.terms;
		return !this.usernameError.text && this.terms;
	}

	/** Saved in the tab's storage, so that the input survives a reload. */
	toJSON() {
		const { username, birthday, friendReferral, referrer, terms, newsletter } = this;
		return { username, birthday, friendReferral, referrer, terms, newsletter };
	}

	/** Fields for the request that creates the account. */
	get fields() {
		return {
			username: this.username.trim(),
			birthday: birthdayText(this.birthday),
			friendReferral: this.friendReferral
		};
	}
}
