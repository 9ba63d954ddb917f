import { navigating } from '$app/state';
import { get } from 'svelte/store';
import { historyStep } from '#lib/core/history/history-entry.ts';
import { userId } from '#lib/core/stores.ts';
import { ShownSerie } from '#lib/comics/serie/shown-serie.svelte.ts';

interface Stop {
	serie: ShownSerie;
	/**
	 * `PopupSerie` keeps correcting the scroll position that `kit/popups/layers.ts` restores, because long
	 * lists of chapters grow above it.
	 */
	scrollTop: number;
	/** ID of the user whose data is displayed. */
	userId: string;
	/** Index of the history entry that opened the popup. */
	entry: number;
}

/**
 * Stack of open series popups, the visible one last. Only that one is rendered; the state of the others
 * is kept here.
 */
let trail: Stop[] = [];
let sheetIsOpen: (() => boolean) | undefined;

interface Arrival {
	stop: Stop;
	/** True if the user has returned to this series with Back. */
	isBack: boolean;
	/** True if the popup replaces another one or was open before, so that it needs no opening animation. */
	takesOver: boolean;
}

/**
 * Whether a kept series can be displayed again: not if it failed to load or contains another user's data.
 */
const canGoOn = (stop: Stop) => stop.userId === get(userId) && !stop.serie.failed;

export function arrive(pathName: string, isOpen: () => boolean): Arrival {
	const takesOver = sheetIsOpen?.() ?? false;
	sheetIsOpen = isOpen;

	const isAt = (place: number) => trail.at(place)?.serie.pathName === pathName;
	const last = trail.at(-1);
	if (navigating.type === 'popstate' && isAt(-1) && last && canGoOn(last)) {
		return { stop: last, isBack: true, takesOver: true };
	}
	// The same series can be in the stack twice, so the history entry is checked as well.
	const entry = historyStep();
	const below = last && entry < last.entry && isAt(-2) ? trail.at(-2) : undefined;
	if (below && canGoOn(below)) {
		trail.pop();
		return { stop: below, isBack: true, takesOver };
	}
	const wasOpen = isAt(-1) && (takesOver || navigating.type === 'popstate');
	const known = below ?? (wasOpen ? last : undefined);
	// After a guest has signed in, the series is loaded again, but keeps its lists and scroll position.
	const { serie, scrollTop } =
		known && known.userId !== get(userId) && !known.serie.failed
			? known
			: { serie: new ShownSerie(pathName), scrollTop: 0 };
	if (below) trail.splice(-2);
	else if (isAt(-1)) trail.pop();
	else if (!takesOver) trail = [];
	const stop = { serie, scrollTop, userId: get(userId), entry };
	trail.push(stop);
	return { stop, isBack: false, takesOver };
}

/** Call it when a popup closes. The popup of the next series may already have replaced it. */
export function leave(isOpen: () => boolean): void {
	if (sheetIsOpen === isOpen) sheetIsOpen = undefined;
}
