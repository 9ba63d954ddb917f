import type { Attachment } from 'svelte/attachments';
import { move, WHOLE, zoom, type Point } from './zoom-view.ts';

const DOUBLE_TAP_MS = 300;
const TAP_REACH = 24;
const LIMITS: [number, number] = [1, 4.5];
const TAP_FACTOR = 2;

const distance = (a: Point, b: Point) => Math.hypot(a.x - b.x, a.y - b.y);

/** Lets two fingers, or a double tap, enlarge what the element holds, and one finger move it. */
export const pinchZoom: Attachment<HTMLElement> = (element) => {
	const content = element.firstElementChild as HTMLElement;
	const fingers = new Map<number, Point>();
	const stop = new AbortController();
	let view = WHOLE;
	let lastTap = { x: 0, y: 0, time: 0 };

	const area = () => ({ width: element.clientWidth, height: element.clientHeight });
	const draw = (next: typeof view, animated = false) => {
		view = next;
		content.style.transition = animated ? 'transform 300ms' : 'none';
		content.style.transform = `translate(${view.x}px, ${view.y}px) scale(${view.factor})`;
	};
	const place = (event: PointerEvent): Point => {
		const { left, top } = element.getBoundingClientRect();
		return { x: event.clientX - left, y: event.clientY - top };
	};
	/** The middle between the fingers, and how far they are apart. */
	const grip = () => {
		const [a, b = a] = [...fingers.values()] as [Point, Point?];
		return { x: (a.x + b.x) / 2, y: (a.y + b.y) / 2, width: distance(a, b) };
	};

	function tap(at: Point, time: number) {
		const double = time - lastTap.time < DOUBLE_TAP_MS && distance(at, lastTap) < TAP_REACH;
		lastTap = { ...at, time: double ? 0 : time };
		if (!double) return;
		draw(view.factor > 1 ? WHOLE : zoom(view, TAP_FACTOR, at, area(), LIMITS), true);
	}

	const on = (name: string, listener: (event: PointerEvent) => void) =>
		element.addEventListener(name, listener as EventListener, { signal: stop.signal });

	let pressed: Point | undefined;
	on('pointerdown', (event) => {
		element.setPointerCapture(event.pointerId);
		fingers.set(event.pointerId, place(event));
		pressed = fingers.size === 1 ? place(event) : undefined;
	});
	on('pointermove', (event) => {
		if (!fingers.has(event.pointerId)) return;
		const before = grip();
		fingers.set(event.pointerId, place(event));
		const now = grip();
		const moved = move(view, { x: now.x - before.x, y: now.y - before.y }, area());
		const growth = before.width > 0 ? now.width / before.width : 1;
		draw(zoom(moved, growth, now, area(), LIMITS));
	});
	on('pointerup', (event) => {
		fingers.delete(event.pointerId);
		const at = place(event);
		if (pressed && distance(pressed, at) < TAP_REACH / 2) tap(at, event.timeStamp);
		pressed = undefined;
	});
	on('pointercancel', (event) => fingers.delete(event.pointerId));

	content.style.transformOrigin = '0 0';
	return () => stop.abort();
};
