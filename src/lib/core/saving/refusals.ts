/** Why the service refuses what somebody typed, and how that is told. */
import { get } from 'svelte/store';
import type { Failure } from '../api/request.ts';
import { t } from '../i18n/i18n.ts';
import { showGenericError, showNotice } from '../notice.ts';

/** No answer at all is a matter of the connection. */
export const reasonOf = ({ data, statusCode }: Failure, refusals: Record<string, string> = {}) =>
	statusCode === 0 ? 'ctx.offline.not_logged' : refusals[data];

/** The text for the field that caused a refusal. What no field can mend is told by a notice. */
export function explain(failure: Failure, refusals: Record<string, string> = {}): string {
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
