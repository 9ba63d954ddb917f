import { signInAtProvider, type SocialProvider } from '#lib/platform/social-sign-in.ts';
import * as config from '../config.ts';

/**
 * Opens the sign-in of Google, Facebook or Apple. Returns the identity token, or undefined if cancelled.
 */
export const requestIdentity = (provider: SocialProvider) =>
	signInAtProvider(provider, {
		googleAndroid: config.PUBLIC_GOOGLE_ANDROID_CLIENT_ID,
		googleIos: config.PUBLIC_GOOGLE_IOS_CLIENT_ID,
		facebookApp: config.PUBLIC_FACEBOOK_APP_ID,
		facebookClient: config.PUBLIC_FACEBOOK_CLIENT_TOKEN,
		apple: config.PUBLIC_APP_BUNDLE_ID
	});
