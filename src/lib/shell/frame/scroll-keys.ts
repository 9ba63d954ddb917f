const SCROLL_KEYS = [' ', 'PageDown', 'PageUp', 'ArrowDown', 'ArrowUp', 'End', 'Home'];

const scrolls = (element: Element) =>
	element.scrollHeight > element.clientHeight &&
	/auto|scroll/.test(getComputedStyle(element).overflowY);

/** Returns the element itself or its closest ancestor that scrolls vertically. */
function scrollerOf(element: Element | null): HTMLElement | null {
	while (element && !scrolls(element)) element = element.parentElement;
	return element as HTMLElement | null;
}

/**
 * Lets the keyboard scroll the page or popup while the focus is outside its scroll container, for example
 * on a tab or, after opening, on the body. Browsers only scroll containers of the focused element.
 */
export function focusScroller({ key, defaultPrevented }: KeyboardEvent): void {
	const focused = document.activeElement;
	if (defaultPrevented || !SCROLL_KEYS.includes(key) || scrollerOf(focused)) return;
	// These elements have their own functions for the keys.
	if (focused?.matches('input, textarea, select, [contenteditable], iframe')) return;
	if (key === ' ' && focused?.matches('button')) return;
	const area = focused?.closest('[role=dialog]') ?? document.body;
	const { x, width } = area.getBoundingClientRect();
	const scroller = scrollerOf(document.elementFromPoint(x + width / 2, innerHeight / 2));
	if (!scroller) return;
	if (!scroller.hasAttribute('tabindex')) {
		scroller.tabIndex = -1;
		scroller.style.outline = 'none';
		// Otherwise, it would get the focus instead of the heading when a popup shows its next step.
		scroller.addEventListener('blur', () => scroller.removeAttribute('tabindex'), { once: true });
	}
	scroller.focus({ preventScroll: true });
}
