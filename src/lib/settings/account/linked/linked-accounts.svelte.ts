import { get } from 'svelte/store';

import { runAction } from '#lib/core/saving/actions.svelte.ts';
import * as accounts from '#lib/core/api/accounts.ts';
import { getSocials } from '#lib/core/api/users.ts';
import { t } from '#lib/core/i18n/i18n.ts';
import { showGenericError } from '#lib/core/notice.ts';
import { requestIdentity } from '#lib/core/session/outside-identity.ts';
import type { LinkedAccounts } from '#lib/core/records.ts';
import { reasonOf } from '#lib/core/saving/error-messages.ts';
import type { SocialProvider } from '#lib/platform/social-sign-in.ts';

const CALLS = {
	google: { link: accounts.linkGoogle, unlink: accounts.unlinkGoogle },
	facebook: { link: accounts.linkFacebook, unlink: accounts.unlinkFacebook },
	apple: { link: accounts.linkApple, unlink: accounts.unlinkApple }
};

const REFUSALS = {
	'USER_ERROR.SOCIAL_ALREADY_LINKED_TO_ANOTHER_ACCOUNT':
		'ctx.register.mapped_errors.already_linked',
	'USER_ERROR.CANNOT_UNLINK_THE_ONLY_LOGIN_METHOD': 'ctx.register.mapped_errors.unlink_error'
};

export const actionKey = (name: string) => `link ${name}`;

/** The user's linked Google, Facebook, Apple and Mirovale accounts. */
export class AccountLinks {
	names = $state.raw<LinkedAccounts>();
	/** True if loading has failed. All accounts appear as not linked then, but linking still works. */
	failed = $state(false);

	constructor() {
		void this.load();
	}

	async load(): Promise<void> {
		const { data, error } = await getSocials();
		this.failed = error;
		this.names = error ? (this.names ?? {}) : data;
	}

	async link(provider: SocialProvider): Promise<void> {
		// The token is undefined if the user has cancelled the provider's sign-in.
		const token = await requestIdentity(provider).catch(() => showGenericError());
		if (token) await this.#change(provider, true, () => CALLS[provider].link({ token }));
	}

	unlink(provider: SocialProvider): Promise<void> {
		return this.#change(provider, false, CALLS[provider].unlink);
	}

	/**
	 * Displays an account as linked or not. A placeholder replaces its user name until the list is
	 * reloaded.
	 */
	show(name: keyof LinkedAccounts, joined: boolean): void {
		this.names = { ...this.names, [name]: joined ? get(t)('common.sync') : undefined };
	}

	async #change(
		provider: SocialProvider,
		joined: boolean,
		save: typeof accounts.unlinkGoogle
	): Promise<void> {
		const done = await runAction(actionKey(provider), {
			save,
			explain: (refusal) => {
				const reason = reasonOf(refusal, REFUSALS);
				return reason && get(t)(reason);
			}
		});
		if (done) this.show(provider, joined);
	}
}
