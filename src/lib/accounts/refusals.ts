/** Why the service refuses what somebody typed, and the texts that say so. */
import { get } from 'svelte/store';

import type { ApiResult } from '#lib/core/api/request.ts';
import { t } from '#lib/core/i18n/i18n.ts';
import { showGenericError, showNotice } from '#lib/core/notice.ts';

type Failure = Pick<Extract<ApiResult, { error: true }>, 'data' | 'statusCode'>;

const WRONG = 'AUTH_ERROR.EMAIL_OR_PASSWORD_INCORRECT';

export const LOGIN_REFUSALS: Record<string, string> = { [WRONG]: 'ctx.login.error_generic' };

export const PARTNER_REFUSALS: Record<string, string> = {
	...LOGIN_REFUSALS,
	[`MIROVALE_RESPONSE_ERROR: ${WRONG}`]: 'ctx.login.error_generic',
	'MIROVALE_RESPONSE_ERROR: AUTH_ERROR.ACCOUNT_REGISTERED_WITH_SOCIAL':
		'ctx.login.error_miro_registered_with_social',
	'MIROVALE_AUTH_ERROR.MIROVALE_ACCOUNT_NOT_LINKED_WITH_VORLAN': 'ctx.login.error_miro_not_linked'
};

export const CODE_REFUSALS: Record<string, string> = {
	'AUTH_ERROR.ALREADY_VERIFIED': 'ctx.register.mapped_errors.code_already_verified',
	'AUTH_ERROR.CODE_INCORRECT': 'ctx.register.mapped_errors.code_wrong',
	'AUTH_ERROR.USER_NOT_FOUND': 'ctx.register.mapped_errors.code_user_not_found'
};

/** No answer at all is a matter of the connection. */
export const reasonOf = ({ data, statusCode }: Failure, refusals: Record<string, string> = {}) =>
	statusCode === 0 ? 'ctx.offline.not_logged' : refusals[data];

/** The text for the field that caused a refusal. What no field can mend is told by a notice. */
export function explain(failure: Failure, refusals: Record<string, string>): string {
	const reason = reasonOf(failure, refusals);
	if (!reason) showGenericError();
	return reason ? get(t)(reason) : '';
}

/** For a call that no field belongs to. */
export function tellFailure(failure: Failure): void {
	const reason = reasonOf(failure);
	if (reason) showNotice(get(t)(reason));
	else showGenericError();
}
