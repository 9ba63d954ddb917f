const SCROLL_KEYS = [' ', 'PageDown', 'PageUp', 'ArrowDown', 'ArrowUp', 'End', 'Home'];

const scrolls = (element: Element) =>
	element.scrollHeight > element.clientHeight &&
	/auto|scroll/.test(getComputedStyle(element).overflowY);

/**
 * Lets the keyboard scroll a page or popup that has just opened. Browsers only scroll containers of the
 * focused element, and at first that is the body or the dialog.
 */
export function focusScroller({ key, defaultPrevented }: KeyboardEvent): void {
	if (defaultPrevented || !SCROLL_KEYS.includes(key)) return;
	if (!document.activeElement?.matches('body, [role=dialog]')) return;
	let scroller = document.elementFromPoint(innerWidth / 2, innerHeight / 2) as HTMLElement | null;
	while (scroller && !scrolls(scroller)) scroller = scroller.parentElement;
	if (!scroller) return;
	scroller.tabIndex = -1;
	scroller.style.outline = 'none';
	scroller.focus({ preventScroll: true });
	// Otherwise, later clicks on text would focus it, too.
	scroller.addEventListener('blur', () => scroller.removeAttribute('tabindex'), { once: true });
}
