import { ValidationError } from '#lib/core/validation-error.svelte.ts';
import {
	birthdayRule,
	birthdayText,
	ruleText,
	usernameRule,
	type Birthday
} from '#lib/core/field-rules.ts';

/** What a new account has besides the proof of whose it is. */
export class AccountDetails {
	username = $state('');
	usernameError = new ValidationError(() => this.username);
	birthday = $state<Birthday>({ dayValue: '', monthValue: '', yearValue: '' });
	birthdayError = new ValidationError(() => this.birthday);
	friendReferral = $state('');
	/** Whose code that is. */
	referrer = $state('');
	terms = $state(false);
	termsError = $state(false);
	newsletter = $state(false);

	birthdayFits(required: boolean): boolean {
		this.birthdayError.begin(ruleText(birthdayRule(this.birthday, required)));
		return !this.birthdayError.text;
	}

	/** The name can be taken, and the terms are accepted. */
	isReady(): boolean {
		this.usernameError.begin(ruleText(usernameRule(this.username.trim())));
		this.termsError = !this.terms;
		return !this.usernameError.text && this.terms;
	}

	/** For whoever comes back after a reload. */
	toJSON() {
		const { username, birthday, friendReferral, referrer, terms, newsletter } = this;
		return { username, birthday, friendReferral, referrer, terms, newsletter };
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
