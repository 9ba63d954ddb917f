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

/** A finger that moves earlier scrolls. */
const REST_MS = 180;
/** A mouse that moves less clicks; a finger that moves less rests. */
const SLACK_PX = 8;
/** So near to the edge of what is in view, a held entry scrolls the list. */
const EDGE_PX = 64;
/** At the very edge, in px per ms. */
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
	/** Where it may land. */
	places: number[];
	/** How far the pointer has carried it; nothing where keys do. */
	carried?: Point;
}

/** An entry on its way to another place of its list. Nothing moves in the data until it lands. */
export class Sorting {
	held = $state.raw<Held>();
	#shifts = $derived(this.held && shiftsFor(this.held.boxes, this.held));
	#settings: () => Settings;
	#list!: HTMLElement;
	#press: Press | undefined;

	constructor(settings: () => Settings) {
		this.#settings = settings;
	}

	/** Where to draw an entry, as a CSS value. */
	translate(place: number): string | undefined {
		const { held } = this;
		const shift = held?.from === place && held.carried ? held.carried : this.#shifts?.[place];
		return shift && `${shift.x}px ${shift.y}px`;
	}

	pickUp(place: number, carried?: Point): void {
		const boxes = this.#entries.map((entry) => ({
			x: entry.offsetLeft,
			y: entry.offsetTop,
			width: entry.offsetWidth,
			height: entry.offsetHeight
		}));
		const places = openPlaces(place, this.#settings().locked);
		this.held = { boxes, places, from: place, to: place, carried };
		lightImpact();
	}

	moveTo(place: number): void {
		if (this.held?.places.includes(place)) this.held = { ...this.held, to: place };
	}

	/** One step by an arrow key. */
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

	takeBack(): void {
		this.#letGo();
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
		if (!this.#press.isMouse) this.#press.timer = setTimeout(() => this.#lift(), REST_MS);
	};

	#onPointermove = (event: PointerEvent) => {
		const press = this.#press;
		if (!press || !event.isPrimary) return;
		press.at = { x: event.clientX, y: event.clientY };
		if (this.held || Math.hypot(press.at.x - press.start.x, press.at.y - press.start.y) < SLACK_PX)
			return;
		if (!press.isMouse) return this.#letGo();
		// Not earlier, or the click would miss the button that it meant.
		this.#list.setPointerCapture(event.pointerId);
		this.#lift();
	};

	#letGo(): void {
		clearTimeout(this.#press?.timer);
		this.#press = undefined;
	}

	#onPointerup = (event: PointerEvent) => {
		if (!event.isPrimary) return;
		const hasMoved = this.held?.carried && (this.held.carried.x || this.held.carried.y);
		if (this.#press && this.held) void this.drop();
		if (this.#press && hasMoved) dropNextClick();
		this.#letGo();
	};

	#onPointercancel = (event: PointerEvent) => {
		if (!event.isPrimary || !this.#press) return;
		this.takeBack();
	};

	#lift(): void {
		const { place, start } = this.#press!;
		this.pickUp(place, { x: 0, y: 0 });
		const { left, top } = this.#list.getBoundingClientRect();
		this.#carry({ x: start.x - left, y: start.y - top }, performance.now());
	}

	/** Follows the pointer, frame by frame, since the list may scroll beneath it. */
	#carry(start: Point, before: number, now = before): void {
		const held = this.held;
		const press = this.#press;
		if (!held || !press) return;
		this.#scrollAtEdge(press.at.y, now - before);
		const { left, top } = this.#list.getBoundingClientRect();
		const box = held.boxes[held.from]!;
		// Within the list: one that hung out of it would lengthen the way to scroll.
		const carried = {
			x: clamp(press.at.x - left - start.x, -box.x, this.#list.clientWidth - box.x - box.width),
			y: clamp(press.at.y - top - start.y, -box.y, this.#list.clientHeight - box.y - box.height)
		};
		const centre = centreOf(box);
		const point = { x: centre.x + carried.x, y: centre.y + carried.y };
		this.held = { ...held, carried, to: nearestPlace(held.boxes, point, held.places) };
		requestAnimationFrame((next) => this.#carry(start, now, next));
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
		// A fast mouse leaves the list before it has picked anything up.
		addEventListener('pointermove', this.#onPointermove, { signal });
		addEventListener('pointerup', this.#onPointerup, { signal });
		addEventListener('pointercancel', this.#onPointercancel, { signal });
		// Neither the sheet around the list nor the browser's scrolling may take the finger over.
		const keepTouch = (event: TouchEvent) => {
			if (this.#press) event.stopPropagation();
			if (this.held && event.cancelable) event.preventDefault();
		};
		list.addEventListener('touchmove', keepTouch, { signal, passive: false });
		const prevent = (event: Event) => this.#press && event.preventDefault();
		list.addEventListener('contextmenu', prevent, { signal });
		list.addEventListener('dragstart', prevent, { signal });
		return () => {
			listening.abort();
			this.#letGo();
			this.held = undefined;
		};
	};
}

const clamp = (value: number, least: number, most: number) =>
	Math.min(Math.max(value, least), most);

/** The end of a drag is no tap on what lies under it. */
function dropNextClick(): void {
	const drop = (event: Event) => {
		event.preventDefault();
		event.stopPropagation();
	};
	addEventListener('click', drop, { capture: true, once: true });
	setTimeout(() => removeEventListener('click', drop, { capture: true }));
}
