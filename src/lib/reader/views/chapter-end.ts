import type { EndFlag } from '../types.ts';

interface Place {
	hasProgress: boolean;
	isPreview: boolean;
	nextChapter: unknown;
}

/**
 * Returns what to display after the last page in scrolling layouts: a panel, a button to the next
 * chapter, or both.
 */
export function chapterEnd({ hasProgress, isPreview, nextChapter }: Place): {
	panel?: EndFlag;
	leadsOn: boolean;
} {
	const leadsOn = nextChapter !== undefined;
	if (!hasProgress) return { panel: 'chapterEndGateOpen', leadsOn };
	if (isPreview) return { panel: 'previewEndReached', leadsOn: false };
	return { panel: leadsOn ? undefined : 'chapterEndReached', leadsOn };
}
