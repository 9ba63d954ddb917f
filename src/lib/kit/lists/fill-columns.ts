/** The height of a grid's row, which VIEWS.columns knows too, and the gap below each card. */
const ROW_PX = 8;
const GAP_PX = 16;

/** Lets cards of different heights follow each other without holes in the columns of a grid. */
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
