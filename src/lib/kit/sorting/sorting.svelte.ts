import { tick } from 'svelte';
import { prefersReducedMotion } from 'svelte/motion';

import { lightImpact } from '#lib/core/haptics.ts';
import { scrollParent } from '../scroll-parent.ts';
import {
	centreOf,
	nearestPlace,
	openPlaces,
	placeBeside,
	shiftsFor,
	type Box,
	type Move,
	type Point
} from './places.ts';

/** Duration of a long press, which picks up an item. A finger that moves earlier scrolls. */
const LONG_PRESS_MS = 180;
/** Smaller movements of the pointer neither start a drag nor cancel a long press. */
const MOVE_THRESHOLD_PX = 8;
/** Dragging an item this close to the edge of the scroll container scrolls the list. */
const EDGE_PX = 64;
/** Maximum scroll speed, reached at the very edge, in px per ms. */
const SCROLL_SPEED = 0.8;

interface Settings {
	locked: readonly boolean[];
	onReorder: (move: Move) => void;
}

interface Press {
	place: number;
	isMouse: boolean;
	start: Point;
	at: Point;
	timer?: ReturnType<typeof setTimeout>;
}

interface Held extends Move {
	boxes: Box[];
	/** Positions to which the item can move. */
	places: number[];
	/** Distance by which the pointer has moved the item; undefined if moved by keyboard. */
	offset?: Point;
}

/** Reorders a list by drag and drop or by keyboard. The data only changes when the item is dropped. */
export class Sorting {
	held = $state.raw<Held>();
	#shifts = $derived(this.held && shiftsFor(this.held.boxes, this.held));
	#settings: () => Settings;
	#list!: HTMLElement;
	#press: Press | undefined;

	constructor(settings: () => Settings) {
		this.#settings = settings;
	}

	translate(place: number): string | undefined {
		const { held } = this;
		const shift = held?.from === place && held.offset ? held.offset : this.#shifts?.[place];
		return shift && `${shift.x}px ${shift.y}px`;
	}

