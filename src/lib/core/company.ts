/** Contact data of the company and URLs of its public web site. */
import { PUBLIC_WEB_HOST } from './config.ts';

const site = `https://${PUBLIC_WEB_HOST}`;

export const company = {
	site,
	infoEmail: `info@${PUBLIC_WEB_HOST}`,
	supportEmail: `supporto@${PUBLIC_WEB_HOST}`,
	termsPage: `${site}/support/documentation/terms`,
	privacyPage: `${site}/support/documentation`,
	/**
	 * The web site redirects to the social media profiles, so that they can change without an app update.
	 */
	socialPage: (network: 'facebook' | 'instagram' | 'tiktok') => `${site}/social/${network}`
};
