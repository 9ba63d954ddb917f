import { reordered, type Move } from '#lib/kit/sorting/places.ts';

/** So many series, and so many characters, fit on a profile. */
export const FAVORITES_LIMIT = 10;

/** One's favourites of a kind, from the opening of their editor to its closing. */
export class Favorites<T> {
	items = $state.raw<readonly T[]>([]);
	/** While more are looked for: the favourites as they will be. */
	chosen = $state.raw<T[]>();
	/** One too many was tapped. */
	limitReached = $state(false);
	/** As they were when their owner began to remove some. */
	#before = $state.raw<readonly T[]>();
	/** Missing while those that are shown could not be saved: any others take their place. */
	#saved?: readonly T[];
	readonly #keyOf: (item: T) => string;

	/** `items` may differ already from those that are `saved`. */
	constructor(saved: readonly T[], keyOf: (item: T) => string, items = saved) {
		this.#saved = items === saved ? saved : undefined;
		this.#keyOf = keyOf;
		this.items = items;
	}

	get removing(): boolean {
		return this.#before !== undefined;
	}

	get full(): boolean {
		return this.items.length >= FAVORITES_LIMIT;
	}

	/** For whoever saves them; nothing when they are as they were saved last. */
	takeChanges(): T[] | undefined {
		const { items } = this;
		const isSame = (item: T, place: number) => this.#isSame(item, items[place]);
		if (this.#saved?.length === items.length && this.#saved.every(isSame)) return undefined;
		this.#saved = items;
		return [...items];
	}

	move(move: Move): void {
		this.items = reordered(this.items, move);
	}

	remove(item: T): void {
		this.items = this.items.filter((one) => !this.#isSame(one, item));
	}

	startRemoving(): void {
		this.#before = this.items;
	}

	stopRemoving({ takeBack = false } = {}): void {
		if (takeBack) this.items = this.#before!;
		this.#before = undefined;
	}

	startChoosing(): void {
		this.chosen = [...this.items];
	}

	stopChoosing({ takeBack = false } = {}): void {
		if (!takeBack) this.items = this.chosen!;
		this.chosen = undefined;
		this.limitReached = false;
	}

	isChosen(item: T): boolean {
		return this.chosen?.some((one) => this.#isSame(one, item)) ?? false;
	}

	/** Chooses it, unless there are enough, or gives it up again. */
	toggle(item: T): void {
		const { chosen = [] } = this;
		const isChosen = this.isChosen(item);
		this.limitReached = !isChosen && chosen.length >= FAVORITES_LIMIT;
		if (isChosen) this.chosen = chosen.filter((one) => !this.#isSame(one, item));
		else if (!this.limitReached) this.chosen = [...chosen, item];
	}

	#isSame(one: T, other: T | undefined): boolean {
		return other !== undefined && this.#keyOf(one) === this.#keyOf(other);
	}
}
