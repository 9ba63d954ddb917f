import { get } from 'svelte/store';
import { showNotice } from '../platform/notice.ts';
import { t } from './i18n/i18n.ts';

export { showNotice };

/** What a user is told when a call fails in a way that the screen has no words for. */
export function showGenericError(): void {
	showNotice(get(t)('common.generic_error'));
}

/** Why something that a link or a list leads to doesn't open. */
export function showMissing({ statusCode }: { statusCode: number }): void {
	if (statusCode === 404) showNotice(get(t)('common.gone'));
	else showGenericError();
}
