/** Pages without header and tab bar, such as sign-in and registration. */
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
