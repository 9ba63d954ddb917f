/** Returns the closest scroll container, or null if the page itself scrolls. */
export function scrollParent(element: Element): Element | null {
	let parent = element.parentElement;
	while (parent && !/auto|scroll/.test(getComputedStyle(parent).overflow)) {
		parent = parent.parentElement;
	}
	return parent;
}
