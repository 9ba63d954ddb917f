import { move, WHOLE, zoom, type Area, type Point, type Size, type View } from './zoom-view.ts';

export const DOUBLE_TAP_MS = 200;
const TAP_TOLERANCE_PX = 24;
const LIMITS: [number, number] = [1, 4.5];
const TAP_FACTOR = 2;
/**
 * Below this zoom factor the view is reset, because scrolling fingers often zoom a little by accident.
 */
const MIN_FACTOR = 1.2;
/** Part of the speed that remains after each frame, once the fingers are lifted. */
const FRICTION = 0.94;
const MIN_SPEED = 0.4;
/** If a finger rests this long before it is lifted, the content stops. */
const REST_MS = 100;
const FRAME_MS = 1000 / 60;

const distance = (a: Point, b: Point) => Math.hypot(a.x - b.x, a.y - b.y);

type PointerPosition = Pick<Touch | PointerEvent, 'clientX' | 'clientY' | 'target'>;
type Handler = (id: number, position: PointerPosition, time: number) => void;

interface Options {
	/** Called when the view changes and when a pinch starts. */
	onChange?: (view: View, area: Area) => void;
	/** Called at the start of the second tap. */
	onDoubleTap?: () => void;
	/** Size of the image that is centred in the content, if smaller than the content. */
	pictureSize?: () => Size;
	/** Scroll container in the content, which scrolls when users pan beyond the upper or lower edge. */
	scroller?: () => HTMLElement | undefined;
	/** While true, all gestures are left to the content. */
	isPaused?: () => boolean;
}

/**
 * Zooms an element's content by pinch or double tap, and pans it with one finger while zoomed. Otherwise
 * the content keeps its native scrolling.
 */
export class PinchZoom {
	view: View = WHOLE;
	#options: Options;
	#element: HTMLElement | undefined;
	#fingers = new Map<number, Point>();
	/** True from the second finger's touch until all fingers are lifted. */
	#pinching = false;
	#pressed: (Point & { second: boolean }) | undefined;
	#lastTap = { x: 0, y: 0, time: -DOUBLE_TAP_MS };
	/** In px per frame. */
	#speed: Point = { x: 0, y: 0 };
	#movedAt = 0;
	#frame = 0;

	constructor(options: Options = {}) {
		this.#options = options;
	}

