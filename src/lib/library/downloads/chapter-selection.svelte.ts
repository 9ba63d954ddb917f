import { SvelteSet } from 'svelte/reactivity';
import type { ChapterPlace } from '#lib/comics/chapters/device-chapters.ts';
import { placesOf } from '#lib/comics/downloads/device-series.svelte.ts';

/** Chapters of a series that are selected to be deleted from the device. */
export class ChapterSelection {
	readonly pathName: string;
	/** Chapter numbers, because chapters may have moved to another volume since the download. */
	readonly #ticked = new SvelteSet<number>();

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

	has = ({ chapter }: ChapterPlace) => this.#ticked.has(chapter);

	set(places: ChapterPlace[], ticked: boolean): void {
		for (const { chapter } of places) {
			if (ticked) this.#ticked.add(chapter);
			else this.#ticked.delete(chapter);
		}
	}

	clear = () => this.#ticked.clear();
}
