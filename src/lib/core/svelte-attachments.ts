/** Svelte attachments: `{@attach clickOutside({ cb })}`. */
import { tick } from 'svelte';
import type { Attachment } from 'svelte/attachments';
import { get, type Readable } from 'svelte/store';

function listen<E extends Event>(
	target: EventTarget,
	names: string[],
	listener: (event: E) => void,
	capture = false
): () => void {
	for (const name of names) target.addEventListener(name, listener as EventListener, capture);
	return () => {
		for (const name of names) target.removeEventListener(name, listener as EventListener, capture);
	};
}

/**
 * Calls `cb` for taps outside the element. `ignore` lists selectors; the first match of each is excluded.
 */
export function clickOutside({
	cb,
	ignore = []
}: {
	cb: (event: Event) => void;
	ignore?: string[];
}): Attachment {
	return (element) =>
		listen(
			document,
			['click', 'touchstart'],
			(event) => {
				const target = event.target as Element;
				if (element.contains(target) || target.parentElement === element) return;
				if (event.defaultPrevented) return;
				if (ignore.some((selector) => document.querySelector(selector)?.contains(target))) return;
				cb(event);
			},
			true
		);
}

/** Like `clickOutside`, but only for complete clicks, not for touches that turn into scrolling. */
export function clickOutsideEvent(cb: (event: Event) => void): Attachment {
	return (element) =>
		listen(
			document,
			['click'],
			(event) => {
				if (!element.contains(event.target as Node) && !event.defaultPrevented) cb(event);
			},
			true
		);
}

export interface InfiniteScrollOptions {
	/** ID of the marker element at the end of the list. */
	loadingElem: string;
	currentItems: Readable<number>;
	totalItems: Readable<number>;
	cb: Readable<() => unknown>;
}

/** Loads the next page of a list when its end comes near the viewport. */
export function infiniteScroll(options: InfiniteScrollOptions): Attachment {
	const { loadingElem, currentItems, totalItems, cb } = options;
	return (element) => {
		let loading = false;
		const observer = new IntersectionObserver(
			async (entries) => {
				const inView = entries.at(-1)?.isIntersecting;
				if (!inView || loading || get(currentItems) >= get(totalItems)) return;
				loading = true;
				const before = get(currentItems);
				try {
					await get(cb)();
				} finally {
					loading = false;
				}
				if (get(currentItems) > before) void watch();
			},
			{ rootMargin: '20% 0px 20% 0px', threshold: 0.2 }
		);
		/**
		 * An IntersectionObserver doesn't fire again while the marker stays visible, so it is recreated after
		 * every page.
		 */
		const watch = async () => {
			observer.disconnect();
			await tick();
			const marker = element.querySelector(`#${CSS.escape(loadingElem)}`);
			if (marker?.isConnected) observer.observe(marker);
		};
		const stop = currentItems.subscribe(() => {
			if (!loading) void watch();
		});
		return () => {
			stop();
			observer.disconnect();
		};
	};
}

export interface ViewportCallbacks {
	onEnterViewport?: () => void;
	onExitViewport?: () => void;
}

interface SharedObserver {
	threshold: number;
	margin: string;
	/** ID of the scroll container; defaults to the viewport. */
	root?: string;
}

/** Shares one IntersectionObserver between all elements in the same scroll container. */
function shareObserver({ threshold, margin, root: rootId }: SharedObserver) {
	const observers = new WeakMap<Element, IntersectionObserver>();
	const callbacks = new WeakMap<Element, ViewportCallbacks>();

	const create = (root: Element | null) =>
		new IntersectionObserver(
			(entries) => {
				for (const { target, isIntersecting } of entries) {
					const { onEnterViewport, onExitViewport } = callbacks.get(target) ?? {};
					(isIntersecting ? onEnterViewport : onExitViewport)?.();
				}
			},
			{ root, rootMargin: margin, threshold }
		);

	return (callback: ViewportCallbacks): Attachment =>
		(element) => {
			const root = rootId ? document.getElementById(rootId) : null;
			const key = root ?? document.documentElement;
			const observer = observers.get(key) ?? create(root);
			observers.set(key, observer);
			callbacks.set(element, callback);
			observer.observe(element);
			return () => observer.unobserve(element);
		};
}

/** Reports when an element enters or leaves the viewport. */
export const viewportObserver = shareObserver({ threshold: 0.2, margin: '0px' });
export const collectionObserver = shareObserver({
	threshold: 0.1,
	margin: '0% 0% 50% 0%',
	root: 'collectionContainer'
});

export interface DebounceOptions<E extends Event> {
	cb: (event: E) => void;
	delay?: number;
	event: string;
}

/** Calls `cb` when the event hasn't fired for `delay` ms. */
export function debouncedEvent<E extends Event>(options: DebounceOptions<E>): Attachment {
	const { cb, delay = 300, event: name } = options;
	return (element) => {
		let timer: ReturnType<typeof setTimeout> | undefined;
		const stop = listen<E>(element, [name], (event) => {
			clearTimeout(timer);
			timer = setTimeout(() => cb(event), delay);
		});
		return () => {
			clearTimeout(timer);
			stop();
		};
	};
}

/**
 * Calls `cb` for the first event, then at most once more after `delay` ms, for the last event in between.
 * `stillValid` is checked before that second call, since the button may have been disabled.
 */
export function leadingDebounce<E extends Event>(
	options: DebounceOptions<E> & { stillValid?: () => boolean }
): Attachment {
	const { cb, delay = 300, event: name, stillValid = () => true } = options;
	return (element) => {
		let timer: ReturnType<typeof setTimeout> | undefined;
		const hold = (run: () => void) => {
			clearTimeout(timer);
			timer = setTimeout(() => {
				timer = undefined;
				run();
			}, delay);
		};
		const stop = listen<E>(element, [name], (event) => {
			if (timer === undefined) {
				hold(() => {});
				cb(event);
			} else {
				hold(() => {
					if (stillValid()) cb(event);
				});
			}
		});
		return () => {
			clearTimeout(timer);
			stop();
		};
	};
}
