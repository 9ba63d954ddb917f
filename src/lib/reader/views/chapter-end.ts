import type { EndFlag, Reader } from '../reader.svelte.ts';

type Place = Pick<Reader, 'hasProgress' | 'isPreview' | 'nextChapter'>;

/** What follows the last page where the pages are scrolled: a panel, the way on, or both. */
export function chapterEnd({ hasProgress, isPreview, nextChapter }: Place): {
	panel?: EndFlag;
	leadsOn: boolean;
} {
	const leadsOn = nextChapter !== undefined;
	if (!hasProgress) return { panel: 'chapterEndGateOpen', leadsOn };
	if (isPreview) return { panel: 'previewEndReached', leadsOn: false };
	return { panel: leadsOn ? undefined : 'chapterEndReached', leadsOn };
}
