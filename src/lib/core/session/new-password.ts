import { login, logoutSession } from '../api/accounts.ts';
import type { ApiResult } from '../api/request.ts';
import { isPermanentFailure } from '../saving/user-files.ts';

/**
 * What the call that sets an account's password has come to. The service may have done it at an earlier
 * call, whose answer never came: what proved the right to it then is refused now.
 */
export async function orSetBefore(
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
