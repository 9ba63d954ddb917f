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
import { readingVerdict } from './reading-verdict.ts';
import { startOf } from './reading-start.ts';
import { accessTo } from './volume-access.ts';

/** State of an open series, shared by all of its tabs. */
export class ShownSerie extends KnownSerie {
	/** The volume that the user tried to open but can't read yet. `SeriePopups` shows the reason. */
	closed = $state.raw<{ verdict: 'buy' | 'wait'; volume: Volume; releaseDate?: string }>();

	/** Numbers of the digital volumes whose cards are expanded. */
	readonly openVolumes = new SvelteSet<number>();

	/** Whether an action on this series is pending, for example "follow" or "wish 3". */
	isRunning = (action: string) => isRunning(`${action} ${this.pathName}`);

	/** Text of a ranking position. "N.C." means unranked, "–" that it is still being loaded. */
	rankText = (rank: number | undefined) => (rank ? `#${rank}` : this.ready ? 'N.C.' : '–');

	/** Opens the reader at a volume or chapter. If the user can't read it, shows why. */
	async read(volume: Volume, chapter?: Chapter): Promise<void> {
		if (!get(logged)) return openPopup('showPopupLogin');
		// Chapters published simultaneously with Japan always open the reader, which checks the subscription.
		const isSimulpub = volume.number === SIMULPUB_VOLUME;
		if (isSimulpub) chapter ??= volume.chapters[0];
		const { releaseDate, preorder } =
			isSimulpub && chapter ? { ...chapter, preorder: false } : volume;
		const verdict = readingVerdict(
			{ releaseDate, preorder, free: isSimulpub || (chapter ?? volume.chapters[0])?.free },
			accessTo(this, volume)
		);
		if (verdict !== 'read') this.closed = { verdict, volume, releaseDate };
		else await goto(routes.reader(this.pathName, startOf(volume, chapter, this.userData.progress)));
	}
}

const [getShownSerie, setShownSerie] = createContext<ShownSerie>();
export { getShownSerie };

/** Provides the series to all child components as Svelte context. */
export const provideSerie = (opened: ShownSerie | string): ShownSerie =>
	setShownSerie(typeof opened === 'string' ? new ShownSerie(opened) : opened);

/**
 * Creates state of a feature that belongs to an open series and is shared by its tabs: `const relatedTo =
 * ofShownSerie((serie) => new RelatedLists(serie))`.
 */
export function ofShownSerie<T>(create: (serie: ShownSerie) => T): (serie: ShownSerie) => T {
	const kept = new WeakMap<ShownSerie, T>();
	return (serie) => {
		const known = kept.get(serie) ?? create(serie);
		kept.set(serie, known);
		return known;
	};
}
