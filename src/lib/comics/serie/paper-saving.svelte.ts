import {
	addPurchasedVolumes,
	addSerieToLibrary,
	setPaperReadStatus,
	updateSerieWishlist
} from '#lib/core/api/users.ts';
import { showGenericError } from '#lib/core/notice.ts';
import type { ShownSerie } from './shown-serie.svelte.ts';
import {
	markVolumes,
	paperChanges,
	shelfOf,
	withShelf,
	type PaperMark,
	type PaperShelf
} from './paper-marks.ts';

const PAUSE_MS = 800;

/**
 * Saves what the user marks on paper volumes. A mark shows at once, in every tab; the service hears
 * of all of them together after the last one. Marks made meanwhile wait for their turn, and a
 * failure takes back only those that it concerns.
 */
class PaperSaving {
	running = $state(false);
	#serie: ShownSerie;
	/** What the service holds, while there are marks that it doesn't know. */
	#saved: PaperShelf | undefined;
	#marks: PaperMark[] = [];
	#timer: ReturnType<typeof setTimeout> | undefined;

	constructor(serie: ShownSerie) {
		this.#serie = serie;
	}

	mark(mark: PaperMark): void {
		this.#saved ??= shelfOf(this.#serie.userData);
		this.#marks.push(mark);
		this.#show();
		this.#wait();
	}

	/** Saves at once, for a screen that closes. */
	async flush(): Promise<void> {
		clearTimeout(this.#timer);
		if (this.running || this.#marks.length === 0) return;
		this.running = true;
		const marks = [...this.#marks];
		const saved = await this.#save(marks);
		if (!saved) {
			showGenericError();
			// Part of it may have been accepted.
			await this.#askService();
		}
		this.#marks.splice(0, marks.length);
		this.#show();
		this.running = false;
		if (this.#marks.length > 0) this.#wait();
		else this.#saved = undefined;
	}

	#wait(): void {
		clearTimeout(this.#timer);
		this.#timer = setTimeout(() => this.flush(), PAUSE_MS);
	}

	#show(): void {
		const shelf = this.#marks.reduce(markVolumes, this.#saved!);
		this.#serie.update({ userData: withShelf(this.#serie.userData, shelf) });
	}

	async #askService(): Promise<boolean> {
		const { error } = await this.#serie.reloadUserData();
		if (error) return false;
		this.#saved = shelfOf(this.#serie.userData);
		this.#show();
		return true;
	}

	async #save(marks: PaperMark[]): Promise<boolean> {
		const { pathName } = this.#serie;
		if (!this.#saved!.onShelf) {
			const added = await addSerieToLibrary({ seriesPath: pathName, format: 'paper' });
			if (added.error || !(await this.#askService())) return false;
		}
		const shelf = marks.reduce(markVolumes, this.#saved!);
		const { owned, statuses, wished } = paperChanges(this.#saved!, shelf);
		if (owned.length > 0) {
			const { error } = await addPurchasedVolumes({
				seriesPath: pathName,
				newPurchasedList: owned
			});
			if (error) return false;
		}
		for (const status of statuses) {
			const save = () => setPaperReadStatus({ pathName, ...status });
			// A new list has cleared the marks of its edition: they are worth a second try.
			if ((await save()).error && (await save()).error) return false;
		}
		if (wished) {
			const { error } = await updateSerieWishlist({ pathName, newPaperWishlist: wished });
			if (error) return false;
		}
		this.#saved = shelf;
		return true;
	}
}

const savings = new WeakMap<ShownSerie, PaperSaving>();

/** One for each open series: marks on their way outlive the tab in which they were made. */
export function paperSavingOf(serie: ShownSerie): PaperSaving {
	const saving = savings.get(serie) ?? new PaperSaving(serie);
	savings.set(serie, saving);
	return saving;
}
