import { bodyOf, currentUser, paramsOf, requireText, requireUser, userNamed } from '../request.ts';
import type { Serie } from '../catalogue/model.ts';
import { fail, main, type Routes } from '../http.ts';
import { record } from '../social/people.ts';
import type { User } from './model.ts';
import { hashPassword, passwordIsStrong, passwordMatches } from './passwords.ts';
import { accountOf, mailedCode } from './sessions.ts';
import { deleteUser, requireFreeName } from './users.ts';
import { ownView, publicView } from './views.ts';

type Fields = Record<string, unknown>;

const texts = ['bio', 'profileImage', 'coverImage', 'location', 'birthday'] as const;

export const profileRoutes: Routes = (app, state) => {
	app.get(`${main}/users`, (request) => ownView(state, requireUser(request)));

	app.get(`${main}/users/:username`, (request) => {
		return publicView(state, userNamed(state, paramsOf(request).username), currentUser(request));
	});

	app.put(`${main}/users`, (request) => {
		const user = requireUser(request);
		const body = bodyOf<Fields>(request);
		const { username, settings, favoriteSeries, favoriteCharacters } = body;
		if (username !== undefined && username !== user.username) {
			user.username = requireFreeName(state, username, user);
		}
		for (const field of texts) {
			if (typeof body[field] === 'string') user[field] = body[field];
		}
		if (settings && typeof settings === 'object') changeSettings(user, settings);
		if (Array.isArray(favoriteSeries)) {
			// The list contains either path names or IDs, not both.
			const known = ({ pathName }: Serie) => favoriteSeries.includes(pathName);
			const key = state.series.some(known) ? 'pathName' : '_id';
			user.favoriteSeries = favoriteSeries.flatMap((value) => {
				const serie = state.series.find((one) => one[key] === value);
				return serie ? [serie.pathName] : [];
			});
		}
		if (Array.isArray(favoriteCharacters)) {
			const known = state.characters.map(({ _id }) => _id);
			user.favoriteCharacters = favoriteCharacters.filter((id) => known.includes(id));
		}
		return ownView(state, user);
	});

	function changeSettings(user: User, settings: object): void {
		const wasPrivate = user.settings.privateProfile;
		user.settings = settings as User['settings'];
		const { privateProfile } = user.settings;
		if (privateProfile === wasPrivate) return;
		const description = privateProfile ? 'privateProfile' : 'publicProfile';
		record(state, user._id, 'account', { description });
	}

	app.put(`${main}/users/email`, (request) => {
		const user = requireUser(request);
		const email = requireText(bodyOf<Fields>(request).temporaryEmail, 'temporaryEmail')
			.trim()
			.toLowerCase();
		if (state.users.some((one) => one.email === email)) {
			fail(409, 'USER_ERROR.YOU_MUST_INSERT_A_DIFFERENT_EMAIL');
		}
		accountOf(state, user).temporaryEmail = email;
	});

	app.post(`${main}/users/password`, (request) => {
		const user = requireUser(request);
		const account = accountOf(state, user);
		const { password } = bodyOf<Fields>(request);
		if (account.password) fail(403, 'USER_ERROR.PASSWORD_ALREADY_SET');
		if (!passwordIsStrong(password)) fail(400, 'AUTH_ERROR.PASSWORD_PATTERN_INCORRECT');
		account.password = hashPassword(password);
		user.hasPassword = true;
	});

	app.put(`${main}/users/password`, (request) => {
		const user = requireUser(request);
		const account = accountOf(state, user);
		const { oldPassword, newPassword } = bodyOf<Fields>(request);
		if (!passwordMatches(oldPassword, account.password)) fail(403, 'USER_ERROR.WRONG_PASSWORD');
		if (!passwordIsStrong(newPassword)) fail(400, 'AUTH_ERROR.PASSWORD_PATTERN_INCORRECT');
		account.password = hashPassword(newPassword);
		record(state, user._id, 'account', { description: 'changePassword' });
	});

	app.put(`${main}/users/askRole`, (request) => {
		const user = requireUser(request);
		const body = bodyOf<Fields>(request);
		for (const field of ['role', 'firstName', 'lastName', 'email', 'requestMessage']) {
			requireText(body[field], field);
		}
		accountOf(state, user).roleRequest = body;
	});

	app.post(`${main}/users/device`, (request) => {
		const account = accountOf(state, requireUser(request));
		const fingerprint = requireText(bodyOf<Fields>(request).fingerprint, 'fingerprint');
		if (!account.devices.includes(fingerprint)) account.devices.push(fingerprint);
	});

	// Sends no e-mail, since the confirmation code is always the same.
	app.post(`${main}/users/delete-request`, (request) => {
		requireUser(request);
	});

	app.post(`${main}/users/delete`, (request) => {
		const user = requireUser(request);
		if (bodyOf<Fields>(request).code !== mailedCode) fail(403, 'USER_ERROR.CODE_INCORRECT');
		deleteUser(state, user);
	});
};
