import { move, WHOLE, zoom, type Area, type Point, type Size, type View } from './zoom-view.ts';

/** A second touch within this time makes a double tap; until then a tap may still become one. */
export const DOUBLE_TAP_MS = 200;
const TAP_REACH = 24;
const LIMITS: [number, number] = [1, 4.5];
const TAP_FACTOR = 2;
/** What is left of a glide's speed after each frame, and where it ends. */
const FRICTION = 0.94;
const MIN_SPEED = 0.4;

const distance = (a: Point, b: Point) => Math.hypot(a.x - b.x, a.y - b.y);

interface Options {
	/** The content is shown in another way now. */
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
		) => element.addEventListener(name, listener, { signal: stop.signal, passive: false });
		on('pointerdown', this.#press);
		on('pointermove', this.#drag);
		on('pointerup', this.#lift);
		on('pointercancel', ({ pointerId }) => this.#fingers.delete(pointerId));
		// Else the browser scrolls the content, and the fingers are lost to it.
		on('touchmove', (event) => {
			if (event.cancelable && this.#isAtWork) event.preventDefault();
		});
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

	get #isAtWork(): boolean {
		return !this.#options.isPaused?.() && (this.#fingers.size > 1 || this.view.factor > 1);
	}

	#place({ clientX, clientY }: PointerEvent): Point {
		const { left, top } = this.#element!.getBoundingClientRect();
		return { x: clientX - left, y: clientY - top };
	}

	/** The middle between the fingers, and how far they are apart. */
	#grip() {
		const [a, b = a] = [...this.#fingers.values()] as [Point, Point?];
		return { x: (a.x + b.x) / 2, y: (a.y + b.y) / 2, width: distance(a, b) };
	}

	#press = (event: PointerEvent) => {
		cancelAnimationFrame(this.#frame);
		const at = this.#place(event);
		this.#fingers.set(event.pointerId, at);
		this.#speed = { x: 0, y: 0 };
		this.#pressed = undefined;
		const isControl = (event.target as Element).closest('button, a, input');
		if (this.#fingers.size > 1 || isControl || this.#options.isPaused?.()) return;
		const { time } = this.#lastTap;
		const second =
			event.timeStamp - time < DOUBLE_TAP_MS && distance(at, this.#lastTap) < TAP_REACH;
		this.#pressed = { ...at, second };
		if (second) this.#options.onDoubleTap?.();
	};

	#drag = (event: PointerEvent) => {
		if (!this.#fingers.has(event.pointerId)) return;
		const before = this.#grip();
		this.#fingers.set(event.pointerId, this.#place(event));
		if (!this.#isAtWork) return;
		// A mouse may leave the element; to capture it earlier would take clicks from the content.
		if (event.pointerType === 'mouse') this.#element!.setPointerCapture(event.pointerId);
		const now = this.#grip();
		this.#speed = { x: now.x - before.x, y: now.y - before.y };
		const growth = before.width > 0 ? now.width / before.width : 1;
		const moved = move(this.view, this.#speed, this.#area);
		this.show(zoom(moved, growth, now, this.#area, LIMITS));
	};

	#lift = (event: PointerEvent) => {
		this.#fingers.delete(event.pointerId);
		const at = this.#place(event);
		const pressed = this.#pressed;
		this.#pressed = undefined;
		if (pressed && distance(pressed, at) < TAP_REACH / 2) {
			this.#lastTap = { ...at, time: pressed.second ? -DOUBLE_TAP_MS : event.timeStamp };
			if (!pressed.second) return;
			const closer = () => zoom(this.view, TAP_FACTOR, at, this.#area, LIMITS);
			this.show(this.view.factor > 1 ? WHOLE : closer(), true);
		} else if (this.#fingers.size === 0 && this.view.factor > 1) this.#glide();
	};

	#glide = () => {
		const { x, y } = this.#speed;
		if (Math.hypot(x, y) < MIN_SPEED) return;
		this.#move(this.#speed);
		this.#speed = { x: x * FRICTION, y: y * FRICTION };
		this.#frame = requestAnimationFrame(this.#glide);
	};
}
