import { get } from 'svelte/store';
import { pendingNavigation } from '#lib/core/stores.ts';
import { openAsOnlyPopup, openSerie } from '#lib/core/history/open-serie.ts';
import { followLink } from '#lib/core/history/account-pages.ts';
import { targetOf } from './pending.ts';

/** Opens the page of a deep link or push notification that is stored in `pendingNavigation`. */
export async function consumePendingNavigation(): Promise<void> {
	const value = get(pendingNavigation);
	if (!value) return;
	pendingNavigation.set('');
	const target = targetOf(value);
	if (!target) return;
	if (target === 'seasonal-pass') await openAsOnlyPopup({ showPopupSeasonalPass: true });
	else if ('serie' in target) await openSerie(target.serie);
	else await followLink(target.path).catch(() => {});
}
