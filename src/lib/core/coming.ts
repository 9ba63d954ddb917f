import { get } from 'svelte/store';
import { t } from './i18n/i18n.ts';
import { showNotice } from './notice.ts';

/** For a control whose target isn't there yet. */
export function showComingSoon(): void {
	showNotice(get(t)('common.in_coming_functionality'));
}
