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

/** Whether a removed volume is deleted or moved to the wishlist. */
export type Removal = 'remove' | 'wishlist';

const actionOf = (removal: Removal, pathName: string, number: number) =>
	`cart-${removal} ${number} ${pathName}`;

/** The user's cart and the series selected for the next purchase. */
export class ShoppingCart {
	entries = $state.raw<Cart>([]);
	#ready = $state(false);
	failed = $state(false);
	/** Path names of series that are excluded from the next purchase. */
	#unticked = $state.raw<readonly string[]>([]);
	#request = 0;

	/** Incremented when another screen has changed the cart, which triggers a reload. */
	#changes = $state(0);
	readonly #refreshWhileShown = refreshWhileShown(
		() => this.#changes >= 0,
		() => this.load()
	);

	constructor() {
		for (const topic of ['cart', 'purchase'] as const)
			subscribeWeakly(this, topic, () => this.#changes++);
	}

	/** Reading this property keeps the cart up to date while it is displayed. */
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

	/** Reloads the cart. The current content remains displayed until then, or if the request fails. */
	async load(): Promise<void> {
		const request = ++this.#request;
		this.failed = false;
		const answer = await getCart();
		if (request !== this.#request) return;
		if (!answer.error) {
			const hadChosen = this.purchase.length > 0;
			this.entries = answer.data;
			// Forgets series that are no longer in the cart, so that they are selected if they are added again.
			this.#unticked = this.#unticked.filter((one) => this.#paths.includes(one));
			// Selects the remaining series after all selected ones were bought.
			if (hadChosen && this.purchase.length === 0) this.#unticked = [];
			this.#ready = true;
		} else if (this.#ready) showGenericError();
		else this.failed = true;
	}

	async add({ entry, volume }: Suggestion): Promise<boolean> {
		const added = await addToCart(entry.series.pathName, [volume.number]);
		// Stops the animation of the header's cart button, which would otherwise start on the next page.
		cartShake.set(false);
		if (!added) return false;
		// Suggested volumes aren't selected automatically.
		if (!this.#paths.includes(entry.series.pathName)) this.choose(entry.series.pathName, false);
		this.entries = withVolume(this.entries, entry, volume);
		return true;
	}

	/** Returns the pending removal of a volume. */
	removalOf = (pathName: string, number: number): Removal | undefined =>
		(['wishlist', 'remove'] as const).find((removal) =>
			isRunning(actionOf(removal, pathName, number))
		);

	async remove(pathName: string, number: number, removal: Removal): Promise<void> {
		const removed = await runAction(actionOf(removal, pathName, number), {
			save: async () => {
				if (removal === 'wishlist') {
					const wished = await saveWishes(pathName, [number], true);
					// Keeps the volume in the cart if it couldn't be added to the wishlist.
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
