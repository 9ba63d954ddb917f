/** Grid layout for character cards, with at least two columns. */
export const CHARACTER_GRID = {
	columns:
		'grid-cols-[repeat(auto-fill,minmax(min(7rem,45%),1fr))] gap-x-3 gap-y-5 tablet:grid-cols-[repeat(auto-fill,minmax(9rem,1fr))] tablet:gap-x-4',
	outline: 'aspect-[5/7]'
};
