/** Width of reviews and posts in a carousel. Part of the next card stays visible. */
export const PREVIEW_CARD = 'w-[min(80vw,24.5rem)] tablet:w-[min(55vw,24.5rem)]';
