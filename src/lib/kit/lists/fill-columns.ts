/** Height of the grid's rows in px; must match `VIEWS.columns` in ListPage.svelte. */
const ROW_PX = 8;
const GAP_PX = 16;

/** Masonry layout: fills the columns of a grid with cards of different heights, without gaps. */
export function fillColumns(list: HTMLElement) {
	const sizes = new ResizeObserver((entries) => {
		for (const { target } of entries) {
			const rows = Math.ceil(((target as HTMLElement).offsetHeight + GAP_PX) / ROW_PX);
			(target as HTMLElement).style.gridRowEnd = `span ${rows}`;
		}
	});
	const watch = (card: Node) => card instanceof HTMLElement && sizes.observe(card);
	const cards = new MutationObserver((changes) => {
		for (const { addedNodes } of changes) addedNodes.forEach(watch);
	});
	list.childNodes.forEach(watch);
	cards.observe(list, { childList: true });
	return () => {
		sizes.disconnect();
		cards.disconnect();
	};
}
