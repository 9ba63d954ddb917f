import { get } from 'svelte/store';
import { showNativeToast } from '../platform/toast.ts';
import { t } from './i18n/i18n.ts';

export { showNativeToast };

/** What a user is told when a call fails in a way that the screen has no words for. */
export function showGenericError(): void {
	showNativeToast(get(t)('common.generic_error'));
}
