import { get } from 'svelte/store';

import { t } from '#lib/core/i18n/i18n.ts';
import { showNotice } from '#lib/core/notice.ts';

const LATE_MS = 8000;

/** Shows a notice if the response takes long. Banks may need up to a minute. */
export async function noticeIfSlow<T>(answer: Promise<T>): Promise<T> {
	const text = 'ctx.serie.chapters.buy_volumes.purchase_too-much-waiting.title';
	const timer = setTimeout(() => showNotice(get(t)(text)), LATE_MS);
	try {
		return await answer;
	} finally {
		clearTimeout(timer);
	}
}
