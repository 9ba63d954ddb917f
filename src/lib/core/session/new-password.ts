import { login, logoutSession } from '../api/accounts.ts';
import type { ApiResult } from '../api/request.ts';
import { isPermanentFailure } from '../saving/user-files.ts';

/**
 * Interprets the response to setting a password. If an earlier response was lost, the password may
 * already be set, and the service rejects the used code. Signing in with the new password shows whether
 * it is set.
 */
export async function orAlreadySet(
	call: Promise<ApiResult>,
	account: { email: string; password: string }
): Promise<ApiResult> {
	const answer = await call;
	if (!isPermanentFailure(answer)) return answer;
	const known = await login({ ...account, rememberMe: false });
	if (known.error) return answer;
	void logoutSession(known.data);
	return known;
}
