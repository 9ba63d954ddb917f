/** How wide a review or a post is in a row, whatever its title: the next one looks in. */
export const PREVIEW_CARD =
	'w-[min(80vw,24.5rem)] grid-cols-[minmax(0,1fr)] tablet:w-[min(55vw,24.5rem)]';
