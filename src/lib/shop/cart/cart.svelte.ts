import { runAction, isRunning } from '#lib/core/saving/actions.svelte.ts';
import { getCart, removeFromCart } from '#lib/core/api/shop.ts';
import { refreshWhileShown } from '#lib/core/lists/refresh-while-shown.svelte.ts';
import { subscribeWeakly, emit } from '#lib/core/saving/events.ts';
import { showGenericError } from '#lib/core/notice.ts';
import { costOfAll } from '#lib/core/prices.ts';
import type { Cart } from '#lib/core/records.ts';
import { cartShake } from '#lib/core/stores.ts';
import { addToCart } from '#lib/comics/serie/buying.ts';
import { saveWishes } from '#lib/comics/serie/own-actions.ts';
import { volumesOf, withoutVolume } from '../volumes-by-serie.ts';
import { toPurchase, withVolume, type Suggestion } from './cart-rules.ts';

/** What becomes of a volume that leaves the cart. */
export type Removal = 'remove' | 'wishlist';

const actionOf = (removal: Removal, pathName: string, number: number) =>
	`cart-${removal} ${number} ${pathName}`;

/** The user's cart, and the series in it that are bought next. */
export class ShoppingCart {
	entries = $state.raw<Cart>([]);
	#ready = $state(false);
	failed = $state(false);
	/** Series that wait in the cart while others are bought. */
	#unticked = $state.raw<readonly string[]>([]);
	#request = 0;

	/** Counts what other screens have done to it. */
	#changes = $state(0);
	readonly #refreshWhileShown = refreshWhileShown(
		() => this.#changes >= 0,
		() => this.load()
	);

	constructor() {
		for (const topic of ['cart', 'purchase'] as const)
			subscribeWeakly(this, topic, () => this.#changes++);
	}

	/** Whoever shows the cart asks this first. */
	get ready(): boolean {
		this.#refreshWhileShown();
		return this.#ready;
	}

	get #paths(): string[] {
		return this.entries.map(({ series }) => series.pathName);
	}

	isChosen = (pathName: string): boolean => !this.#unticked.includes(pathName);

	readonly purchase = $derived(toPurchase(this.entries, this.isChosen));
	readonly cost = $derived(costOfAll(volumesOf(this.purchase)));

	get allChosen(): boolean {
		return this.#paths.every(this.isChosen);
	}

	choose(pathName: string, chosen: boolean): void {
		const others = this.#unticked.filter((one) => one !== pathName);
		this.#unticked = chosen ? others : [...others, pathName];
	}

	chooseAll(chosen: boolean): void {
		this.#unticked = chosen ? [] : this.#paths;
	}

	/** What is shown stays until the answer comes, and when none does. */
	async load(): Promise<void> {
		const request = ++this.#request;
		this.failed = false;
		const answer = await getCart();
		if (request !== this.#request) return;
		if (!answer.error) {
			const hadChosen = this.purchase.length > 0;
			this.entries = answer.data;
			// What comes back later is wanted again.
			this.#unticked = this.#unticked.filter((one) => this.#paths.includes(one));
			// What waited for others, which have been bought, is next.
			if (hadChosen && this.purchase.length === 0) this.#unticked = [];
			this.#ready = true;
		} else if (this.#ready) showGenericError();
		else this.failed = true;
	}

	async add({ entry, volume }: Suggestion): Promise<boolean> {
		const added = await addToCart(entry.series.pathName, [volume.number]);
		// There is no cart in this page's header that could shake.
		cartShake.set(false);
		if (!added) return false;
		// It was only suggested: whoever wants to buy it next ticks it.
		if (!this.#paths.includes(entry.series.pathName)) this.choose(entry.series.pathName, false);
		this.entries = withVolume(this.entries, entry, volume);
		return true;
	}

	/** The removal of a volume that is under way. */
	removalOf = (pathName: string, number: number): Removal | undefined =>
		(['wishlist', 'remove'] as const).find((removal) =>
			isRunning(actionOf(removal, pathName, number))
		);

	async remove(pathName: string, number: number, removal: Removal): Promise<void> {
		const removed = await runAction(actionOf(removal, pathName, number), {
			save: async () => {
				if (removal === 'wishlist') {
					const wished = await saveWishes(pathName, [number], true);
					// It stays here, or it would be lost from both.
					if (wished.error) return wished;
				}
				return removeFromCart({ series: [{ pathName, volumes: [number] }] });
			}
		});
		if (!removed) return;
		this.entries = withoutVolume(
			this.entries,
			({ series }) => series.pathName === pathName,
			number
		);
		emit('cart', { pathName });
	}
}
