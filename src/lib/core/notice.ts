import { derived, get } from 'svelte/store';
import { showNotice } from '../platform/notice.ts';
import { t } from './i18n/i18n.ts';
import { offlineNavigation, panicMode } from './stores.ts';

export { showNotice };

/** Generic error message for failed requests. */
export const failureText = derived([t, offlineNavigation, panicMode], ([text, offline, panic]) => {
	if (panic) return text('ctx.panic_mode.title');
	return text(offline ? 'ctx.offline.not_logged' : 'common.generic_error');
});
export const showGenericError = () => showNotice(get(failureText));

/** Explains why the target of a link couldn't be loaded. */
export function showMissing({ statusCode }: { statusCode: number }): void {
	if (statusCode === 404) showNotice(get(t)('common.gone'));
	else showGenericError();
}
