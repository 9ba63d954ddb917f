import { get } from 'svelte/store';

import * as accounts from '#lib/core/api/accounts.ts';
import type { ApiResult } from '#lib/core/api/request.ts';
import { ValidationError } from '#lib/core/validation-error.svelte.ts';
import { t } from '#lib/core/i18n/i18n.ts';
import { showNotice } from '#lib/core/notice.ts';
import { deviceInfo } from '#lib/core/stores.ts';
import type { SocialProvider } from '#lib/platform/social-sign-in.ts';
import { emailRule, passwordRule, ruleText } from '#lib/core/field-rules.ts';
import { reasonOf } from '#lib/core/saving/error-messages.ts';
import { AccountDetails } from '../account-details.svelte.ts';
import { completeSignIn } from '../complete-sign-in.ts';

/** Google, Facebook or Apple identity without a linked account. */
export interface OutsideIdentity {
	/**
	 * An account with the same e-mail address exists and can be linked ("sync") or can't, or there is none.
	 */
	result: 'sync' | 'cannot_sync' | 'create_or_sync';
	auth: SocialProvider;
	/** Identity token for the service. */
	token: string;
	/** Signs the user in after the account was linked or created. */
	signIn: () => Promise<ApiResult<accounts.SocialLoginResult>>;
}

type Answer = Promise<ApiResult<accounts.LoginResult>>;
type Credentials = Parameters<typeof accounts.linkFacebookLogin>[0];
type NewAccount = Parameters<typeof accounts.createFacebookAccount>[0];

const LINKS: Record<SocialProvider, (body: Credentials) => Answer> = {
	google: ({ token, ...body }) => accounts.linkGoogleLogin({ ...body, idToken: token }),
	facebook: accounts.linkFacebookLogin,
	apple: ({ token, ...body }) => accounts.linkAppleLogin({ ...body, refresh_token: token })
};

const CREATIONS: Record<SocialProvider, (body: NewAccount) => Answer> = {
	google: ({ token, ...body }) => accounts.createGoogleAccount({ ...body, idToken: token }),
	facebook: accounts.createFacebookAccount,
	apple: ({ token, ...body }) => accounts.createAppleAccount({ ...body, refresh_token: token })
};

const LINK_REFUSALS = {
	'AUTH_ERROR.EMAIL_OR_PASSWORD_INCORRECT': 'ctx.settings.sync-account.auth_error'
};

/**
 * Links an identity to an existing account or creates a new one. Only kept in memory: if it could be read
 * from a URL, a stranger could link their identity to the account of anyone who opens the link.
 */
export class OutsideAccount {
	step = $state<'choice' | 'sync_step' | 'create_step'>('choice');
	email = $state('');
	password = $state('');
	emailError = new ValidationError(() => [this.email, this.password]);
	details = new AccountDetails();
	loading = $state(false);
	readonly result: OutsideIdentity['result'];
	#identity: OutsideIdentity;

	constructor(identity: OutsideIdentity) {
		this.#identity = identity;
		this.result = identity.result;
	}

	/** Translation key. */
	get title() {
		return this.result === 'create_or_sync'
			? 'ctx.login.socials.sync_create.title'
			: 'ctx.login.socials.sync.title';
	}

	/** Returns false if there is no previous step. */
	back(): boolean {
		const within = this.step !== 'choice';
		this.step = 'choice';
		this.password = '';
		return within;
	}

	async handleSync(): Promise<void> {
		if (this.loading) return;
		const { email, password } = this;
		this.emailError.begin(ruleText(passwordRule(password) ?? emailRule(email)));
		if (this.emailError.text) return;
		const { auth, token } = this.#identity;
		this.loading = true;
		const answer = await this.#orKnown(LINKS[auth]({ email, password, token }));
		if (!answer.error) await completeSignIn(answer.data);
		else {
			const reason = reasonOf(answer, LINK_REFUSALS) ?? 'ctx.settings.sync-account.be_error';
			this.emailError.text = get(t)(reason);
		}
		this.loading = false;
	}

	async handleSyncCreate(): Promise<void> {
		if (this.loading) return;
		const { details } = this;
		const complete = [details.birthdayFits(false), details.isReady()].every(Boolean);
		if (!complete) return;
		const { auth, token } = this.#identity;
		this.loading = true;
		const answer = await this.#orKnown(
			CREATIONS[auth]({
				...details.fields,
				newsletter: details.newsletter,
				fingerPrint: get(deviceInfo)?.deviceId ?? '',
				token
			})
		);
		if (!answer.error) {
			// Accounts created with Google, Facebook or Apple have no password.
			const user = { ...answer.data.user, hasPassword: false as const };
			await completeSignIn({ ...answer.data, user }, { newAccount: true });
		} else if (answer.data === 'AUTH_ERROR.USERNAME_ALREADY_IN_USE') {
			details.usernameError.text = ruleText('username_already_in_use');
		} else {
			showNotice(get(t)(reasonOf(answer) ?? 'ctx.register.mapped_errors.error_creating_account'));
		}
		this.loading = false;
	}

	/** Signs in if the account is already linked, because the response to an earlier request was lost. */
	async #orKnown(call: Answer): Answer {
		const answer = await call;
		const done = answer.error && answer.data.startsWith('OAUTH_ERROR.ACCOUNT_ALREADY_LINKED');
		const known = done && (await this.#identity.signIn());
		return known && !known.error && known.data.user ? { ...known, data: known.data.user } : answer;
	}
}
