import { reordered, type Move } from '#lib/kit/sorting/places.ts';

/** Maximum number of favourite series, and also of favourite characters. */
export const FAVORITES_LIMIT = 10;

export class Favorites<T> {
	items = $state.raw<readonly T[]>([]);
	/** Items that are selected while the user adds favourites; undefined otherwise. */
	chosen = $state.raw<T[]>();
	/** Whether the user has tried to select too many items. */
	limitReached = $state(false);
	#beforeRemoving = $state.raw<readonly T[]>();
	/**
	 * Items that were saved last. Undefined if earlier changes couldn't be saved, so that the items are
	 * saved again even if unchanged.
	 */
	#saved?: readonly T[];
	readonly #keyOf: (item: T) => string;

	/** `items` is only given if earlier changes couldn't be saved, and differs from `saved` then. */
	constructor(saved: readonly T[], keyOf: (item: T) => string, items = saved) {
		this.#saved = items === saved ? saved : undefined;
		this.#keyOf = keyOf;
		this.items = items;
	}

	get removing(): boolean {
		return this.#beforeRemoving !== undefined;
	}

	get full(): boolean {
		return this.items.length >= FAVORITES_LIMIT;
	}

	/** Returns the items if they differ from those saved last, otherwise undefined. */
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
		this.#beforeRemoving = this.items;
	}

	stopRemoving({ discard = false } = {}): void {
		if (discard) this.items = this.#beforeRemoving!;
		this.#beforeRemoving = undefined;
	}

	startChoosing(): void {
		this.chosen = [...this.items];
	}

	stopChoosing({ discard = false } = {}): void {
		if (!discard) this.items = this.chosen!;
		this.chosen = undefined;
		this.limitReached = false;
	}

	isChosen(item: T): boolean {
		return this.chosen?.some((one) => this.#isSame(one, item)) ?? false;
	}

	/** Selects or deselects an item. Selecting is refused when the limit is reached. */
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
