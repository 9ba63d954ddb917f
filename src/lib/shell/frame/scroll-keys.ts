const SCROLL_KEYS = [' ', 'PageDown', 'PageUp', 'ArrowDown', 'ArrowUp', 'End', 'Home'];

const scrolls = (element: Element) =>
	element.scrollHeight > element.clientHeight &&
	/auto|scroll/.test(getComputedStyle(element).overflowY);

/**
 * Lets the keyboard scroll a page or popup that has just opened. Browsers only scroll containers of the
 * focused element, and at first that is the body, the dialog or the heading of a popup's new step.
 */
export function focusScroller({ key, defaultPrevented }: KeyboardEvent): void {
	if (defaultPrevented || !SCROLL_KEYS.includes(key)) return;
	const focused = document.activeElement;
	if (!focused?.matches('body, [role=dialog], h1, h2')) return;
	const { x, width } = (focused.closest('[role=dialog]') ?? focused).getBoundingClientRect();
	let scroller = document.elementFromPoint(x + width / 2, innerHeight / 2) as HTMLElement | null;
	while (scroller && !scrolls(scroller)) scroller = scroller.parentElement;
	if (!scroller) return;
	if (!scroller.hasAttribute('tabindex')) {
		scroller.tabIndex = -1;
		scroller.style.outline = 'none';
		// Otherwise, it would get the focus instead of the heading when a popup shows its next step.
		scroller.addEventListener('blur', () => scroller.removeAttribute('tabindex'), { once: true });
	}
	scroller.focus({ preventScroll: true });
}
