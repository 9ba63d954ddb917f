import { isRunning } from '#lib/core/act.svelte.ts';
import { costOfAll } from '#lib/core/prices.ts';
import type { Volume } from '#lib/core/records.ts';
import { addToCart } from '#lib/comics/serie/buying.ts';
import { wishVolumes } from '#lib/comics/serie/own-actions.ts';
import { ownSerie } from '#lib/comics/serie/own-records.ts';
import { isForSale } from '#lib/comics/serie/volume-state.ts';
import { toggled } from './shop-rules.ts';

/** The volumes of one series, and those that the user has ticked. */
export class VolumeSelection {
	readonly pathName: string;
	readonly offered: readonly Volume[];
	selected = $state.raw<readonly Volume[]>([]);

	constructor(pathName: string, offered: readonly Volume[]) {
		this.pathName = pathName;
		this.offered = offered;
	}

	get coins(): number {
		return costOfAll(this.selected).coins;
	}

	get #own() {
		return ownSerie({ pathName: this.pathName }).userData;
	}
	isOwned = (number: number) =>
		this.#own?.purchased?.some(({ volume }) => volume === number) ?? false;
	isWished = (number: number) => this.#own?.wishlist?.digital?.includes(number) ?? false;
	isSelected = (number: number) => this.selected.some((volume) => volume.number === number);

	/** What "all" means: nobody wants to pay for a volume again. */
	get missing(): Volume[] {
		return this.offered.filter((volume) => isForSale(volume) && !this.isOwned(volume.number));
	}
	get allSelected(): boolean {
		const { missing } = this;
		return missing.length > 0 && missing.every(({ number }) => this.isSelected(number));
	}

	toggle(volume: Volume): void {
		this.selected = toggled(this.selected, volume);
	}
	selectAll(all: boolean): void {
		this.selected = all ? this.missing : [];
	}

	get #numbers(): number[] {
		return this.selected.map(({ number }) => number);
	}
	isRunning = (action: 'cart' | 'wish') =>
		isRunning(`${action} ${this.#numbers.join()} ${this.pathName}`);
	addToCart = () => addToCart(this.pathName, this.#numbers);
	addToWishlist = () => wishVolumes(this.pathName, this.#numbers);
}
