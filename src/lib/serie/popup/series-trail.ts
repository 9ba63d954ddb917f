import { navigating } from '$app/state';
import { get } from 'svelte/store';
import { historyStep } from '#lib/core/history/history-entry.ts';
import { userId } from '#lib/core/stores.ts';
import { ShownSerie } from '#lib/comics/serie/shown-serie.svelte.ts';

interface Stop {
	serie: ShownSerie;
	scrollTop: number;
	/** Whose marks it shows. */
	userId: string;
	/** The history entry that opened it. */
	entry: number;
}

/**
 * The series that lie on each other, the one shown last. Only that one is in the page; the others
 * wait here as they were left.
 */
let trail: Stop[] = [];
let sheetIsOpen: (() => boolean) | undefined;

interface Arrival {
	stop: Stop;
	/** The series was left for another one, or for another page, and is as it was. */
	isBack: boolean;
	/** It is there without coming in: in place of the one before, or with the page below it. */
	takesOver: boolean;
}

/** What failed while it lay below is asked for anew, and other users have other marks. */
const canGoOn = (stop: Stop) => stop.userId === get(userId) && !stop.serie.failed;

export function arrive(pathName: string, isOpen: () => boolean): Arrival {
	const takesOver = sheetIsOpen?.() ?? false;
	sheetIsOpen = isOpen;

	const isAt = (place: number) => trail.at(place)?.serie.pathName === pathName;
	const last = trail.at(-1);
	if (navigating.type === 'popstate' && isAt(-1) && last && canGoOn(last)) {
		return { stop: last, isBack: true, takesOver: true };
	}
	// A series can also be opened anew from one that was opened from it.
	const entry = historyStep();
	const below = last && entry < last.entry && isAt(-2) ? trail.at(-2) : undefined;
	if (below && canGoOn(below)) {
		trail.pop();
		return { stop: below, isBack: true, takesOver };
	}
	if (below) trail.splice(-2);
	else if (isAt(-1)) trail.pop();
	else if (!takesOver) trail = [];
	const stop = { serie: new ShownSerie(pathName), scrollTop: 0, userId: get(userId), entry };
	trail.push(stop);
	return { stop, isBack: false, takesOver };
}

/** The next series may have arrived already. */
export function leave(isOpen: () => boolean): void {
	if (sheetIsOpen === isOpen) sheetIsOpen = undefined;
}
