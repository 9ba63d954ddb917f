import type { SocialLogin } from '@capgo/capacitor-social-login';
import { getPlatform, isNative } from './device.ts';

export type SocialProvider = 'google' | 'facebook' | 'apple';

/** The app's IDs at the sign-in providers. */
export interface ProviderIds {
	googleAndroid: string;
	googleIos: string;
	facebookApp: string;
	facebookClient: string;
	apple: string;
}

/** Signs in with an outside provider. Returns the provider's token, or undefined if the user cancels. */
export async function signInAtProvider(
	provider: SocialProvider,
	ids: ProviderIds
): Promise<string | undefined> {
	if (!isNative()) {
		const identity = await simulateSignIn(provider);
		return identity && `${provider}:${identity}`;
	}
	try {
		const plugin = await import('@capgo/capacitor-social-login');
		const token = await REQUEST_TOKEN[provider](plugin.SocialLogin, ids);
		if (token) return token;
	} catch (error) {
		if (isCancelled(error as { code?: string; message: string })) return undefined;
		throw error;
	}
	throw new Error(`${provider} returned no token.`);
}

/**
 * On Android, closing Google's second screen, which asks for the birthday, only has this message. Errors
 * of that screen have the same one, but Google displays them itself.
 */
const isCancelled = ({ code, message }: { code?: string; message: string }) =>
	code === 'USER_CANCELLED' || message.includes('getAuthorizationResultFromIntent');

type Plugin = typeof SocialLogin;

/**
 * Handles the error of a logout when nobody is signed in. Logging out first lets users choose another
 * account.
 */
const ignoreNotSignedIn = () => {};

const REQUEST_TOKEN = {
	async google(plugin: Plugin, { googleAndroid, googleIos }: ProviderIds) {
		await plugin.initialize({
			google: { webClientId: googleAndroid, iOSClientId: googleIos }
		});
		await plugin.logout({ provider: 'google' }).catch(ignoreNotSignedIn);
		const scopes = ['profile', 'email', 'https://www.googleapis.com/auth/user.birthday.read'];
		const { result } = await plugin.login({ provider: 'google', options: { scopes } });
		return result.responseType === 'online' ? result.accessToken?.token : undefined;
	},

	async facebook(plugin: Plugin, { facebookApp, facebookClient }: ProviderIds) {
		await plugin.initialize({
			facebook: { appId: facebookApp, clientToken: facebookClient }
		});
		await plugin.logout({ provider: 'facebook' }).catch(ignoreNotSignedIn);
		const permissions = ['email', 'public_profile'];
		// Limited login, without tracking by Facebook, exists on iOS only. Elsewhere a nonce would suppress
		// the access token.
		const limits = getPlatform() === 'ios' ? { limitedLogin: true, nonce: newNonce() } : {};
		const { result } = await plugin.login({
			provider: 'facebook',
			options: { permissions, ...limits }
		});
		// A limited login returns an ID token instead of an access token.
		return result.accessToken?.token ?? result.idToken;
	},

	/** iOS only: the plugin rejects Apple's sign-in on Android. */
	async apple(plugin: Plugin, { apple }: ProviderIds) {
		// With a redirect URL, the plugin would use up the one-time authorization code itself.
		await plugin.initialize({
			apple: { clientId: apple, redirectUrl: '', useProperTokenExchange: true }
		});
		// Needs no scopes: the plugin always requests e-mail and name.
		const { result } = await plugin.login({
			provider: 'apple',
			options: { nonce: newNonce() }
		});
		return result.authorizationCode;
	}
};

const newNonce = () =>
	Array.from(crypto.getRandomValues(new Uint8Array(16)), (byte) =>
		byte.toString(16).padStart(2, '0')
	).join('');

/** Replaces the provider's sign-in dialogue during development: any e-mail address is accepted. */
function simulateSignIn(provider: SocialProvider): Promise<string | undefined> {
	const dialog = document.createElement('dialog');
	dialog.className =
		'm-auto w-80 rounded-sheet bg-ink p-6 text-on-light shadow-lift backdrop:bg-scrim';
	dialog.innerHTML = `
		<form method="dialog" class="flex flex-col gap-4">
			<h2 class="text-lg capitalize">${provider}</h2>
			<label class="flex flex-col gap-2 text-sm">
				Identità di prova
				<input type="email" required value="ondina@example.com"
					class="h-12 rounded-cover border border-on-light/30 px-3 text-base" />
			</label>
			<div class="flex flex-row-reverse gap-2 font-title font-medium">
				<button value="chosen" class="min-h-11 rounded-full bg-violet-deep px-5 text-ink">Accedi</button>
				<button formnovalidate class="min-h-11 px-4">Annulla</button>
			</div>
		</form>`;
	// Keeps Escape from also closing the app's popups, which listen on the window.
	dialog.addEventListener('keydown', (event) => event.stopPropagation());
	document.body.append(dialog);
	dialog.showModal();
	const leave = () => dialog.close();
	addEventListener('popstate', leave);
	return new Promise((resolve) => {
		dialog.addEventListener('close', () => {
			removeEventListener('popstate', leave);
			dialog.remove();
			resolve(dialog.returnValue ? dialog.querySelector('input')!.value : undefined);
		});
	});
}
