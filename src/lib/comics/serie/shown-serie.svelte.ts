import { goto } from '$app/navigation';
import { createContext } from 'svelte';
import { SvelteSet } from 'svelte/reactivity';
import { get } from 'svelte/store';
import { isRunning } from '#lib/core/saving/actions.svelte.ts';
import { openPopup } from '#lib/core/history/history.ts';
import { SIMULPUB_VOLUME, type Chapter, type Volume } from '#lib/core/records.ts';
import { logged } from '#lib/core/stores.ts';
import { routes } from '#lib/core/routes.ts';
import { KnownSerie } from './known-serie.svelte.ts';
import { judgeReading } from './reading-verdict.ts';
import { startOf } from './reading-start.ts';
import { accessTo } from './volume-access.ts';

/** A series that is open: all its tabs read this one. */
export class ShownSerie extends KnownSerie {
	/** What the user tapped and cannot read yet; `SeriePopups` says why. */
	closed = $state.raw<{ verdict: 'buy' | 'wait'; volume: Volume; releaseDate?: string }>();

	/** The digital volumes whose cards are open. */
	readonly openVolumes = new SvelteSet<number>();

	/** One of the actions on this series: "follow", "wish 3". */
	isRunning = (action: string) => isRunning(`${action} ${this.pathName}`);

	/** Opens the reader at a volume, or at one of its chapters, if the user may read there. */
	async read(volume: Volume, chapter?: Chapter): Promise<void> {
		if (!get(logged)) return openPopup('showPopupLogin');
		// Chapters that come out one by one are judged by the reader itself, once they are out.
		const isSimulpub = volume.number === SIMULPUB_VOLUME;
		if (isSimulpub) chapter ??= volume.chapters[0];
		const { releaseDate, preorder } =
			isSimulpub && chapter ? { ...chapter, preorder: false } : volume;
		const verdict = judgeReading(
			{ releaseDate, preorder, free: isSimulpub || (chapter ?? volume.chapters[0])?.free },
			accessTo(this, volume)
		);
		if (verdict !== 'read') this.closed = { verdict, volume, releaseDate };
		else await goto(routes.reader(this.pathName, startOf(volume, chapter, this.userData.progress)));
	}
}

const [getShownSerie, setShownSerie] = createContext<ShownSerie>();
export { getShownSerie };

/** Hands a series, or that of a path, to all components below the one that calls this. */
export const provideSerie = (opened: ShownSerie | string): ShownSerie =>
	setShownSerie(typeof opened === 'string' ? new ShownSerie(opened) : opened);

/**
 * What a feature keeps of an open series, the same on all its tabs and pages:
 * `const relatedTo = ofShownSerie((serie) => new RelatedLists(serie))`.
 */
export function ofShownSerie<T>(create: (serie: ShownSerie) => T): (serie: ShownSerie) => T {
	const kept = new WeakMap<ShownSerie, T>();
	return (serie) => {
		const known = kept.get(serie) ?? create(serie);
		kept.set(serie, known);
		return known;
	};
}
