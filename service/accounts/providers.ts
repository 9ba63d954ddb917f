import { bodyOf, listOf, queryOf, requireText, requireUser } from '../request.ts';
import { fail, main, type Routes } from '../http.ts';
import { demoPassword } from '../seed/users.ts';
import { countInvitation } from '../shop/challenges.ts';
import { idOf } from '../state.ts';
import type { Account, Provider } from './model.ts';
import { passwordMatches } from './passwords.ts';
import { accountOf, findByEmail, signedIn } from './sessions.ts';
import { createUser, requireFreeEmail } from './users.ts';
import { ownView } from './views.ts';

type Fields = Record<string, unknown>;

const providers: Provider[] = ['google', 'facebook', 'apple'];

/**
 * Returns the e-mail address that identifies the user of a provider's token.
 * Any token is accepted, since the stand-in contacts no provider.
 */
function identityOf(proof: string): string {
	const address = /[^\s:|@]+@[^\s:|@]+\.[a-z]+/i.exec(proof)?.[0];
	return address?.toLowerCase() ?? `${idOf(proof).slice(0, 10)}@provider.example`;
}

export const providerRoutes: Routes = (app, state) => {
	const holderOf = (name: Provider, identity: string) =>
		state.accounts.find((account) => account.providers[name] === identity);
	const userOf = (account?: Account) => state.users.find(({ _id }) => _id === account?.userId);

	for (const provider of providers) {
		const proofOf = (fields: Fields) =>
			identityOf(requireText(provider === 'apple' ? fields.refresh_token : fields.token, 'token'));
		const alreadyLinked = `OAUTH_ERROR.ACCOUNT_ALREADY_LINKED_TO_${provider.toUpperCase()}`;

		app.post(`${main}/authentications/login/${provider}`, (request) => {
			const proof =
				provider === 'apple' ? bodyOf<Fields>(request).code : listOf(queryOf(request).token)[0];
			const identity = identityOf(requireText(proof, 'token'));
			const extra = provider === 'apple' ? { refresh_token: `refresh:${identity}` } : {};
			const known = userOf(holderOf(provider, identity));
			if (known) return { result: 'logged', user: signedIn(state, known), ...extra };
			const sameEmail = findByEmail(state, identity);
			if (!sameEmail) return { result: 'create_or_sync', ...extra };
			// Linking requires the account's password, so accounts without a password can't be linked.
			return { result: sameEmail.hasPassword ? 'sync' : 'cannot_sync', ...extra };
		});

		app.post(`${main}/authentications/link/${provider}`, (request) => {
			const body = bodyOf<Fields>(request);
			const identity = proofOf(body);
			const user = findByEmail(state, body.email);
			if (!user || !passwordMatches(body.password, accountOf(state, user).password)) {
				fail(401, 'AUTH_ERROR.EMAIL_OR_PASSWORD_INCORRECT');
			}
			if (holderOf(provider, identity)) fail(409, alreadyLinked);
			accountOf(state, user).providers[provider] = identity;
			return signedIn(state, user);
		});

		app.post(`${main}/authentications/create/${provider}`, (request) => {
			const body = bodyOf<Fields>(request);
			const identity = proofOf(body);
			if (holderOf(provider, identity)) fail(409, alreadyLinked);
			const { username, birthday, newsletter, friendReferral } = body;
			const email = requireFreeEmail(state, identity);
			const user = createUser(state, {
				username,
				email,
				provider: { name: provider, identity },
				birthday,
				newsletter,
				friendReferral
			});
			countInvitation(state, accountOf(state, user));
			return signedIn(state, user);
		});

		app.post(`${main}/users/link/${provider}`, (request) => {
			const account = accountOf(state, requireUser(request));
			const identity = identityOf(requireText(bodyOf<Fields>(request).token, 'token'));
			const holder = holderOf(provider, identity);
			if (holder && holder !== account) {
				fail(409, 'USER_ERROR.SOCIAL_ALREADY_LINKED_TO_ANOTHER_ACCOUNT');
			}
			account.providers[provider] = identity;
		});

		app.get(`${main}/users/unlink/${provider}`, (request) => {
			const account = accountOf(state, requireUser(request));
			const others = providers.some((name) => name !== provider && account.providers[name]);
			if (!account.password && !others) {
				fail(409, 'USER_ERROR.CANNOT_UNLINK_THE_ONLY_LOGIN_METHOD');
			}
			delete account.providers[provider];
		});
	}

	app.get(`${main}/users/socials`, (request) => {
		const { google, facebook, apple, mirovale } = accountOf(state, requireUser(request)).providers;
		return {
			google: google ?? null,
			facebook: facebook ?? null,
			apple: apple ?? null,
			mirovale: mirovale ?? null
		};
	});

	app.post(`${main}/users/mirovale/link`, (request) => {
		const account = accountOf(state, requireUser(request));
		const { email, password } = bodyOf<Fields>(request);
		if (password !== demoPassword) {
			fail(401, 'MIROVALE_RESPONSE_ERROR: AUTH_ERROR.EMAIL_OR_PASSWORD_INCORRECT');
		}
		account.providers.mirovale = requireText(email, 'email');
	});

	app.get(`${main}/users/mirovale/sync`, (request) => {
		const user = requireUser(request);
		if (!accountOf(state, user).providers.mirovale) {
			fail(409, 'MIROVALE_AUTH_ERROR.MIROVALE_ACCOUNT_NOT_LINKED_WITH_VORLAN');
		}
		return ownView(state, user);
	});
};
