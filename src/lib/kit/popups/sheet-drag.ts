/**
 * From this speed in px per ms, releasing the sheet moves it on to the next stop instead of the nearest.
 */
const THROW_SPEED = 0.4;
/** Minimum time span over which the finger's speed is measured. */
const TRAIL_MS = 50;
/** After resting for this long, a finger has no speed. */
const STILL_MS = 100;
/**
 * For this long after scrolling, a pull doesn't move the sheet, because the list may still be scrolling
 * by momentum.
 */
const SCROLL_REST_MS = 500;
/** Reading `scrollTop` while scrolling forces a layout, so it isn't done in every frame. */
const SCROLL_CHECK_MS = 100;

export interface Draggable {
	/** Fractions of the height at which the sheet can rest; empty if it can't be dragged. */
	readonly stops: readonly number[];
	readonly stop: number;
	drag(shown: number): void;
	release(stop: number): void;
}

/** Returns the stop to which a released sheet moves. A positive `speed` is downwards. */
export function restingStop(shown: number, speed: number, stops: readonly number[]): number {
	const ahead = stops.filter((stop) => (speed > 0 ? stop < shown : stop > shown));
	const thrown = Math.abs(speed) > THROW_SPEED && ahead.length > 0;
	return (thrown ? ahead : stops).reduce((best, stop) =>
		Math.abs(stop - shown) < Math.abs(best - shown) ? stop : best
	);
}

interface TrailPoint {
	y: number;
	time: number;
}

/** Speed of a finger when lifted, in px per ms. Busy phones report few touch points. */
export function speedOf(trail: readonly TrailPoint[], liftedAt: number): number {
	const last = trail.at(-1)!;
	const first = trail.findLast(({ time }) => last.time - time >= TRAIL_MS) ?? trail[0]!;
	if (first === last || liftedAt - last.time > STILL_MS) return 0;
	return (last.y - first.y) / (last.time - first.time);
}

/**
 * Returns the scroll containers around the touched element, or undefined if an element handles dragging
 * itself.
 */
function findScrollers(target: Element, sheet: Element): Element[] | undefined {
	const scrollers: Element[] = [];
	for (let element = target; element !== sheet; element = element.parentElement!) {
		const { overflowY, touchAction } = getComputedStyle(element);
		if (touchAction === 'none') return undefined;
		const scrolls = overflowY === 'auto' || overflowY === 'scroll';
		if (scrolls && element.scrollHeight > element.clientHeight) scrollers.push(element);
	}
	return scrollers;
}

/** Lets users drag a sheet by touch, unless the gesture scrolls or drags something inside. */
export function followFinger(element: HTMLElement, sheet: Draggable): () => void {
	const handle = element.querySelector<HTMLElement>('.popup-handle');
	let dragged: 'sheet' | 'content' | undefined;
	let scrollers: Element[] = [];
	let start = { x: 0, y: 0 };
	let trail: TrailPoint[] = [];
	let shown = 0;
	let scrolledAt = -SCROLL_REST_MS;
	let checkedAt = -SCROLL_CHECK_MS;

	function startDrag(y: number) {
		dragged = 'sheet';
		start.y = y;
		shown = sheet.stop;
	}

	/** Moves the sheet back to its last stop. */
	function cancelDrag() {
		if (dragged === 'sheet') sheet.release(sheet.stop);
		dragged = 'content';
	}

	function moveSheet(y: number, time: number) {
		// Without stops, the sheet is a centred card, because the phone has been rotated during the drag.
		if (sheet.stops.length === 0) return cancelDrag();
		trail.push({ y, time });
		const lowest = Math.min(...sheet.stops);
		shown = Math.min(1, sheet.stop - (y - start.y) / element.offsetHeight);
		// Below its lowest stop, the sheet follows the finger with resistance.
		if (shown < lowest) shown = lowest - (lowest - shown) / 5;
		sheet.drag(shown);
	}

	function endDrag(time: number) {
		if (dragged !== 'sheet') return;
		if (sheet.stops.length === 0) return cancelDrag();
		dragged = undefined;
		sheet.release(restingStop(shown, speedOf(trail, time), sheet.stops));
	}

	function decide(dx: number, dy: number): 'sheet' | 'content' {
		if (Math.abs(dx) > Math.abs(dy)) return 'content';
		if (dy < 0) return sheet.stop < Math.max(...sheet.stops) ? 'sheet' : 'content';
		return scrollers.some(({ scrollTop }) => scrollTop > 0) ? 'content' : 'sheet';
	}

	function onTouchstart(event: TouchEvent) {
		// Two fingers are a gesture for the content, such as zooming.
		if (event.touches.length > 1) return cancelDrag();
		const touch = event.touches[0]!;
		start = { x: touch.clientX, y: touch.clientY };
		trail = [{ y: touch.clientY, time: event.timeStamp }];
		const target = event.target as HTMLElement;
		// On the target itself: if it's removed during the drag, its events don't bubble to the sheet.
		target.addEventListener('touchend', onTouchend, { signal, once: true });
		target.addEventListener('touchcancel', onTouchend, { signal, once: true });
		const found = handle?.contains(target) ? [] : findScrollers(target, element);
		scrollers = found ?? [];
		const gliding = scrollers.length > 0 && event.timeStamp - scrolledAt < SCROLL_REST_MS;
		dragged = sheet.stops.length === 0 || !found || gliding ? 'content' : undefined;
	}

	// Not a passive listener, because `preventDefault()` keeps the content from scrolling while the sheet
	// moves.
	function onTouchmove(event: TouchEvent) {
		const { clientX: x, clientY: y } = event.touches[0]!;
		if (!dragged) {
			if (event.defaultPrevented) dragged = 'content';
			else if (x !== start.x || y !== start.y) dragged = decide(x - start.x, y - start.y);
			if (dragged === 'sheet') startDrag(y);
		}
		if (dragged !== 'sheet') return;
		if (event.cancelable) event.preventDefault();
		moveSheet(y, event.timeStamp);
	}

	const onTouchend = ({ timeStamp }: TouchEvent) => endDrag(timeStamp);

	function onScroll({ target, timeStamp }: Event) {
		if (timeStamp - checkedAt < SCROLL_CHECK_MS) return;
		checkedAt = timeStamp;
		if ((target as Element).scrollTop > 0) scrolledAt = timeStamp;
	}

	// A mouse drags the sheet only by its handle, because elsewhere it selects text.
	function onPointerdown(event: PointerEvent) {
		if (event.pointerType !== 'mouse' || sheet.stops.length === 0) return;
		handle!.setPointerCapture(event.pointerId);
		trail = [{ y: event.clientY, time: event.timeStamp }];
		startDrag(event.clientY);
	}
	function onPointermove(event: PointerEvent) {
		if (event.pointerType === 'mouse' && dragged === 'sheet')
			moveSheet(event.clientY, event.timeStamp);
	}
	function onPointerup(event: PointerEvent) {
		if (event.pointerType === 'mouse') endDrag(event.timeStamp);
	}

	const listening = new AbortController();
	const { signal } = listening;
	element.addEventListener('touchstart', onTouchstart, { signal, passive: true });
	element.addEventListener('touchmove', onTouchmove, { signal, passive: false });
	element.addEventListener('scroll', onScroll, { signal, capture: true, passive: true });
	handle?.addEventListener('pointerdown', onPointerdown, { signal });
	handle?.addEventListener('pointermove', onPointermove, { signal });
	handle?.addEventListener('pointerup', onPointerup, { signal });
	return () => listening.abort();
}
