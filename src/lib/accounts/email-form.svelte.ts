import { get } from 'svelte/store';

import { getQueryParam } from '#lib/core/history/query.ts';
import { emailToVerify, user } from '#lib/core/stores.ts';

/**
 * Last address entered in an account form. After `signOut` has restarted the app, it is read from the
 * URL.
 */
let typed = getQueryParam('email') ?? '';

/** Base class of account forms, which share the e-mail address. */
export class EmailForm {
	#email = $state('');

	constructor() {
		this.prefill();
	}

	get email(): string {
		return this.#email;
	}

	set email(email: string) {
		this.#email = typed = email;
	}

	/** Prefills the address from the last input, a pending verification or an expired session. */
	prefill(): void {
		this.#email = typed || get(emailToVerify) || (get(user).email ?? '');
	}
}
