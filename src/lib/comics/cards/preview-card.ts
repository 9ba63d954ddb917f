/** CSS classes for the width of review and post cards in a row. Part of the next card stays visible. */
export const PREVIEW_CARD =
	'w-[min(80vw,24.5rem)] grid-cols-[minmax(0,1fr)] tablet:w-[min(55vw,24.5rem)]';
