import { bodyOf, requireUser } from '../request.ts';
import { fail, main, type Routes } from '../http.ts';
import { demoPassword } from '../seed/users.ts';
import { countInvitation } from '../shop/challenges.ts';
import { hashPassword, passwordIsStrong, passwordMatches } from './passwords.ts';
import { accountOf, findByEmail, mailedCode, openSession, signedIn } from './sessions.ts';
import { createUser, requireFreeEmail } from './users.ts';
import { ownView } from './views.ts';

type Fields = Record<string, unknown>;

export const signInRoutes: Routes = (app, state) => {
	const path = `${main}/authentications`;

	app.post(`${path}/login`, (request) => {
		const { email, password } = bodyOf<Fields>(request);
		const user = findByEmail(state, email);
		if (!user || !passwordMatches(password, accountOf(state, user).password)) {
			fail(401, 'AUTH_ERROR.EMAIL_OR_PASSWORD_INCORRECT');
		}
		if (!accountOf(state, user).verified) fail(403, 'AUTH_ERROR.EMAIL_NOT_VERIFIED');
		return signedIn(state, user);
	});

	// Accepts the e-mail address of any linked Mirovale account, always with the demo password.
	app.post(`${path}/login/mirovale`, (request) => {
		const { email, password } = bodyOf<Fields>(request);
		const code = 'MIROVALE_RESPONSE_ERROR: AUTH_ERROR';
		if (email === 'social@mirovale.example') fail(403, `${code}.ACCOUNT_REGISTERED_WITH_SOCIAL`);
		if (password !== demoPassword) fail(401, `${code}.EMAIL_OR_PASSWORD_INCORRECT`);
		const account = state.accounts.find(({ providers }) => providers.mirovale === email);
		const user = state.users.find(({ _id }) => _id === account?.userId);
		if (!user) fail(404, 'MIROVALE_AUTH_ERROR.MIROVALE_ACCOUNT_NOT_LINKED_WITH_VORLAN');
		return signedIn(state, user);
	});

	app.delete(`${path}/sessions/logout`, (request) => {
		requireUser(request);
		const token = request.headers.authorization?.slice('Bearer '.length);
		state.sessions = state.sessions.filter((session) => session.token !== token);
	});

	app.post(`${path}/register/check`, (request) => {
		requireFreeEmail(state, bodyOf<Fields>(request).email);
	});

	app.post(`${path}/register`, (request) => {
		const { email, password, ...details } = bodyOf<Fields>(request);
		const address = requireFreeEmail(state, email);
		if (!passwordIsStrong(password)) fail(400, 'AUTH_ERROR.PASSWORD_PATTERN_INCORRECT');
		const { username, birthday, friendReferral } = details;
		const user = createUser(state, {
			username,
			email: address,
			password: hashPassword(password),
			birthday,
			friendReferral
		});
		return { user: ownView(state, user), jwt: openSession(state, user) };
	});

	// Sends no e-mail, since the confirmation code is always the same.
	app.post(`${path}/verifyEmail`, (request) => {
		if (!findByEmail(state, bodyOf<Fields>(request).email)) fail(404, 'AUTH_ERROR.USER_NOT_FOUND');
	});

	app.post(`${path}/confirmEmail`, (request) => {
		const { email, code, temporaryCode } = bodyOf<Fields>(request);
		if (temporaryCode !== undefined) return confirmChange(email, [code, temporaryCode]);
		const user = findByEmail(state, email);
		if (!user) fail(404, 'AUTH_ERROR.USER_NOT_FOUND');
		const account = accountOf(state, user);
		if (account.verified) fail(409, 'AUTH_ERROR.ALREADY_VERIFIED');
		if (code !== mailedCode) fail(403, 'AUTH_ERROR.CODE_INCORRECT');
		account.verified = true;
		countInvitation(state, account);
		return signedIn(state, user);
	});

	/** Replaces the e-mail address once the codes sent to the old and the new address are confirmed. */
	function confirmChange(email: unknown, codes: unknown[]): void {
		const account = state.accounts.find(
			({ temporaryEmail }) => temporaryEmail && temporaryEmail === email
		);
		const user = state.users.find(({ _id }) => _id === account?.userId);
		if (!account || !user) fail(404, 'AUTH_ERROR.USER_NOT_FOUND');
		if (codes.some((code) => code !== mailedCode)) fail(403, 'AUTH_ERROR.CODE_INCORRECT');
		user.email = requireFreeEmail(state, account.temporaryEmail);
		account.temporaryEmail = '';
	}

	app.post(`${path}/recovery`, (request) => {
		// Responds the same to unknown addresses, so that nobody can find out who has an account.
		const user = findByEmail(state, bodyOf<Fields>(request).email);
		if (user) accountOf(state, user).recovery = ++state.lastId;
	});

	app.post(`${path}/recovery/newPassword`, (request) => {
		const { email, code, newPassword } = bodyOf<Fields>(request);
		// Links in e-mails contain only the code, so they apply to the latest reset request.
		const asked = state.accounts
			.filter(({ recovery }) => recovery)
			.sort((a, b) => b.recovery! - a.recovery!);
		const named = findByEmail(state, email);
		const account = email ? asked.find(({ userId }) => userId === named?._id) : asked[0];
		if (!account || code !== mailedCode) fail(403, 'AUTH_ERROR.CODE_INCORRECT');
		if (!passwordIsStrong(newPassword)) fail(400, 'AUTH_ERROR.PASSWORD_PATTERN_INCORRECT');
		account.password = hashPassword(newPassword);
		account.recovery = undefined;
		account.verified = true;
		state.users.find(({ _id }) => _id === account.userId)!.hasPassword = true;
		state.sessions = state.sessions.filter(({ userId }) => userId !== account.userId);
	});
};
