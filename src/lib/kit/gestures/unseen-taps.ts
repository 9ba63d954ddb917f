import { isPageHidden } from '#lib/core/history/history.ts';

/**
 * Time for which an element that appears under the finger ignores taps, because nobody has seen it yet.
 */
const UNSEEN_MS = 450;
/** Taps closer together than this count as taps at the same position. */
const SAME_POSITION_PX = 32;
const OPENING_MS = 200;
const POLL_MS = 100;
/** Number of polls for which a button that spends coins must have been visible. */
const POLLS_BEFORE_SPENDING = 10;
/** Minimum number of polls between a tap that was too early and one that counts. */
const POLLS_AFTER_EARLY_TAP = 4;
/** After this time, another tap at the same position is always deliberate. */
const WATCH_MS = 20_000;

const CONTROL =
	'a, button, input, label, select, textarea, summary, [role=button], [role=option], [role=tab], .popup-layer';

/** Controls that a second tap would set back to their previous state. */
const TOGGLE =
	'[aria-expanded], [aria-pressed], [role=checkbox], [role=switch], input[type=checkbox]';

/** Returns the same element for a field and its label, because a tap on either is a tap on both. */
function controlOf(element: Element | null): Element {
	const control = element?.closest<HTMLInputElement>(CONTROL);
	return control?.labels?.[0] ?? control ?? document.body;
}

/** Whether the element's popup is opening. The slow end of the animation doesn't count. */
const isMoving = (element: Element) =>
	[...(element.closest('.popup-layer')?.children ?? [])].some((part) =>
		part.getAnimations().some(({ currentTime }) => Number(currentTime) < OPENING_MS)
	);

/**
 * Ignores taps on elements that the user can't have seen: in a popup that is still opening, and the
 * second tap of a double tap if the first one has brought another element under the finger. Also ignores
 * the second tap on a toggle, because it would undo the first.
 */
export function ignoreUnseenTaps(): () => void {
	let lastTap: { x: number; y: number } | undefined;
	let control: Element = document.body;
	let appearedAt = -Infinity;
	let polling: ReturnType<typeof setInterval> | undefined;
	let lastToggle: { toggle: Element; at: number } | undefined;
	/** Field that the browser clicks after its label, as part of the same tap. */
	let labelled: Element | null | undefined;

	function noteControl(current: Element) {
		if (current === control) return;
		control = current;
		appearedAt = performance.now();
	}

	function watch({ clientX: x, clientY: y, target }: MouseEvent) {
		clearInterval(polling);
		lastTap = { x, y };
		control = controlOf(target as Element);
		appearedAt = -Infinity;
		const end = performance.now() + WATCH_MS;
		polling = setInterval(() => {
			noteControl(controlOf(document.elementFromPoint(x, y)));
			if (performance.now() < end) return;
			clearInterval(polling);
			lastTap = undefined;
		}, POLL_MS);
	}

	function onClick(event: MouseEvent) {
		const target = event.target as Element;
		// Clicks by keyboard have `detail` 0 and no position.
		if (!event.isTrusted || event.detail === 0 || target === labelled) return;
		const isSamePosition =
			lastTap &&
			Math.hypot(event.clientX - lastTap.x, event.clientY - lastTap.y) < SAME_POSITION_PX;
		// Check the exact position of the last tap, because a neighbouring control isn't a new one.
		if (lastTap && isSamePosition)
			noteControl(controlOf(document.elementFromPoint(lastTap.x, lastTap.y)));
		const now = performance.now();
		const isNew = isSamePosition && now - appearedAt < UNSEEN_MS;
		const field = target.closest('label')?.control;
		const toggle = (field ?? target).closest(TOGGLE);
		const isUndoing = lastToggle?.toggle === toggle && now - lastToggle.at < UNSEEN_MS;
		if (!isNew && !isUndoing && !isMoving(target)) {
			lastToggle = toggle ? { toggle, at: now } : undefined;
			labelled = field;
			setTimeout(() => (labelled = undefined));
			return watch(event);
		}
		event.preventDefault();
		event.stopImmediatePropagation();
	}

	addEventListener('click', onClick, true);
	return () => {
		clearInterval(polling);
		removeEventListener('click', onClick, true);
	};
}

/**
 * For buttons that spend coins or give something away: ignores taps until the button has been visible and
 * at rest for a second. Counts painted frames, because a slow device may show nothing for a while.
 */
export function ignoreTapsUntilVisible(element: Element): () => void {
	let pollsLeft = POLLS_BEFORE_SPENDING;
	let frame = 0;
	let timer: ReturnType<typeof setTimeout>;

	function poll() {
		const top = [...document.querySelectorAll('.popup-layer')].at(-1) ?? null;
		const isOnTop = !isPageHidden() && top === element.closest('.popup-layer');
		const isStill = isOnTop && !isMoving(element);
		pollsLeft = isStill ? pollsLeft - 1 : POLLS_BEFORE_SPENDING;
		updateState();
		timer = setTimeout(() => (frame = requestAnimationFrame(poll)), POLL_MS);
	}
	const isSeen = () => pollsLeft < 0;
	const updateState = () => (element.ariaDisabled = isSeen() ? null : 'true');

	function drop(event: Event) {
		if (isSeen()) return;
		// Otherwise, a series of quick taps would pay at the end of the delay.
		pollsLeft = Math.max(pollsLeft, POLLS_AFTER_EARLY_TAP);
		event.preventDefault();
		event.stopImmediatePropagation();
	}

	updateState();
	frame = requestAnimationFrame(poll);
	element.addEventListener('click', drop, true);
	return () => {
		clearTimeout(timer);
		cancelAnimationFrame(frame);
		element.removeEventListener('click', drop, true);
	};
}
