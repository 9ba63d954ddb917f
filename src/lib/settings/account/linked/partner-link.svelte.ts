import { get } from 'svelte/store';

import { linkMirovaleAccount, syncMirovaleAccount } from '#lib/core/api/users.ts';
import { ValidationError } from '#lib/core/validation-error.svelte.ts';
import { t } from '#lib/core/i18n/i18n.ts';

/** Joins the partner's account, which its own password proves. */
export class PartnerLink {
	linkData = $state({ email: '', password: '' });
	linkDataError = new ValidationError(() => this.linkData);
	/** Missing as long as the partner's password is asked for. */
	result = $state<'success' | 'failure'>();
	apiLoading = $state(false);

	/** Tells whether it is joined now. */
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
			// It may be joined though no answer came: this tells.
			this.result = (await syncMirovaleAccount()).error ? 'failure' : 'success';
		}
		this.apiLoading = false;
		return this.result === 'success';
	}
}
