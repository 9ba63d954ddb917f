import { goto } from '$app/navigation';
import { get } from 'svelte/store';
import { getQueryParam, syncQueryParams } from '#lib/core/history/query.ts';
import { confirmEmail } from '#lib/core/api/accounts.ts';
import { deviceInfo, emailToVerify, logged, offlineNavigation } from '#lib/core/stores.ts';
import { routes } from '#lib/core/routes.ts';

/**
 * Handles the link in a verification e-mail. Signs the user in if they have registered on this device;
 * otherwise they have to confirm, because a stranger could have sent them the link to their own account.
 */
export async function followEmailLink(): Promise<void> {
	const email = getQueryParam('email');
	const code = getQueryParam('code');
	if (getQueryParam('action') !== 'verifyEmail' || !email || !code) return;
	if (get(offlineNavigation)) return;
	// Removes the code from the URL, where it could be shared or logged.
	syncQueryParams({ action: '', email: '', code: '' });
	if (get(logged) || email !== get(emailToVerify)) return goto(routes.verifyEmail({ email, code }));
	const fingerPrint = get(deviceInfo)?.deviceId ?? '';
	const answer = await confirmEmail({ email, code, fingerPrint });
	// The verification page retries and displays the error.
	if (answer.error) return goto(routes.verifyEmail({ email, code, autosend: 'true' }));
	const { completeSignIn } = await import('#lib/accounts/complete-sign-in.ts');
	await completeSignIn(answer.data, { newAccount: true, byLink: true });
}
