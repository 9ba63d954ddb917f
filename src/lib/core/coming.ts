import { get } from 'svelte/store';
import { t } from './i18n/i18n.ts';
import { showNativeToast } from './toast.ts';

/** For a control whose target isn't there yet. */
export function showComingSoon(): void {
	showNativeToast(get(t)('common.in_coming_functionality'));
}
