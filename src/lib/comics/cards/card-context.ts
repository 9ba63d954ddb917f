import { createContext } from 'svelte';
import type { Serie, SerieSummary } from '#lib/core/records.ts';
import type { CardSize } from './card-sizes.ts';

/** Cards accept any record of a series and omit missing details. */
export type CardSerie = SerieSummary & Partial<Serie>;

/** "with-tags" displays category and genre below the title; "title" uses a smaller title. */
export type CardVariant = 'with-tags' | 'title' | 'plain';

export interface CardProps {
	size: CardSize;
	variant: CardVariant;
	useTutorialAnimation?: 'none' | 'icons' | 'popup';
	showReaderButton?: boolean;
	/** False hides the user's progress and purchases. */
	showUserStats?: boolean;
	/**
	 * Whether to display the available formats or the number of chapters if there is no reading progress.
	 */
	showFormats?: boolean;
}

/** Svelte context of a card. Its getters make the values reactive in the card's parts. */
export interface SerieCardContext {
	readonly serieData: CardSerie;
	readonly cardProps: CardProps;
	/** Element at which the tutorial animation points. */
	tutorialIconRef?: HTMLElement;
}

/** `publishSerieCard` is also exported for components that use single parts of a card. */
export const [getSerieCard, publishSerieCard] = createContext<SerieCardContext>();
