import { goto } from '$app/navigation';
import { get } from 'svelte/store';

import * as accounts from '#lib/core/api/accounts.ts';
import { t } from '#lib/core/i18n/i18n.ts';
import * as stores from '#lib/core/stores.ts';
import { showGenericError } from '#lib/core/notice.ts';
import { askProvider, type SocialProvider } from '#lib/platform/social-sign-in.ts';
import { showComingSoon } from '#lib/core/coming.ts';
import { routes } from '#lib/core/routes.ts';
import { completeSignIn } from './complete-sign-in.ts';
import { loginErrorKey } from './login-errors.ts';
import { resetSeasonPassFlags } from './session.ts';

/** How long the form stays busy after an answer. */
const BUSY_MS = 1000;

const SOCIAL_LOGINS = {
	google: accounts.loginGoogle,
	facebook: accounts.loginFacebook,
	apple: accounts.loginApple
};

/** The sign-in form of the page or the popup that holds it, and what it does. */
export class LoginFlow {
	/** "mirovale" asks for an account of the partner. */
	loginState = $state<'login' | 'mirovale'>('login');
	// Whoever comes back, from the verification of an address or an ended session, finds it here again.
	email = $state(get(stores.emailToVerify) || (get(stores.user).email ?? ''));
	password = $state('');
	emailError = $state('');
	loadingApi = $state(false);

	constructor() {
		stores.captchaV2.set('');
	}

	open(loginState: LoginFlow['loginState']): void {
		Object.assign(this, { loginState, email: '', password: '', emailError: '' });
	}

	async signIn(): Promise<void> {
		if (this.loadingApi) return;
		if (get(stores.offlineNavigation)) {
			this.emailError = get(t)('ctx.offline.not_logged');
			return;
		}
		this.loadingApi = true;
		void resetSeasonPassFlags();
		const partner = this.loginState === 'mirovale';
		const { email, password } = this;
		const login = partner ? accounts.loginMirovale : accounts.login;
		const answer = await login({ email, password, rememberMe: true });
		setTimeout(() => (this.loadingApi = false), BUSY_MS);

		if (!answer.error) return completeSignIn(answer.data);
		if (answer.data === 'AUTH_ERROR.EMAIL_NOT_VERIFIED') {
			stores.emailToVerify.set(email);
			return goto(routes.verifyAccount(), { replace: true });
		}
		const key = loginErrorKey(answer, partner);
		if (key) this.emailError = get(t)(key);
		else showGenericError();
	}

	async signInWith(provider: SocialProvider): Promise<void> {
		try {
			// The provider shows a screen of its own meanwhile, and may never answer.
			const proof = await askProvider(provider);
			if (!proof) return;
			stores.loadingOverlay.set(true);
			const { data, error } = await SOCIAL_LOGINS[provider](proof);
			if (error) return showGenericError();
			// An identity without an account would now be joined to one, or given one.
			if (!data.user) return showComingSoon();
			void resetSeasonPassFlags();
			await completeSignIn(data.user);
		} catch {
			showGenericError();
		} finally {
			stores.loadingOverlay.set(false);
		}
	}
}
