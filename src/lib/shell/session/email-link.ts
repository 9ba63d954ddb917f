import { goto } from '$app/navigation';
import { get } from 'svelte/store';
import { getQueryParam, syncQueryParams } from '#lib/core/history/query.ts';
import { confirmEmail } from '#lib/core/api/accounts.ts';
import { deviceInfo, emailToVerify, logged, offlineNavigation } from '#lib/core/stores.ts';
import { routes } from '#lib/core/routes.ts';

/**
 * Signs in whoever opens the link of a verification mail on the device on which they have registered.
 * Anybody else decides first: the account may be a stranger's, who has sent them the link.
 */
export async function followEmailLink(): Promise<void> {
	const email = getQueryParam('email');
	const code = getQueryParam('code');
	if (getQueryParam('action') !== 'verifyEmail' || !email || !code) return;
	if (get(offlineNavigation)) return;
	// A code is a key: it must not stay in the address, where it would be shared or reported.
	syncQueryParams({ action: '', email: '', code: '' });
	if (get(logged) || email !== get(emailToVerify)) return goto(routes.verifyEmail({ email, code }));
	const fingerPrint = get(deviceInfo)?.deviceId ?? '';
	const answer = await confirmEmail({ email, code, fingerPrint });
	// That page tries once more, and says what is wrong.
	if (answer.error) return goto(routes.verifyEmail({ email, code, autosend: 'true' }));
	const { completeSignIn } = await import('#lib/accounts/complete-sign-in.ts');
	await completeSignIn(answer.data, { newAccount: true, byLink: true });
}
