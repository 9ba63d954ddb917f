/*
 * Decides what a page turn leads to, without changing any state itself. A neighbouring page comes
 * first, then the panel that `chapterEnd` names, then the adjacent chapter; an open panel counts
 * as a place of its own after the last page.
 */
import type { Chapter } from '#lib/core/records.ts';
import type { EndFlag } from '../types.ts';
import { chapterEnd } from './chapter-end.ts';

export type Direction = 'next' | 'back';

/** Result of turning a page: another page, a panel at the chapter's end, or another chapter. */
export type Turn =
	{ page: number } | { end: EndFlag | undefined } | { leave: Direction } | undefined;

interface Place {
	settings: { doublePage: boolean };
	currentPage: number;
	pageCount: number;
	spreads: number[][];
	isPreview: boolean;
	hasProgress: boolean;
	openEnd: EndFlag | undefined;
	previousChapter: Chapter | undefined;
	nextChapter: Chapter | undefined;
}

export function turnPage(direction: Direction, at: Place): Turn {
	const { previousChapter: previous, nextChapter: next, openEnd } = at;
	if (direction === 'back') {
		// Going back from the panel only closes it, and the current page stays.
		if (openEnd) return { end: undefined };
		const page = neighbour(at, -1);
		// Compared with undefined because page 0 is a valid target.
		if (page !== undefined) return { page };
		return previous && { leave: 'back' };
	}
	const page = neighbour(at, 1);
	if (page !== undefined && !openEnd) return { page };
	const { panel } = chapterEnd(at);
	if (panel && !openEnd) return { end: panel };
	return next && { leave: 'next' };
}

function neighbour({ currentPage, pageCount, spreads, settings }: Place, step: number) {
	if (settings.doublePage) {
		// From page 4 in [[0], [1, 2], [3, 4], [5, 6]], a step of 1 reaches [5, 6] and gives 5.
		return spreads[spreads.findIndex((pages) => pages.includes(currentPage)) + step]?.[0];
	}
	const page = currentPage + step;
	return page >= 0 && page < pageCount ? page : undefined;
}
