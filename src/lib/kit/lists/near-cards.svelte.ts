import { scrollParent } from '../scroll-parent.ts';

/** Cards within this distance of the screen are rendered, so that fast scrolling shows no gaps. */
const MARGIN_PX = 1500;

interface CardState {
	near: boolean;
	/** Height of the card in px when it was last rendered. */
	height: number;
}

/** Kept outside of components, so that a list has its previous height when the user returns. */
const cardStates = new WeakMap<object, Record<string, CardState>>();

/**
 * Virtual scrolling: only cards near the screen are rendered. The others are empty elements of the same
 * height, which saves memory.
 */
export class NearCards {
	readonly #cardStates: Record<string, CardState>;
	readonly #expected: number;
	readonly #byElement = new WeakMap<Element, CardState>();
	#observer: IntersectionObserver | undefined;

	/** With an expected height in px, cards aren't rendered before they are near the screen. */
	constructor(list: object, expected = 0) {
		this.#expected = expected;
		this.#cardStates = cardStates.get(list) ?? {};
		cardStates.set(list, this.#cardStates);
	}

	placeOf(key: string, expected = this.#expected): CardState {
		const place = $state({ near: expected === 0, height: expected });
		return (this.#cardStates[key] ??= place);
	}

	watch(element: HTMLElement, place: CardState): () => void {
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
			// A width of 0 means that the whole list is hidden, not that the card was scrolled away.
			if (boundingClientRect.width === 0) continue;
			// Removing a card that contains the focused element would lose the focus.
			if (!isIntersecting && target.contains(document.activeElement)) continue;
			if (!isIntersecting && place.near) place.height = boundingClientRect.height;
			place.near = isIntersecting;
		}
	}
}
