import { goto } from '$app/navigation';
import { get } from 'svelte/store';
import { getQueryParam, syncQueryParams } from '#lib/core/query.ts';
import { confirmEmail } from '#lib/core/api/accounts.ts';
import { deviceInfo, logged, offlineNavigation } from '#lib/core/stores.ts';
import { renewScreens } from '#lib/core/renew-screens.ts';
import { routes } from '#lib/core/routes.ts';

/** Signs in whoever opens the link of a verification mail; who already is signed in decides first. */
export async function followEmailLink(): Promise<void> {
	const email = getQueryParam('email');
	const code = getQueryParam('code');
	if (getQueryParam('action') !== 'verifyEmail' || !email || !code) return;
	if (get(offlineNavigation)) return;
	// A code is a key: it must not stay in the address, where it would be shared or reported.
	syncQueryParams({ action: '', email: '', code: '' });
	if (get(logged)) return goto(routes.verifyEmail({ email, code }));
	const fingerPrint = get(deviceInfo)?.deviceId ?? '';
	const { data, error } = await confirmEmail({ email, code, fingerPrint });
	if (error) return;
	const { letIn } = await import('#lib/accounts/complete-sign-in.ts');
	await letIn(data);
	if (location.pathname === '/home') await renewScreens();
	else await goto(routes.home());
}
