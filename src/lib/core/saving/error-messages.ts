/** Messages for failed requests of forms. */
import { get } from 'svelte/store';
import type { Failure } from '../api/request.ts';
import { t } from '../i18n/i18n.ts';
import { showGenericError, showNotice } from '../notice.ts';

/**
 * Translation key of the error message for a failed request. Status code 0 means that the service
 * couldn't be reached.
 */
export const reasonOf = ({ data, statusCode }: Failure, refusals: Record<string, string> = {}) =>
	statusCode === 0 ? 'ctx.offline.not_logged' : refusals[data];

/**
 * Returns the error message to show at the form field. Errors that no field can explain are shown as a
 * notice.
 */
export function explain(failure: Failure, refusals: Record<string, string> = {}): string {
	const reason = reasonOf(failure, refusals);
	if (!reason) showGenericError();
	return reason ? get(t)(reason) : '';
}

/** Shows an error that belongs to no form field as a notice. */
export function showFailure(failure: Failure): void {
	const reason = reasonOf(failure);
	if (reason) showNotice(get(t)(reason));
	else showGenericError();
}
