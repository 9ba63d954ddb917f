import { derived, get } from 'svelte/store';
import { showNotice } from '../platform/notice.ts';
import { t } from './i18n/i18n.ts';
import { offlineNavigation } from './stores.ts';

export { showNotice };

/** What a user is told when a call fails in a way that the screen has no words for. */
export const failureText = derived([t, offlineNavigation], ([text, offline]) =>
	text(offline ? 'ctx.offline.not_logged' : 'common.generic_error')
);
export const showGenericError = () => showNotice(get(failureText));

/** Why something that a link or a list leads to doesn't open. */
export function showMissing({ statusCode }: { statusCode: number }): void {
	if (statusCode === 404) showNotice(get(t)('common.gone'));
	else showGenericError();
}
