/**
 * What is fixed for a build. Each value that is read from `import.meta.env` can be set in `.env` under
 * the same name; without it the app talks to the stand-in service of this repository. Named whole, each
 * is written into the build as it is, and what it turns off is left out.
 */
// The stand-in runs beside the page, so that another device on the network reaches it too.
const HOST =
	import.meta.env.PUBLIC_SERVICE_HOST ??
	`http://${globalThis.location?.hostname ?? 'localhost'}:${import.meta.env.PUBLIC_SERVICE_PORT ?? 4400}`;

export const PUBLIC_API_URL: string = import.meta.env.PUBLIC_API_URL ?? `${HOST}/main/v1`;
export const PUBLIC_SOCIAL_URL: string = import.meta.env.PUBLIC_SOCIAL_URL ?? `${HOST}/social/v1`;
export const PUBLIC_PANIC_MODE_URL: string =
	import.meta.env.PUBLIC_PANIC_MODE_URL ?? `${HOST}/panicMode/maintenance.json`;
export const PUBLIC_CDN_URL: string = import.meta.env.PUBLIC_CDN_URL ?? HOST;
export const PUBLIC_WEB_HOST: string = import.meta.env.PUBLIC_WEB_HOST ?? 'vorlan.example';

/** Where staffers work; they get no link to it when empty. */
export const PUBLIC_STAFF_AREA_URL: string = import.meta.env.PUBLIC_STAFF_AREA_URL ?? '';

/** Where crashes are reported; nowhere when empty. */
export const PUBLIC_CRASH_REPORT_URL: string = import.meta.env.PUBLIC_CRASH_REPORT_URL ?? '';

export const PUBLIC_APP_VERSION = '02.00.05';
export const PUBLIC_APP_BUILD = '0004';
export const PUBLIC_APP_STORE_ID: string = import.meta.env.PUBLIC_APP_STORE_ID ?? '1000000001';
export const PUBLIC_RECAPTCHA_SITE_KEY: string =
	import.meta.env.PUBLIC_RECAPTCHA_SITE_KEY ?? 'stand-in-site-key-0000000000000000000000';

/** Where recordings of what a page shows are sent, and for which project; none are made when empty. */
export const PUBLIC_SESSION_RECORDING_URL: string =
	import.meta.env.PUBLIC_SESSION_RECORDING_URL ?? '';
export const PUBLIC_SESSION_RECORDING_KEY: string =
	import.meta.env.PUBLIC_SESSION_RECORDING_KEY ?? '';

// What those who sign users in know the app by.
export const PUBLIC_APP_BUNDLE_ID: string =
	import.meta.env.PUBLIC_APP_BUNDLE_ID ?? 'example.vorlan.app';
export const PUBLIC_APPLE_REDIRECT_URI = `${PUBLIC_API_URL}/authentications/oauth/apple`;
export const PUBLIC_GOOGLE_WEB_CLIENT_ID: string =
	import.meta.env.PUBLIC_GOOGLE_WEB_CLIENT_ID ??
	'000000000000-standinweb0000000000000000000000.apps.googleusercontent.com';
export const PUBLIC_GOOGLE_ANDROID_CLIENT_ID: string =
	import.meta.env.PUBLIC_GOOGLE_ANDROID_CLIENT_ID ?? PUBLIC_GOOGLE_WEB_CLIENT_ID;
export const PUBLIC_GOOGLE_IOS_CLIENT_ID: string =
	import.meta.env.PUBLIC_GOOGLE_IOS_CLIENT_ID ??
	'000000000000-standinios0000000000000000000000.apps.googleusercontent.com';
export const PUBLIC_FACEBOOK_APP_ID: string =
	import.meta.env.PUBLIC_FACEBOOK_APP_ID ?? '0000000000000000';
/** No secret: it tells which app asks. */
export const PUBLIC_FACEBOOK_CLIENT_TOKEN: string =
	import.meta.env.PUBLIC_FACEBOOK_CLIENT_TOKEN ?? '00000000000000000000000000000000';

/** The discussion that holds the posts of the general board. */
export const GENERAL_BOARD_DISCUSSION_ID: string =
	import.meta.env.PUBLIC_GENERAL_BOARD_DISCUSSION_ID ?? 'general-board';
/** Stands for it where a series would be named. */
export const GENERAL_BOARD = 'board#general';
