import { move, WHOLE, zoom, type Area, type Point, type Size, type View } from './zoom-view.ts';

/** A second touch within this time makes a double tap; until then a tap may still become one. */
export const DOUBLE_TAP_MS = 200;
const TAP_REACH = 24;
const LIMITS: [number, number] = [1, 4.5];
const TAP_FACTOR = 2;
/** Fingers that only meant to scroll change the size a little; less than this goes back. */
const LEAST_FACTOR = 1.2;
/** What is left of a glide's speed after each frame, and where it ends. */
const FRICTION = 0.94;
const MIN_SPEED = 0.4;

const distance = (a: Point, b: Point) => Math.hypot(a.x - b.x, a.y - b.y);

/** Where a finger is, or a mouse whose button is down. */
type Place = Pick<Touch | PointerEvent, 'clientX' | 'clientY' | 'target'>;
type Act = (id: number, place: Place, time: number) => void;

interface Options {
	/** The content is shown in another way now, or fingers have taken hold of it or let it go. */
	onChange?: (view: View, area: Area) => void;
	/** The second tap has begun. */
	onDoubleTap?: () => void;
	/** The size of the picture in the middle of the content, where it doesn't fill that. */
	pictureSize?: () => Size;
	/** Leaves the fingers to the content for now. */
	isPaused?: () => boolean;
}

/**
 * Lets two fingers, or a double tap, enlarge what an element holds, and one finger move it. Content
 * that is shown whole keeps its own scrolling.
 */
export class PinchZoom {
	view: View = WHOLE;
	#options: Options;
	#element: HTMLElement | undefined;
	#fingers = new Map<number, Point>();
	/** From the second finger until the last one has left. */
	#pinching = false;
	#pressed: (Point & { second: boolean }) | undefined;
	#lastTap = { x: 0, y: 0, time: -DOUBLE_TAP_MS };
	#speed: Point = { x: 0, y: 0 };
	#frame = 0;

	constructor(options: Options = {}) {
		this.#options = options;
	}

