import { get } from 'svelte/store';
import { t } from '#lib/core/i18n/i18n.ts';
import type { SerieSummary } from '#lib/core/records.ts';
import { routes } from '#lib/core/routes.ts';
import { titleOf } from '#lib/core/series.ts';
import { shareLink } from '#lib/core/share-link.ts';

export const shareSerie = ({ pathName, title }: SerieSummary) =>
	shareLink(get(t)('common.share.mobile', { serieTitle: titleOf(title) }), routes.serie(pathName));
