/** Pages on the way into the app: neither the header nor the tab bar leads away from them. */
export const BARE_PAGES = [
	'register',
	'login',
	'forgot-password',
	'contact-us',
	'welcome',
	'onboarding',
	'recovery-account',
	'verify-account'
];
