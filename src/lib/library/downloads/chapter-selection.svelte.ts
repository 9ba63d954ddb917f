import { SvelteSet } from 'svelte/reactivity';
import type { ChapterPlace } from '#lib/comics/chapters/device-chapters.ts';
import { placesOf } from '#lib/comics/downloads/device-series.svelte.ts';

const keyOf = ({ volume, chapter }: ChapterPlace) => `${volume}/${chapter}`;

/** Chapters of a series that are selected to be deleted from the device. */
export class ChapterSelection {
	readonly pathName: string;
	readonly #ticked = new SvelteSet<string>();

	constructor(pathName: string) {
		this.pathName = pathName;
	}

	/** Chapters on the device. Chapters deleted after they were selected are not included. */
	get downloaded(): ChapterPlace[] {
		return placesOf(this.pathName);
	}
	get chosen(): ChapterPlace[] {
		return this.downloaded.filter(this.has);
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
