import { get } from 'svelte/store';

import { season } from '#lib/comics/season/season.svelte.ts';
import * as accounts from '#lib/core/api/accounts.ts';
import { showGenericError } from '#lib/core/notice.ts';
import { loadingOverlay, logged } from '#lib/core/stores.ts';
import { requestIdentity } from '#lib/core/session/outside-identity.ts';
import { showFailure } from '#lib/core/saving/error-messages.ts';
import type { SocialProvider } from '#lib/platform/social-sign-in.ts';
import { completeSignIn } from '../complete-sign-in.ts';
import { OutsideAccount } from './outside-account.svelte.ts';

const LOGINS = {
	google: accounts.loginGoogle,
	facebook: accounts.loginFacebook,
	apple: accounts.loginApple
};

/** Signs in with Google, Facebook or Apple. Returns the identity if it has no linked account yet. */
export async function signInWith(auth: SocialProvider): Promise<OutsideAccount | undefined> {
	const session = get(logged);
	try {
		// The provider opens its own window. If the user closes it, the promise may never settle.
		const proof = await requestIdentity(auth);
		if (!proof) return undefined;
		loadingOverlay.set(true);
		const signIn = () => LOGINS[auth](proof);
		const answer = await signIn();
		if (answer.error) return void showFailure(answer);
		const { result, user, refresh_token } = answer.data;
		if (result !== 'logged') {
			return new OutsideAccount({ result, auth, token: refresh_token ?? proof, signIn });
		}
		if (!user) return void showGenericError();
		// The user may have signed in with a password in the meantime.
		if (get(logged) !== session) return undefined;
		season.resetSeasonPassFlags();
		await completeSignIn(user);
	} catch {
		showGenericError();
	} finally {
		loadingOverlay.set(false);
	}
	return undefined;
}
