import { SvelteSet } from 'svelte/reactivity';
import type { ChapterPlace } from '#lib/comics/chapters/device-chapters.ts';
import { placesOf } from '#lib/comics/downloads/device-series.svelte.ts';

const keyOf = ({ volume, chapter }: ChapterPlace) => `${volume}/${chapter}`;

/** The chapters of a series that are ticked to be deleted from the device. */
export class ChapterSelection {
	readonly pathName: string;
	readonly #ticked = new SvelteSet<string>();

	constructor(pathName: string) {
		this.pathName = pathName;
	}

	/** All that are on the device: what has left it doesn't count, even if it was ticked. */
	get offered(): ChapterPlace[] {
		return placesOf(this.pathName);
	}
	get chosen(): ChapterPlace[] {
		return this.offered.filter(this.has);
	}

	has = (place: ChapterPlace) => this.#ticked.has(keyOf(place));

	set(places: ChapterPlace[], ticked: boolean): void {
		for (const place of places) {
			if (ticked) this.#ticked.add(keyOf(place));
			else this.#ticked.delete(keyOf(place));
		}
	}

	clear = () => this.#ticked.clear();
}
