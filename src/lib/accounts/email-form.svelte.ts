import { get } from 'svelte/store';

import { getQueryParam } from '#lib/core/history/query.ts';
import { emailToVerify, user } from '#lib/core/stores.ts';

/** Whoever has lost their session begins as a guest, and brings it along. */
let typed = getQueryParam('email') ?? '';

/** Who goes from one way to an account to another finds the address there that they typed last. */
export class EmailForm {
	#email = $state('');

	constructor() {
		this.takeOver();
	}

	get email(): string {
		return this.#email;
	}

	set email(email: string) {
		this.#email = typed = email;
	}

	/** Whoever comes back from a code, or an ended session, has typed it in another visit. */
	takeOver(): void {
		this.#email = typed || get(emailToVerify) || (get(user).email ?? '');
	}
}
