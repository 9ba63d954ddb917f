import { getContext, setContext } from 'svelte';
import { derived } from 'svelte/store';
import * as stores from './stores.ts';

const KEY = 'application-root';

/** Svelte context that the root layout provides to all components. */
const appContext = {
	loading: derived(stores.pendingRequests, (count) => count > 0),
	captchaV2: stores.captchaV2,
	captchaV2ExchangeRate: stores.captchaV2ExchangeRate,
	errorCaptcha: stores.errorCaptcha,
	logged: stores.logged,
	squeezeNavbar: stores.squeezeNavbar,
	squeezeSubmenu: stores.squeezeSubmenu,
	actualSubRoute: stores.actualSubRoute,
	mobileNative: stores.mobileNative,
	profileSettings: stores.profileSettings,
	offlineNavigation: stores.offlineNavigation,
	focusOnInput: stores.focusOnInput,
	userSubscription: stores.userSubscription
};

export type AppContext = typeof appContext;

export function publishAppContext(): void {
	setContext(KEY, appContext);
	setContext('reader-root', { browser: true, logged: stores.logged, user: stores.user });
}
export const getAppContext = () => getContext<AppContext | undefined>(KEY) ?? appContext;
