import { get } from 'svelte/store';
import { readSubscriptionWithChecks } from '#lib/core/api/shop.ts';
import type { Position } from '#lib/core/records.ts';
import { offlineNavigation } from '#lib/core/stores.ts';
import { routes } from '#lib/core/routes.ts';
import { season } from '#lib/comics/season/season.svelte.ts';
import { readingSavingOf } from '#lib/comics/serie/reading-saving.ts';
import type { Moment } from '#lib/comics/serie/send-reading.ts';
import type { ShownSerie } from '#lib/comics/serie/shown-serie.svelte.ts';
import type { Reader } from '../reader.svelte.ts';
import { furthest, readingKey } from './progress-rules.ts';

export const SAVE_INTERVAL_MS = 3000;
/**
 * Opening a chapter for less time and fewer pages than this doesn't change the saved reading position.
 */
const GLANCE_MS = 2000;
const GLANCE_PAGES = 2;

/** Saves the reading position: in the URL immediately, in the library at intervals. */
export class ReadingLog {
	#reader: Reader;
	#serie: ShownSerie;
	#saving: ReturnType<typeof readingSavingOf>;
	/** Time when the current page was opened. */
	#moment: Moment;
	#chapter = '';
	#openedAt = 0;
	#savedAt = -Infinity;
	/** Time when the series was opened. */
	readonly #since = performance.now();
	/** URL of the last saved position. */
	#savedPlace: string;
	/** True once the user has read longer than `GLANCE_MS`. */
	#reading = false;

	constructor(reader: Reader, serie: ShownSerie) {
		this.#reader = reader;
		this.#serie = serie;
		this.#saving = readingSavingOf(serie.pathName);
		this.#moment = this.#saving.moment(serie.userData);
		const { lastRead } = serie.userData;
		this.#savedPlace = lastRead?.page ? routes.reader(serie.pathName, lastRead) : '';
	}

	get #place(): Position {
		const { serie, currentPage } = this.#reader;
		const { volume, chapter } = serie.reading;
		return { volume, chapter, page: currentPage + 1 };
	}

	/** Whether the last page is displayed. Chapters with very few pages count as read from then on. */
	get #atEnd(): boolean {
		const { shownPages, pageCount } = this.#reader;
		return Math.max(...shownPages) + 1 >= pageCount;
	}

	/** Positions that this device has loaded or saved. Any other position comes from another device. */
	get known(): Position[] {
		return this.#moment.known;
	}

	/** Call it before loading the position of another device, which a saved page would replace. */
	delaySaving(): void {
		this.#savedAt = performance.now();
	}

	/** URL of the current page. */
	get address(): string {
		return routes.reader(this.#serie.pathName, this.#place);
	}

	/** Must be called for every displayed page. */
	follow(): void {
		const now = performance.now();
		this.#moment = this.#saving.moment(this.#serie.userData);
		const { address } = this;
		// After a Back navigation, the reader remains visible for a moment while the URL already belongs to
		// another page.
		if (location.pathname.startsWith(`${routes.serie(this.#serie.pathName)}/`)) {
			// SvelteKit patches `history.replaceState` and treats a call as a navigation.
			History.prototype.replaceState.call(history, history.state, '', address);
		}

		const { unique } = this.#reader.serie.chapter;
		if (unique !== this.#chapter) {
			this.#chapter = unique;
			this.#openedAt = now;
			return;
		}
		if (this.#place.page <= GLANCE_PAGES && !this.#atEnd) return;
		this.#reading = true;
		if (now - this.#openedAt < GLANCE_MS || now - this.#savedAt < SAVE_INTERVAL_MS) return;
		this.save();
	}

	/** Must be called when the user leaves the chapter, the reader or the app. */
	leave(): void {
		// There is no progress to save if the chapter couldn't be read.
		if (this.#reader.error || !this.#chapter) return;
		this.#reading ||= this.#atEnd && performance.now() - this.#since >= GLANCE_MS;
		const isNew = this.address !== this.#savedPlace || this.#reader.pagesRead.length > 0;
		if (this.#reading && isNew) this.save();
	}

	/** Saves the position without waiting for the service. */
	save(): void {
		const { serie, shownPages, hasProgress } = this.#reader;
		this.#savedAt = performance.now();
		this.#savedPlace = this.address;
		if (hasProgress) {
			const lastRead = this.#place;
			// In double-page mode, the second page counts as read as well.
			const current = { ...lastRead, page: Math.max(...shownPages) + 1 };
			const { progress: reached } = this.#serie.userData;
			const progress = furthest(serie.info.chaptersList, reached, current);
			void this.#saving.save({ lastRead, progress }, this.#moment);
		}
		this.#report();
	}

	/**
	 * Reports the pages read to the seasonal pass and, if the chapter was read under it, to the
	 * subscription.
	 */
	#report(): void {
		const { pagesRead, secondsReadingCounter: seconds, serie } = this.#reader;
		if (get(offlineNavigation) || pagesRead.length === 0) return;
		const pages = [...pagesRead];
		this.#reader.pagesRead = [];
		this.#reader.secondsReadingCounter = 0;

		season.advanceReading({ pages: pages.length, seconds });

		const { info, volume, chapter } = serie;
		if (!chapter.subscription) return;
		const keys = pages.map((page) => readingKey(chapter.number, page));
		const addTo = (known: string[]) => {
			const added = keys.filter((key) => !known.includes(key));
			known.push(...added);
			return added;
		};
		void readSubscriptionWithChecks({
			editorId: volume.editor?._id ?? '',
			seriesId: info._id ?? '',
			volumeId: volume._id,
			monthlyReadings: addTo(chapter.subscription.monthlyReadings),
			lifeReadings: addTo(chapter.subscription.lifeReadings),
			sessionPagesRead: pages.length
		});
	}
}
