import { get } from 'svelte/store';

import { season } from '#lib/comics/season/season.svelte.ts';
import { login, loginMirovale } from '#lib/core/api/accounts.ts';
import { ValidationError } from '#lib/core/validation-error.svelte.ts';
import { t } from '#lib/core/i18n/i18n.ts';
import { routes } from '#lib/core/routes.ts';
import * as stores from '#lib/core/stores.ts';
import type { SocialProvider } from '#lib/platform/social-sign-in.ts';
import { explain } from '#lib/core/saving/error-messages.ts';
import { openAccountPage, pageBelow } from '#lib/core/history/account-pages.ts';
import { signOut } from '#lib/core/session/sign-out.ts';
import { completeSignIn } from '../complete-sign-in.ts';
import { awaitCode } from '../email-code/email-code.svelte.ts';
import { EmailForm } from '../email-form.svelte.ts';
import type { OutsideAccount } from '../providers/outside-account.svelte.ts';
import { signInWith } from '../providers/sign-in-with.ts';
import { LOGIN_REFUSALS, PARTNER_REFUSALS } from '../refusals.ts';

/** Minimum duration in ms of the loading state. */
const BUSY_MS = 1000;

/** State of the sign-in form, on the page and in the popup. */
export class LoginFlow extends EmailForm {
	/** "mirovale" displays the form for a Mirovale account. */
	loginState = $state<'login' | 'mirovale'>('login');
	/** Google, Facebook or Apple identity without a linked account. Replaces the sign-in form. */
	outside = $state.raw<OutsideAccount>();
	password = $state('');
	emailError = new ValidationError(() => [this.email, this.password]);
	loadingApi = $state(false);

	constructor() {
		super();
		stores.captchaV2.set('');
	}

	open(loginState: LoginFlow['loginState']): void {
		Object.assign(this, { loginState, email: '', password: '' });
		this.emailError.begin();
	}

	/** Opening another account page after the session has expired signs the user out. */
	openPage(page: typeof routes.register): Promise<void> {
		if (!get(stores.forceLogout)) return openAccountPage(page());
		return signOut(page({ email: this.email, returnTo: pageBelow() }));
	}

	async signIn(): Promise<void> {
		if (this.loadingApi) return;
		this.emailError.begin(get(stores.offlineNavigation) ? get(t)('ctx.offline.not_logged') : '');
		if (this.emailError.text) return;
		this.loadingApi = true;
		season.resetSeasonPassFlags();
		const partner = this.loginState === 'mirovale';
		const { email, password } = this;
		const answer = await (partner ? loginMirovale : login)({ email, password, rememberMe: true });
		setTimeout(() => (this.loadingApi = false), BUSY_MS);

		if (!answer.error) return completeSignIn(answer.data);
		if (answer.data === 'AUTH_ERROR.EMAIL_NOT_VERIFIED') {
			awaitCode(email);
			return this.openPage(routes.verifyAccount);
		}
		this.emailError.text = explain(answer, partner ? PARTNER_REFUSALS : LOGIN_REFUSALS);
	}

	async signInWith(provider: SocialProvider): Promise<void> {
		this.outside = await signInWith(provider);
	}
}
