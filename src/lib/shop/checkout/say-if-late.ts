import { get } from 'svelte/store';

import { t } from '#lib/core/i18n/i18n.ts';
import { showNotice } from '#lib/core/notice.ts';

const LATE_MS = 8000;

/** Banks may take a minute to answer: whoever waits learns that it still goes on. */
export async function sayIfLate<T>(answer: Promise<T>): Promise<T> {
	const text = 'ctx.serie.chapters.buy_volumes.purchase_too-much-waiting.title';
	const timer = setTimeout(() => showNotice(get(t)(text)), LATE_MS);
	try {
		return await answer;
	} finally {
		clearTimeout(timer);
	}
}
