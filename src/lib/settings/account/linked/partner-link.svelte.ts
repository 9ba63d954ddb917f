import { get } from 'svelte/store';

import { linkMirovaleAccount, syncMirovaleAccount } from '#lib/core/api/users.ts';
import { ValidationError } from '#lib/core/validation-error.svelte.ts';
import { t } from '#lib/core/i18n/i18n.ts';

/** Links a Mirovale account by its e-mail address and password. */
export class PartnerLink {
	linkData = $state({ email: '', password: '' });
	linkDataError = new ValidationError(() => this.linkData);
	/** Undefined while the form is displayed. */
	result = $state<'success' | 'failure'>();
	apiLoading = $state(false);

	/** Returns whether the account is linked. */
	async link(): Promise<boolean> {
		if (this.apiLoading) return false;
		this.apiLoading = true;
		this.linkDataError.begin();
		const { email, password } = this.linkData;
		const linked = await linkMirovaleAccount({ email, password });
		const isWrong =
			linked.error &&
			linked.data === 'MIROVALE_RESPONSE_ERROR: AUTH_ERROR.EMAIL_OR_PASSWORD_INCORRECT';
		if (isWrong) {
			this.linkDataError.text = get(t)('ctx.settings.sync-account.mirovale.auth_error');
		} else {
			// Synchronising shows whether the account is linked, even if the response was lost.
			this.result = (await syncMirovaleAccount()).error ? 'failure' : 'success';
		}
		this.apiLoading = false;
		return this.result === 'success';
	}
}
