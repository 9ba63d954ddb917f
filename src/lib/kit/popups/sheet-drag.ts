/** From this speed on, in px per ms, a finger throws the sheet instead of placing it. */
const THROW_SPEED = 0.4;
/** How much of the finger's way tells its speed, at least. */
const TRAIL_MS = 50;
/** A finger that has stood still for so long throws nothing. */
const STILL_MS = 100;
/** How long after scrolling a pull still belongs to the list, which may be gliding. */
const SCROLL_REST_MS = 500;
/** To ask for a place while it scrolls costs a layout: not in every frame. */
const SCROLL_CHECK_MS = 100;

export interface Draggable {
	/** The shares of its height at which the sheet may rest; none if it cannot be dragged. */
	readonly stops: readonly number[];
	readonly stop: number;
	drag(shown: number): void;
	release(stop: number): void;
}

/** Where a sheet comes to rest that was let go; the speed is positive downwards. */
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

/** How fast a finger moved when it let go, in px per ms; busy phones tell of few points. */
export function speedOf(trail: readonly TrailPoint[], letGoAt: number): number {
	const last = trail.at(-1)!;
	const first = trail.findLast(({ time }) => last.time - time >= TRAIL_MS) ?? trail[0]!;
	if (first === last || letGoAt - last.time > STILL_MS) return 0;
	return (last.y - first.y) / (last.time - first.time);
}

/** What scrolls up and down under the finger; nothing where something is dragged by itself. */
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

/** Lets the finger move a sheet, unless it scrolls or drags something inside. */
export function followFinger(element: HTMLElement, sheet: Draggable): () => void {
	const handle = element.querySelector<HTMLElement>('.popup-handle');
	let holder: 'sheet' | 'content' | undefined;
	let scrollers: Element[] = [];
	let start = { x: 0, y: 0 };
	let trail: TrailPoint[] = [];
	let shown = 0;
	let scrolledAt = -SCROLL_REST_MS;
	let checkedAt = -SCROLL_CHECK_MS;

	function grab(y: number) {
		holder = 'sheet';
		start.y = y;
		shown = sheet.stop;
	}

	/** The sheet goes back to where it rested, until the next touch. */
	function giveUp() {
		if (holder === 'sheet') sheet.release(sheet.stop);
		holder = 'content';
	}

	function pull(y: number, time: number) {
		// The phone was turned meanwhile, and the sheet is a card.
		if (sheet.stops.length === 0) return giveUp();
		trail.push({ y, time });
		const lowest = Math.min(...sheet.stops);
		shown = Math.min(1, sheet.stop - (y - start.y) / element.offsetHeight);
		// A sheet that cannot go lower gives way a little.
		if (shown < lowest) shown = lowest - (lowest - shown) / 5;
		sheet.drag(shown);
	}

	function letGo(time: number) {
		if (holder !== 'sheet') return;
		if (sheet.stops.length === 0) return giveUp();
		holder = undefined;
		sheet.release(restingStop(shown, speedOf(trail, time), sheet.stops));
	}

	function decide(dx: number, dy: number): 'sheet' | 'content' {
		if (Math.abs(dx) > Math.abs(dy)) return 'content';
		if (dy < 0) return sheet.stop < Math.max(...sheet.stops) ? 'sheet' : 'content';
		return scrollers.some(({ scrollTop }) => scrollTop > 0) ? 'content' : 'sheet';
	}

	function onTouchstart(event: TouchEvent) {
		// Two fingers mean what they lie on.
		if (event.touches.length > 1) return giveUp();
		const touch = event.touches[0]!;
		start = { x: touch.clientX, y: touch.clientY };
		trail = [{ y: touch.clientY, time: event.timeStamp }];
		const target = event.target as HTMLElement;
		// It alone hears of the finger's end, should it leave the page before.
		target.addEventListener('touchend', onTouchend, { signal, once: true });
		target.addEventListener('touchcancel', onTouchend, { signal, once: true });
		const found = handle?.contains(target) ? [] : findScrollers(target, element);
		scrollers = found ?? [];
		const gliding = scrollers.length > 0 && event.timeStamp - scrolledAt < SCROLL_REST_MS;
		holder = sheet.stops.length === 0 || !found || gliding ? 'content' : undefined;
	}

	// Not passive: what moves the sheet must not scroll its content too.
	function onTouchmove(event: TouchEvent) {
		const { clientX: x, clientY: y } = event.touches[0]!;
		if (!holder) {
			if (event.defaultPrevented) holder = 'content';
			else if (x !== start.x || y !== start.y) holder = decide(x - start.x, y - start.y);
			if (holder === 'sheet') grab(y);
		}
		if (holder !== 'sheet') return;
		if (event.cancelable) event.preventDefault();
		pull(y, event.timeStamp);
	}

	const onTouchend = ({ timeStamp }: TouchEvent) => letGo(timeStamp);

	function onScroll({ target, timeStamp }: Event) {
		if (timeStamp - checkedAt < SCROLL_CHECK_MS) return;
		checkedAt = timeStamp;
		if ((target as Element).scrollTop > 0) scrolledAt = timeStamp;
	}

	// A mouse moves the sheet by its handle alone, since it selects text elsewhere.
	function onPointerdown(event: PointerEvent) {
		if (event.pointerType !== 'mouse' || sheet.stops.length === 0) return;
		handle!.setPointerCapture(event.pointerId);
		trail = [{ y: event.clientY, time: event.timeStamp }];
		grab(event.clientY);
	}
	function onPointermove(event: PointerEvent) {
		if (event.pointerType === 'mouse' && holder === 'sheet') pull(event.clientY, event.timeStamp);
	}
	function onPointerup(event: PointerEvent) {
		if (event.pointerType === 'mouse') letGo(event.timeStamp);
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
