import { isRunning } from '#lib/core/saving/actions.svelte.ts';
import { costOfAll } from '#lib/core/prices.ts';
import type { Volume } from '#lib/core/records.ts';
import { isBought, isWished } from '#lib/core/series.ts';
import { addToCart } from '#lib/comics/serie/buying.ts';
import { wishVolumes } from '#lib/comics/serie/own-actions.ts';
import { cachedSerie } from '#lib/comics/serie/user-records.ts';
import { isForSale } from '#lib/comics/serie/volume-state.ts';

/** Selection of volumes of one series. */
export class VolumeSelection {
	readonly pathName: string;
	offered = $state.raw<readonly Volume[]>([]);
	#numbers = $state.raw<readonly number[]>([]);

	constructor(pathName: string, offered: readonly Volume[]) {
		this.pathName = pathName;
		this.offered = offered;
	}

	/** Updates prices and availability. */
	renew(latest: readonly Volume[]): void {
		this.offered = this.offered.map(
			(volume) => latest.find(({ number }) => number === volume.number) ?? volume
		);
	}

	get selected(): readonly Volume[] {
		return this.offered.filter((volume) => this.isSelected(volume.number) && isForSale(volume));
	}
	get coins(): number {
		return costOfAll(this.selected).coins;
	}

	get #own() {
		return cachedSerie({ pathName: this.pathName }).userData;
	}
	isOwned = (number: number) => isBought(this.#own, number);
	isWished = (number: number) => isWished(this.#own, number);
	isSelected = (number: number) => this.#numbers.includes(number);

	/** Volumes that "select all" selects: available ones that the user doesn't own. */
	get missing(): Volume[] {
		return this.offered.filter((volume) => isForSale(volume) && !this.isOwned(volume.number));
	}
	get allSelected(): boolean {
		const { missing } = this;
		return missing.length > 0 && missing.every(({ number }) => this.isSelected(number));
	}

	toggle(number: number): void {
		const others = this.#numbers.filter((other) => other !== number);
		const wasSelected = others.length < this.#numbers.length;
		this.#numbers = wasSelected ? others : [...others, number].sort((a, b) => a - b);
	}
	selectAll(all: boolean): void {
		this.#numbers = all ? this.missing.map(({ number }) => number) : [];
	}

	/** Excludes volumes that are no longer sold. */
	get #chosen(): number[] {
		return this.selected.map(({ number }) => number);
	}
	isRunning = (action: 'cart' | 'wish') =>
		isRunning(`${action} ${this.#chosen.join()} ${this.pathName}`);
	addToCart = () => addToCart(this.pathName, this.#chosen);
	addToWishlist = () => wishVolumes(this.pathName, this.#chosen);
}
