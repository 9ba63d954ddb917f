/** Where the company can be reached, and its pages on the public web site. */
import { PUBLIC_WEB_HOST } from './config.ts';

const site = `https://${PUBLIC_WEB_HOST}`;

export const company = {
	site,
	infoEmail: `info@${PUBLIC_WEB_HOST}`,
	supportEmail: `supporto@${PUBLIC_WEB_HOST}`,
	termsPage: `${site}/support/documentation/terms`,
	privacyPage: `${site}/support/documentation`,
	/** The site leads on to the profile, so that a new one needs no new app. */
	socialPage: (network: 'facebook' | 'instagram' | 'tiktok') => `${site}/social/${network}`
};
