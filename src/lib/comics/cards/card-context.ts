import { createContext } from 'svelte';
import type { Serie, SerieSummary } from '#lib/core/records.ts';
import type { CardSize } from './card-sizes.ts';

/** Any record of a series will do; a card shows what it holds. */
export type CardSerie = SerieSummary & Partial<Serie>;

/** "with-tags" has a line with category and genre below the title; "title" is smaller. */
export type CardVariant = 'with-tags' | 'title' | 'plain';

export interface CardProps {
	size: CardSize;
	variant: CardVariant;
	useTutorialAnimation?: 'none' | 'icons' | 'popup';
	showReaderButton?: boolean;
	/** Off, the card shows no trace of the user's library. */
	showUserStats?: boolean;
	/** Off, nothing takes the place of what the user has. */
	showFormats?: boolean;
}

/** What the parts of a card read; getters keep them up to date. */
export interface SerieCardContext {
	readonly serieData: CardSerie;
	readonly cardProps: CardProps;
	/** The element that the tutorial points at. */
	tutorialIconRef?: HTMLElement;
}

/** Publishing is for whoever shows parts of a card on their own, too. */
export const [getSerieCard, publishSerieCard] = createContext<SerieCardContext>();
