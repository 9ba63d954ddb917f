/** The element in which this one scrolls; null where that is the page. */
export function scrollParent(element: Element): Element | null {
	let parent = element.parentElement;
	while (parent && !/auto|scroll/.test(getComputedStyle(parent).overflow)) {
		parent = parent.parentElement;
	}
	return parent;
}