	pickUp(place: number, offset?: Point): void {
		const boxes = this.#entries.map((entry) => ({
			x: entry.offsetLeft,
			y: entry.offsetTop,
			width: entry.offsetWidth,
			height: entry.offsetHeight
		}));
		const places = openPlaces(place, this.#settings().locked);
		this.held = { boxes, places, from: place, to: place, offset };
		lightImpact();
	}

	moveTo(place: number): void {
		if (this.held?.places.includes(place)) this.held = { ...this.held, to: place };
	}

	/** Moves the item that is picked up in the direction of an arrow key. */
	step(key: string): void {
		const { boxes, places, to } = this.held!;
		this.moveTo(placeBeside(boxes, to, key, places));
		this.#entries[this.held!.from]!.scrollIntoView({ block: 'nearest' });
	}

	async drop(): Promise<void> {
		const { from, to } = this.held!;
		const entries = this.#entries;
		const seen = entries.map((entry) => entry.getBoundingClientRect());
		this.held = undefined;
		if (from !== to) this.#settings().onReorder({ from, to });
		await tick();
		if (prefersReducedMotion.current) return;
		entries.forEach((entry, index) => {
			const { x, y } = entry.getBoundingClientRect();
			const way = [seen[index]!.x - x, seen[index]!.y - y];
			if (!way.some((px) => Math.abs(px) >= 1)) return;
			const translate = [way.map((px) => `${px}px`).join(' '), '0px 0px'];
			entry.animate({ translate }, { duration: 200, easing: 'ease-out' });
		});
	}

	cancel(): void {
		this.#endPress();
		if (!this.held) return;
		this.held = { ...this.held, to: this.held.from };
		void this.drop();
	}

	get #entries(): HTMLElement[] {
		return [...this.#list.querySelectorAll<HTMLElement>(':scope > li')];
	}

	#onPointerdown = (event: PointerEvent) => {
		const place = this.#entries.findIndex((entry) => entry.contains(event.target as Node));
		if (!event.isPrimary || event.button !== 0 || this.held) return;
		if (place === -1 || this.#settings().locked[place]) return;
		const at = { x: event.clientX, y: event.clientY };
		this.#press = { place, isMouse: event.pointerType === 'mouse', start: at, at };
		if (!this.#press.isMouse)
			this.#press.timer = setTimeout(() => this.#startDrag(), LONG_PRESS_MS);
	};

	#onPointermove = (event: PointerEvent) => {
		const press = this.#press;
		if (!press || !event.isPrimary) return;
		press.at = { x: event.clientX, y: event.clientY };
		if (
			this.held ||
			Math.hypot(press.at.x - press.start.x, press.at.y - press.start.y) < MOVE_THRESHOLD_PX
		)
			return;
		if (!press.isMouse) return this.#endPress();
		// Capturing the pointer earlier would redirect clicks on buttons inside the item.
		this.#list.setPointerCapture(event.pointerId);
		this.#startDrag();
	};

	#endPress(): void {
		clearTimeout(this.#press?.timer);
		this.#press = undefined;
	}

	#onPointerup = (event: PointerEvent) => {
		if (!event.isPrimary) return;
		const hasMoved = this.held?.offset && (this.held.offset.x || this.held.offset.y);
		if (this.#press && this.held) void this.drop();
		if (this.#press && hasMoved) dropNextClick();
		this.#endPress();
	};

	#onPointercancel = (event: PointerEvent) => {
		if (!event.isPrimary || !this.#press) return;
		this.cancel();
	};

	#startDrag(): void {
		const { place, start } = this.#press!;
		this.pickUp(place, { x: 0, y: 0 });
		const { left, top } = this.#list.getBoundingClientRect();
		this.#drag({ x: start.x - left, y: start.y - top }, performance.now());
	}

	/**
	 * Runs in every frame and not only on pointer events, because the list may scroll under a resting
	 * pointer.
	 */
	#drag(start: Point, before: number, now = before): void {
		const held = this.held;
		const press = this.#press;
		if (!held || !press) return;
		this.#scrollAtEdge(press.at.y, now - before);
		const { left, top } = this.#list.getBoundingClientRect();
		const box = held.boxes[held.from]!;
		// Limited to the list, because an item beyond the edge would extend the scrollable area.
		const offset = {
			x: clamp(press.at.x - left - start.x, -box.x, this.#list.clientWidth - box.x - box.width),
			y: clamp(press.at.y - top - start.y, -box.y, this.#list.clientHeight - box.y - box.height)
		};
		const centre = centreOf(box);
		const point = { x: centre.x + offset.x, y: centre.y + offset.y };
		this.held = { ...held, offset, to: nearestPlace(held.boxes, point, held.places) };
		requestAnimationFrame((next) => this.#drag(start, now, next));
	}

	#scrollAtEdge(y: number, ms: number): void {
		const scroller = scrollParent(this.#list);
		if (!scroller) return;
		const view = scroller.getBoundingClientRect();
		const list = this.#list.getBoundingClientRect();
		const above = list.top < view.top ? view.top + EDGE_PX - y : 0;
		const below = list.bottom > view.bottom ? y - (view.bottom - EDGE_PX) : 0;
		const depth = Math.max(0, below) - Math.max(0, above);
		scroller.scrollTop += ms * SCROLL_SPEED * clamp(depth / EDGE_PX, -1, 1);
	}

	attach = (list: HTMLElement) => {
		this.#list = list;
		const listening = new AbortController();
		const { signal } = listening;
		list.addEventListener('pointerdown', this.#onPointerdown, { signal });
		// On the window, because a fast mouse can leave the list before the drag starts.
		addEventListener('pointermove', this.#onPointermove, { signal });
		addEventListener('pointerup', this.#onPointerup, { signal });
		addEventListener('pointercancel', this.#onPointercancel, { signal });
		// Keeps the sheet around the list and the browser's scrolling from taking over the touch.
		const preventScroll = (event: TouchEvent) => {
			if (this.#press) event.stopPropagation();
			if (this.held && event.cancelable) event.preventDefault();
		};
		list.addEventListener('touchmove', preventScroll, { signal, passive: false });
		const prevent = (event: Event) => this.#press && event.preventDefault();
		list.addEventListener('contextmenu', prevent, { signal });
		list.addEventListener('dragstart', prevent, { signal });
		return () => {
			listening.abort();
			this.#endPress();
			this.held = undefined;
		};
	};
}

const clamp = (value: number, least: number, most: number) =>
	Math.min(Math.max(value, least), most);

/** Browsers fire a click at the end of a drag, which must not reach the element below. */
function dropNextClick(): void {
	const drop = (event: Event) => {
		event.preventDefault();
		event.stopPropagation();
	};
	addEventListener('click', drop, { capture: true, once: true });
	setTimeout(() => removeEventListener('click', drop, { capture: true }));
}