	/** Attachment for an element with a single child, which is zoomed. */
	attach = (element: HTMLElement) => {
		this.#element = element;
		const stop = new AbortController();
		const on = <Name extends keyof HTMLElementEventMap>(
			name: Name,
			listener: (event: HTMLElementEventMap[Name]) => void
		) => {
			// Only `touchmove` calls `preventDefault()`; the browser delays scrolling for non-passive
			// listeners.
			const passive = name !== 'touchmove';
			element.addEventListener(name, listener, { signal: stop.signal, passive });
		};
		// Fingers need touch events, because browsers cancel pointer events when they start to scroll.
		const byTouch =
			(handle: Handler) =>
			({ changedTouches, timeStamp }: TouchEvent) => {
				for (const touch of changedTouches) handle(touch.identifier, touch, timeStamp);
			};
		const byMouse = (handle: Handler) => (event: PointerEvent) => {
			if (event.pointerType !== 'touch') handle(event.pointerId, event, event.timeStamp);
		};
		on('touchstart', ({ touches }) => this.#removeLostFingers(touches));
		on('touchstart', byTouch(this.#press));
		// Keeps the browser from scrolling during a zoom gesture.
		on('touchmove', (event) => {
			if (event.cancelable && this.isAtWork) event.preventDefault();
		});
		on('touchmove', byTouch(this.#drag));
		on('touchend', byTouch(this.#lift));
		on('touchcancel', byTouch(this.#lift));
		on('pointerdown', byMouse(this.#press));
		on('pointermove', byMouse(this.#dragByMouse));
		on('pointerup', byMouse(this.#lift));
		return () => {
			stop.abort();
			cancelAnimationFrame(this.#frame);
		};
	};

	/** Sets the zoom and position; by default resets both. */
	show(view: View = WHOLE, animated = false): void {
		this.view = view;
		const content = this.#element?.firstElementChild as HTMLElement | undefined;
		if (!content) return;
		content.style.transformOrigin = '0 0';
		content.style.transition = animated ? 'transform 300ms' : 'none';
		// A transform would make elements with `position: fixed` inside scroll with the content.
		content.style.transform =
			view.factor === 1 ? '' : `translate(${view.x}px, ${view.y}px) scale(${view.factor})`;
		this.#options.onChange?.(view, this.#area);
	}

	showCorner(right: boolean): void {
		this.#move({ x: right ? -Infinity : Infinity, y: Infinity });
	}

	/** Corrects the position after the element or its image has changed size. */
	clampView(): void {
		if (this.view.factor > 1) this.#move({ x: 0, y: 0 });
	}

	#move(by: Point): void {
		this.show(move(this.view, by, this.#area));
	}

	/** Returns the view after panning. Scrolls the content by the part that exceeds the view's limits. */
	#pan(by: Point): View {
		const view = move(this.view, by, this.#area);
		const scroller = this.#options.scroller?.();
		const excess = this.view.y + by.y - view.y;
		if (!scroller || excess === 0) return view;
		const before = scroller.scrollTop;
		// WebKit only scrolls by whole px, so scroll a bit further and move the view back by the difference.
		scroller.scrollTop -= Math.sign(excess) * Math.ceil(Math.abs(excess) / view.factor);
		const scrolled = (before - scroller.scrollTop) * view.factor;
		return move(view, { x: 0, y: excess - scrolled }, this.#area);
	}

	get #area(): Area {
		const { clientWidth: width, clientHeight: height } = this.#element!;
		return { width, height, picture: this.#options.pictureSize?.() };
	}

	/** Whether the content is zoomed or being pinched, so that no other gesture should move it. */
	get isAtWork(): boolean {
		return !this.#options.isPaused?.() && (this.#pinching || this.view.factor > 1);
	}

	#pointOf({ clientX, clientY }: PointerPosition): Point {
		const { left, top } = this.#element!.getBoundingClientRect();
		return { x: clientX - left, y: clientY - top };
	}

	/**
	 * Removes fingers that are no longer on the screen: a touch on a removed element never fires
	 * `touchend`.
	 */
	#removeLostFingers(touches: TouchList): void {
		const ids = [...touches].map(({ identifier }) => identifier);
		for (const id of this.#fingers.keys()) if (!ids.includes(id)) this.#fingers.delete(id);
	}

	/** Centre between the fingers, and their distance. */
	#grip() {
		const [a, b = a] = [...this.#fingers.values()] as [Point, Point?];
		return { x: (a.x + b.x) / 2, y: (a.y + b.y) / 2, width: distance(a, b) };
	}

	#press: Handler = (id, position, time) => {
		cancelAnimationFrame(this.#frame);
		const at = this.#pointOf(position);
		this.#fingers.set(id, at);
		this.#speed = { x: 0, y: 0 };
		this.#movedAt = time;
		this.#pressed = undefined;
		if (this.#options.isPaused?.()) return;
		if (this.#fingers.size > 1) {
			this.#pinching = true;
			return this.show(this.view);
		}
		if ((position.target as Element).closest('button, a, input')) return;
		const second =
			time - this.#lastTap.time < DOUBLE_TAP_MS && distance(at, this.#lastTap) < TAP_TOLERANCE_PX;
		this.#pressed = { ...at, second };
		if (second) this.#options.onDoubleTap?.();
	};

	#drag: Handler = (id, position, time) => {
		if (!this.#fingers.has(id)) return;
		// After a dropped frame, the event contains the movement of several frames.
		const frames = Math.max(1, (time - this.#movedAt) / FRAME_MS);
		this.#movedAt = time;
		const before = this.#grip();
		this.#fingers.set(id, this.#pointOf(position));
		if (!this.isAtWork) return;
		const now = this.#grip();
		const moved = { x: now.x - before.x, y: now.y - before.y };
		this.#speed = { x: moved.x / frames, y: moved.y / frames };
		const growth = before.width > 0 ? now.width / before.width : 1;
		this.show(zoom(this.#pan(moved), growth, now, this.#area, LIMITS));
	};

	#dragByMouse: Handler = (id, position, time) => {
		// Keeps the drag alive outside the element. Capturing earlier would suppress clicks on the content.
		if (this.#fingers.has(id) && this.isAtWork) this.#element!.setPointerCapture(id);
		this.#drag(id, position, time);
	};

	#lift: Handler = (id, position, time) => {
		this.#fingers.delete(id);
		const at = this.#pointOf(position);
		const pressed = this.#pressed;
		this.#pressed = undefined;
		if (this.#fingers.size > 0) return;
		if (time - this.#movedAt > REST_MS) this.#speed = { x: 0, y: 0 };
		const pinched = this.#pinching;
		this.#pinching = false;
		if (pressed && distance(pressed, at) < TAP_TOLERANCE_PX / 2) {
			this.#lastTap = { ...at, time: pressed.second ? -DOUBLE_TAP_MS : time };
			if (!pressed.second) return;
			const closer = () => zoom(this.view, TAP_FACTOR, at, this.#area, LIMITS);
			this.show(this.view.factor > 1 ? WHOLE : closer(), true);
		} else if (this.view.factor >= MIN_FACTOR) this.#glide();
		else if (pinched) this.show(WHOLE, true);
	};

	#glide = () => {
		const { x, y } = this.#speed;
		if (Math.hypot(x, y) < MIN_SPEED) return;
		this.show(this.#pan(this.#speed));
		this.#speed = { x: x * FRICTION, y: y * FRICTION };
		this.#frame = requestAnimationFrame(this.#glide);
	};
}