	/** To be attached to an element with one child. */
	attach = (element: HTMLElement) => {
		this.#element = element;
		const stop = new AbortController();
		const on = <Name extends keyof HTMLElementEventMap>(
			name: Name,
			listener: (event: HTMLElementEventMap[Name]) => void
		) => {
			// Scrolling waits for those that may hold it back.
			const passive = name !== 'touchmove';
			element.addEventListener(name, listener, { signal: stop.signal, passive });
		};
		// Once the browser scrolls, a finger's touches still tell where it is, but its pointer doesn't.
		const byTouch =
			(act: Act) =>
			({ changedTouches, timeStamp }: TouchEvent) => {
				for (const touch of changedTouches) act(touch.identifier, touch, timeStamp);
			};
		const byMouse = (act: Act) => (event: PointerEvent) => {
			if (event.pointerType !== 'touch') act(event.pointerId, event, event.timeStamp);
		};
		on('touchstart', ({ touches }) => this.#forgetLost(touches));
		on('touchstart', byTouch(this.#press));
		// Else the browser scrolls the content.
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

	/** Shows the content in another way, or whole again. */
	show(view: View = WHOLE, animated = false): void {
		this.view = view;
		const content = this.#element?.firstElementChild as HTMLElement | undefined;
		if (!content) return;
		content.style.transformOrigin = '0 0';
		content.style.transition = animated ? 'transform 300ms' : 'none';
		// Without a transform, whatever is fixed inside keeps to the screen.
		content.style.transform =
			view.factor === 1 ? '' : `translate(${view.x}px, ${view.y}px) scale(${view.factor})`;
		this.#options.onChange?.(view, this.#area);
	}

	/** Moves to the upper left or right corner of what is enlarged. */
	showCorner(right: boolean): void {
		this.#move({ x: right ? -Infinity : Infinity, y: Infinity });
	}

	/** To be called when the element or its picture has changed its size. */
	keepInside(): void {
		if (this.view.factor > 1) this.#move({ x: 0, y: 0 });
	}

	#move(by: Point): void {
		this.show(move(this.view, by, this.#area));
	}

	get #area(): Area {
		const { clientWidth: width, clientHeight: height } = this.#element!;
		return { width, height, picture: this.#options.pictureSize?.() };
	}

	/** The content is enlarged or held by two fingers: nothing else should move it. */
	get isAtWork(): boolean {
		return !this.#options.isPaused?.() && (this.#pinching || this.view.factor > 1);
	}

	#pointOf({ clientX, clientY }: Place): Point {
		const { left, top } = this.#element!.getBoundingClientRect();
		return { x: clientX - left, y: clientY - top };
	}

	/** A finger that was on something which has gone meanwhile never tells that it was lifted. */
	#forgetLost(touches: TouchList): void {
		const ids = [...touches].map(({ identifier }) => identifier);
		for (const id of this.#fingers.keys()) if (!ids.includes(id)) this.#fingers.delete(id);
	}

	/** The middle between the fingers, and how far they are apart. */
	#grip() {
		const [a, b = a] = [...this.#fingers.values()] as [Point, Point?];
		return { x: (a.x + b.x) / 2, y: (a.y + b.y) / 2, width: distance(a, b) };
	}

	#press: Act = (id, place, time) => {
		cancelAnimationFrame(this.#frame);
		const at = this.#pointOf(place);
		this.#fingers.set(id, at);
		this.#speed = { x: 0, y: 0 };
		this.#pressed = undefined;
		if (this.#options.isPaused?.()) return;
		if (this.#fingers.size > 1) {
			this.#pinching = true;
			return this.show(this.view);
		}
		if ((place.target as Element).closest('button, a, input')) return;
		const second =
			time - this.#lastTap.time < DOUBLE_TAP_MS && distance(at, this.#lastTap) < TAP_REACH;
		this.#pressed = { ...at, second };
		if (second) this.#options.onDoubleTap?.();
	};

	#drag: Act = (id, place) => {
		if (!this.#fingers.has(id)) return;
		const before = this.#grip();
		this.#fingers.set(id, this.#pointOf(place));
		if (!this.isAtWork) return;
		const now = this.#grip();
		this.#speed = { x: now.x - before.x, y: now.y - before.y };
		const growth = before.width > 0 ? now.width / before.width : 1;
		const moved = move(this.view, this.#speed, this.#area);
		this.show(zoom(moved, growth, now, this.#area, LIMITS));
	};

	#dragByMouse: Act = (id, place, time) => {
		// It may leave the element; to capture it earlier would take clicks from the content.
		if (this.#fingers.has(id) && this.isAtWork) this.#element!.setPointerCapture(id);
		this.#drag(id, place, time);
	};

	#lift: Act = (id, place, time) => {
		this.#fingers.delete(id);
		const at = this.#pointOf(place);
		const pressed = this.#pressed;
		this.#pressed = undefined;
		if (this.#fingers.size > 0) return;
		const pinched = this.#pinching;
		this.#pinching = false;
		if (pressed && distance(pressed, at) < TAP_REACH / 2) {
			this.#lastTap = { ...at, time: pressed.second ? -DOUBLE_TAP_MS : time };
			if (!pressed.second) return;
			const closer = () => zoom(this.view, TAP_FACTOR, at, this.#area, LIMITS);
			this.show(this.view.factor > 1 ? WHOLE : closer(), true);
		} else if (this.view.factor >= LEAST_FACTOR) this.#glide();
		else if (pinched) this.show(WHOLE, true);
	};

	#glide = () => {
		const { x, y } = this.#speed;
		if (Math.hypot(x, y) < MIN_SPEED) return;
		this.#move(this.#speed);
		this.#speed = { x: x * FRICTION, y: y * FRICTION };
		this.#frame = requestAnimationFrame(this.#glide);
	};
}
