import type { User } from '../records.ts';
import { AS_GUEST, asRecord, convert } from './responses.ts';
import { apiDelete, apiGet, apiPost, apiUpdate, READ_LIMIT_MS, type ApiResult } from './request.ts';
import { toUser, type RawUser } from './shapes.ts';

/** Response of all sign-in endpoints. */
export interface LoginResult {
	user: User;
	/** Session token. */
	jwt: string;
	/** Whether the user has completed the welcome screens. */
	welcome?: boolean;
}

export interface SocialLoginResult {
	/**
	 * Whether the Google, Facebook or Apple identity belongs to an account ("logged"), can be linked to
	 * one, or needs a new one.
	 */
	result: 'logged' | 'sync' | 'cannot_sync' | 'create_or_sync';
	user?: LoginResult;
	/** Apple's token for the following request, which links or creates the account. */
	refresh_token?: string;
}

interface Credentials {
	email: string;
	password: string;
}

interface NewAccount {
	username: string;
	newsletter: boolean;
	/** "YYYY-MM-DD". */
	birthday?: string;
	friendReferral?: string;
	fingerPrint: string;
}

type RawLogin = Omit<LoginResult, 'user'> & { user: RawUser };

const toLogin = (login: RawLogin): LoginResult => ({ ...login, user: toUser(login.user) });

async function signIn<Body extends object & { password?: string }>(
	path: string,
	body: Body
): Promise<ApiResult<LoginResult>> {
	const answer = await convert(
		apiPost<RawLogin>(path, { params: AS_GUEST, body, limit: READ_LIMIT_MS }),
		toLogin
	);
	// Retries without spaces: the form for new passwords removes them, but older passwords may contain
	// some.
	const password = body.password?.replaceAll(' ', '');
	const isWrong = answer.error && answer.data === 'AUTH_ERROR.EMAIL_OR_PASSWORD_INCORRECT';
	return isWrong && password !== body.password ? signIn(path, { ...body, password }) : answer;
}

const socialSignIn = (
	path: string,
	{ query, body }: { query?: object; body?: object }
): Promise<ApiResult<SocialLoginResult>> =>
	convert(
		apiPost<Omit<SocialLoginResult, 'user'> & { user?: RawLogin }>(path, {
			params: { ...AS_GUEST, ...query },
			body,
			limit: READ_LIMIT_MS
		}),
		({ user, ...answer }) => ({ ...answer, user: user?.jwt ? toLogin(user) : undefined })
	);

const post = <T>(path: string, body: object) => apiPost<T>(path, { params: AS_GUEST, body });

export const login = (body: Credentials & { rememberMe: boolean }) =>
	signIn('/authentications/login', body);
export const loginMirovale = (body: Credentials & { rememberMe: boolean }) =>
	signIn('/authentications/login/mirovale', body);
export const loginGoogle = (token: string) =>
	socialSignIn('/authentications/login/google', { query: { token } });
export const loginFacebook = (token: string) =>
	socialSignIn('/authentications/login/facebook', { query: { token } });
export const loginApple = (code: string) =>
	socialSignIn('/authentications/login/apple', { body: { code } });

/** Signs in with the password of an existing account and links the Google identity to it. */
export const linkGoogleLogin = ({ idToken, ...body }: Credentials & { idToken: string }) =>
	signIn('/authentications/link/google', { ...body, token: idToken });
export const linkFacebookLogin = (body: Credentials & { token: string }) =>
	signIn('/authentications/link/facebook', body);
export const linkAppleLogin = (body: Credentials & { refresh_token: string }) =>
	signIn('/authentications/link/apple', { ...body, mobile: true });

export const createGoogleAccount = ({ idToken, ...body }: NewAccount & { idToken: string }) =>
	signIn('/authentications/create/google', { ...body, token: idToken });
export const createFacebookAccount = (body: NewAccount & { token: string }) =>
	signIn('/authentications/create/facebook', body);
export const createAppleAccount = (body: NewAccount & { refresh_token: string }) =>
	signIn('/authentications/create/apple', { ...body, mobile: true });

export const checkRegisterEmail = (email: string) =>
	post('/authentications/register/check', { email });
export const register = (
	body: Credentials & {
		username: string;
		birthday?: string;
		code: string;
		friendReferral?: string;
	}
) => signIn('/authentications/register', body);
export const verifyEmail = (body: { email: string }) => post('/authentications/verifyEmail', body);
export const confirmEmail = (body: { email: string; code: string; fingerPrint: string }) =>
	signIn('/authentications/confirmEmail', body);
export const confirmEmailChange = (body: {
	email: string;
	temporaryCode: string;
	code: string;
	fingerPrint: string;
}) => post('/authentications/confirmEmail', body);
export const recoverPassword = (body: { email: string }) => post('/authentications/recovery', body);
export const setRecoveredPassword = (body: { email: string; code: string; newPassword: string }) =>
	post('/authentications/recovery/newPassword', body);

export const linkGoogle = (body: { token: string }) => apiPost('/users/link/google', { body });
export const linkFacebook = (body: { token: string }) => apiPost('/users/link/facebook', { body });
export const linkApple = (body: { token: string }) =>
	apiPost('/users/link/apple', { body: { ...body, mobile: true } });
export const unlinkGoogle = () => apiGet('/users/unlink/google');
export const unlinkFacebook = () => apiGet('/users/unlink/facebook');
export const unlinkApple = () => apiGet('/users/unlink/apple');

export const changeEmail = (body: { temporaryEmail: string }) =>
	apiUpdate('/users/email', { body });
/** Returns status 403 if the old password is wrong. */
export async function changePassword(body: {
	oldPassword: string;
	newPassword: string;
}): Promise<ApiResult> {
	const answer = await apiUpdate('/users/password', { body });
	// Retries without spaces, which the form for new passwords removes.
	const oldPassword = body.oldPassword.replaceAll(' ', '');
	const isWrong = answer.statusCode === 403 && oldPassword !== body.oldPassword;
	return isWrong ? changePassword({ ...body, oldPassword }) : answer;
}
/** Sets the first password of an account that was created with Google, Facebook or Apple. */
export const setPassword = (body: { password: string }) => apiPost('/users/password', { body });
export const logoutSession = ({ jwt }: { jwt: string }) =>
	apiDelete('/authentications/sessions/logout', { params: { jwt } });

/** Whether the device is eligible for a welcome gift, which is granted once per device. */
export const checkSupplies = (body: { fingerprint: string }) =>
	asRecord(apiPost<{ eligible: boolean; value: number }>('/supplies/check', { body }));
/** `jwt` is the token of a new account that hasn't been stored as the session yet. */
export const retrieveSupplies = ({ fingerprint, jwt }: { fingerprint: string; jwt: string }) =>
	asRecord(
		apiPost<{ eligible: boolean }>('/supplies/retrieve', { params: { jwt }, body: { fingerprint } })
	);
