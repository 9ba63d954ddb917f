/**
 * Build-time configuration. Values from `import.meta.env` can be set in `.env`; the defaults use the
 * stand-in service. Each variable is written out in full, so that Vite inlines it and removes disabled
 * code.
 */

/** The app appends paths such as "/users". */
const withoutSlash = (url: string | undefined) => url?.replace(/\/+$/, '');

// Uses the page's host name, so that other devices in the local network reach the stand-in service as
// well.
const HOST =
	withoutSlash(import.meta.env.PUBLIC_SERVICE_HOST) ??
	`http://${globalThis.location?.hostname ?? 'localhost'}:${import.meta.env.PUBLIC_SERVICE_PORT ?? 4400}`;

export const PUBLIC_API_URL: string =
	withoutSlash(import.meta.env.PUBLIC_API_URL) ?? `${HOST}/main/v1`;
export const PUBLIC_SOCIAL_URL: string =
	withoutSlash(import.meta.env.PUBLIC_SOCIAL_URL) ?? `${HOST}/social/v1`;
export const PUBLIC_PANIC_MODE_URL: string =
	import.meta.env.PUBLIC_PANIC_MODE_URL ?? `${HOST}/panicMode/maintenance.json`;
export const PUBLIC_CDN_URL: string = withoutSlash(import.meta.env.PUBLIC_CDN_URL) ?? HOST;
export const PUBLIC_WEB_HOST: string = import.meta.env.PUBLIC_WEB_HOST ?? 'vorlan.example';

/** URL of the staff area. The link to it is hidden if empty. */
export const PUBLIC_STAFF_AREA_URL: string = import.meta.env.PUBLIC_STAFF_AREA_URL ?? '';

/** Endpoint for crash reports. Nothing is reported if empty. */
export const PUBLIC_CRASH_REPORT_URL: string = import.meta.env.PUBLIC_CRASH_REPORT_URL ?? '';

export const PUBLIC_APP_VERSION = '02.00.05';
export const PUBLIC_APP_BUILD = '0004';
export const PUBLIC_APP_STORE_ID: string = import.meta.env.PUBLIC_APP_STORE_ID ?? '1000000001';
export const PUBLIC_RECAPTCHA_SITE_KEY: string =
	import.meta.env.PUBLIC_RECAPTCHA_SITE_KEY ?? 'stand-in-site-key-0000000000000000000000';

/** Endpoint and project key for session recordings. Nothing is recorded if empty. */
export const PUBLIC_SESSION_RECORDING_URL: string =
	import.meta.env.PUBLIC_SESSION_RECORDING_URL ?? '';
export const PUBLIC_SESSION_RECORDING_KEY: string =
	import.meta.env.PUBLIC_SESSION_RECORDING_KEY ?? '';

// ID of the app at Apple.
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
/** Sent to Facebook with the app ID. Not a secret. */
export const PUBLIC_FACEBOOK_CLIENT_TOKEN: string =
	import.meta.env.PUBLIC_FACEBOOK_CLIENT_TOKEN ?? '00000000000000000000000000000000';

/** ID of the discussion that contains the posts of the general board. */
export const GENERAL_BOARD_DISCUSSION_ID: string =
	import.meta.env.PUBLIC_GENERAL_BOARD_DISCUSSION_ID ?? 'general-board';
/** Used in place of a series' path name for posts of the general board. */
export const GENERAL_BOARD = 'board#general';
