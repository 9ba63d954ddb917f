import { scrollParent } from '../scroll-parent.ts';

/** How far above and below the screen cards are drawn: a throw of the finger must not outrun them. */
const MARGIN_PX = 1500;

interface Place {
	near: boolean;
	/** What the card took up when it was last drawn, in px. */
	height: number;
}

/** Outlives the screen: who comes back to a list finds it as long as it was. */
const places = new WeakMap<object, Record<string, Place>>();

/**
 * Which cards of a long list are drawn: those near the screen. The others only keep their place,
 * so that a list of thousands takes no more memory than a short one.
 */
export class NearCards {
	readonly #places: Record<string, Place>;
	readonly #expected: number;
	readonly #byElement = new WeakMap<Element, Place>();
	#observer: IntersectionObserver | undefined;

	/** With an expected height, in px, cards are only drawn once they are known to be near. */
	constructor(list: object, expected = 0) {
		this.#expected = expected;
		this.#places = places.get(list) ?? {};
		places.set(list, this.#places);
	}

	placeOf(key: string, expected = this.#expected): Place {
		const place = $state({ near: expected === 0, height: expected });
		return (this.#places[key] ??= place);
	}

	watch(element: HTMLElement, place: Place): () => void {
		this.#observer ??= new IntersectionObserver((entries) => this.#follow(entries), {
			root: scrollParent(element),
			rootMargin: `${MARGIN_PX}px 0px`
		});
		this.#byElement.set(element, place);
		this.#observer.observe(element);
		return () => this.#observer?.unobserve(element);
	}

	#follow(entries: IntersectionObserverEntry[]): void {
		for (const { target, isIntersecting, boundingClientRect } of entries) {
			const place = this.#byElement.get(target)!;
			// The whole list is hidden, and will be wanted again as it is.
			if (boundingClientRect.width === 0) continue;
			// A card that leaves would take the focus with it.
			if (!isIntersecting && target.contains(document.activeElement)) continue;
			if (!isIntersecting && place.near) place.height = boundingClientRect.height;
			place.near = isIntersecting;
		}
	}
}
