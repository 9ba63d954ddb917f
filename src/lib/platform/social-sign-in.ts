import type { SocialLogin } from '@capgo/capacitor-social-login';
import { getPlatform, isNative } from './device.ts';

export type SocialProvider = 'google' | 'facebook' | 'apple';

/** What the providers know the app by. */
export interface ProviderIds {
	googleAndroid: string;
	googleIos: string;
	facebookApp: string;
	facebookClient: string;
	apple: string;
}

/** Lets the user sign in with an outside provider and answers its proof, or nothing when they give up. */
export async function signInAtProvider(
	provider: SocialProvider,
	ids: ProviderIds
): Promise<string | undefined> {
	if (!isNative()) {
		const identity = await askInBrowser(provider);
		return identity && `${provider}:${identity}`;
	}
	try {
		const plugin = await import('@capgo/capacitor-social-login');
		const proof = await ASK_ON_PHONE[provider](plugin.SocialLogin, ids);
		if (proof) return proof;
	} catch (error) {
		if ((error as { code?: string }).code === 'USER_CANCELLED') return undefined;
		throw error;
	}
	throw new Error(`${provider} gave no proof.`);
}

type Plugin = typeof SocialLogin;

/** Signing out first lets the user choose the identity again; it fails when nobody is signed in. */
const isSignedOut = () => {};

const ASK_ON_PHONE = {
	async google(plugin: Plugin, { googleAndroid, googleIos }: ProviderIds) {
		await plugin.initialize({
			google: { webClientId: googleAndroid, iOSClientId: googleIos }
		});
		await plugin.logout({ provider: 'google' }).catch(isSignedOut);
		const scopes = ['profile', 'email', 'https://www.googleapis.com/auth/user.birthday.read'];
		const { result } = await plugin.login({ provider: 'google', options: { scopes } });
		return result.responseType === 'online' ? result.accessToken?.token : undefined;
	},

	async facebook(plugin: Plugin, { facebookApp, facebookClient }: ProviderIds) {
		await plugin.initialize({
			facebook: { appId: facebookApp, clientToken: facebookClient }
		});
		await plugin.logout({ provider: 'facebook' }).catch(isSignedOut);
		const permissions = ['email', 'public_profile'];
		// Only iPhones limit what Facebook learns; elsewhere a nonce would keep the access token back.
		const limits = getPlatform() === 'ios' ? { limitedLogin: true, nonce: newNonce() } : {};
		const { result } = await plugin.login({
			provider: 'facebook',
			options: { permissions, ...limits }
		});
		// That of a limited sign-in stands in the place of the access token.
		return result.accessToken?.token ?? result.idToken;
	},

	/** On iPhones alone: Android has no such sign-in, and the plugin refuses there. */
	async apple(plugin: Plugin, { apple }: ProviderIds) {
		// With an address to lead back to, the plugin would spend the code itself.
		await plugin.initialize({
			apple: { clientId: apple, redirectUrl: '', useProperTokenExchange: true }
		});
		// It asks for e-mail and name by itself.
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

/** Stands in for the provider's own dialogue during development: any address is an identity. */
function askInBrowser(provider: SocialProvider): Promise<string | undefined> {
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
	// The popups below listen for keys on the window.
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
