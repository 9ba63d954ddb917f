import type { DownloadedSerie } from '#lib/comics/downloads/downloads.ts';
import { formatBytes } from '#lib/core/helpers.ts';
import type { Lookup } from '#lib/core/i18n/i18n.ts';

/** Example: "3 capitoli | 42MB". */
export const usageText = ({ chapters, size }: DownloadedSerie['usage'], t: Lookup) =>
	`${t('common.chapter_numb', { number: chapters })}\u00a0| ${formatBytes(size)}`;
