import { untrack } from 'svelte';
import { afterPaint } from '#lib/core/after-paint.ts';
import type { ReaderSerie } from '../types.ts';
import type { PageLook } from './draw-page.ts';
import { fetchPage } from './fetch-page.ts';
import {
	readPayload,
	type PageGeometry,
	type PagePayload
} from '#lib/comics/chapters/page-file.ts';
import { prefetchOrder } from './prefetch-order.ts';

/** A download without progress for this long counts as stalled. */
const STALL_MS = 5000;
/** Delay before a failed page outside the viewport is requested again. */
const RETRY_MS = 3000;
/** The toolbars are displayed after this time, even if the first page is still loading. */
const PATIENCE_MS = 1000;
/** Maximum number of parallel downloads for prefetching. */
const PARALLEL = 3;
/** Decoded pages farther away than this are released to save memory. */
const CACHED_AROUND = 10;
/**
 * If the page changes faster than this, the user is dragging the slider, and pages in between aren't
 * loaded.
 */
const SLIDING_MS = 150;
/** Publisher of short pages that are read quickly, so more of them are prefetched. */
const FAST_PUBLISHER = 'Mirovale';

export class PageLoadState {
	percentage = $state(0);
	error = $state(false);
	payload: PagePayload | undefined = $state.raw();
	/** Kept after the page's data was released, to prevent layout shifts. */
	geometry: PageGeometry | undefined = $state.raw();
	/** Settings with which the page was drawn; undefined if it isn't drawn. */
	drawn: PageLook | undefined = $state.raw();
	/** Aborts the page's download. Undefined if none is running. */
	download: AbortController | undefined;
}

/** The part of the reader's state that determines which pages are needed. */
interface Reader {
	serie: ReaderSerie;
	currentPage: number;
	shownPages: number[];
	chapterChangePending: boolean;
}

/** Loads the pages of a chapter, nearest to the current page first. */
export class PageLoader {
	frameLoaded: PageLoadState[];
	/** Size of the first loaded page, used as an estimate for the others. */
	usualGeometry: PageGeometry | undefined = $state.raw();
	/**
	 * Page around which others are rendered and prefetched. It follows `currentPage` after a delay, so that
	 * turning a page isn't slowed down.
	 */
	around = $state(0);
	/** True once the first page is displayed, or after a timeout. Low-priority work waits for it. */
	begun = $state(false);

	#reader: Reader;
	#serie: ReaderSerie;
	#queue: number[] = [];
	#retries = $state(0);
	/** One timer for all failed pages, because each `#retries` requests all of them again. */
	#retryTimer: ReturnType<typeof setTimeout> | undefined;
	#following = false;
	#jumpedAt = 0;

	constructor(reader: Reader) {
		this.around = reader.currentPage;
		this.#reader = reader;
		this.#serie = reader.serie;
		this.frameLoaded = reader.serie.chapter.pages.map(() => new PageLoadState());
		// Requests the first page immediately, while the reader is still being rendered.
		this.#ask(reader.shownPages);
	}

	/** Updates `around` after a page turn. Must run in an `$effect`. */
	follow(): void | (() => void) {
		const { currentPage, shownPages } = this.#reader;
		const catchUp = () => {
			this.#following = false;
			this.around = this.#reader.currentPage;
		};
		if (Math.abs(currentPage - this.around) > shownPages.length) {
			const before = this.#jumpedAt;
			this.#jumpedAt = Date.now();
			if (this.#jumpedAt - before < SLIDING_MS) {
				const timer = setTimeout(catchUp, SLIDING_MS);
				return () => clearTimeout(timer);
			}
		}
		if (currentPage === this.around || this.#following) return;
		this.#following = true;
		void afterPaint().then(catchUp);
	}

	/** Sets `begun` once the first page is displayed, or after a timeout. Must run in an `$effect`. */
	begin(): void | (() => void) {
		if (this.begun) return;
		const begin = () => (this.begun = true);
		const isThere = this.#shown.every(({ drawn, error }) => drawn || error);
		// Waits for the next paint, so that the page is displayed first.
		if (isThere) return void afterPaint().then(begin);
		const timer = setTimeout(begin, PATIENCE_MS);
		return () => clearTimeout(timer);
	}

	/** Downloads the pages around the current one in advance. Must run in an `$effect`. */
	prefetchPages(): void {
		const { currentPage, shownPages, chapterChangePending } = this.#reader;
		const { around } = this;
		void this.#retries;
		if (around !== currentPage || chapterChangePending) return;
		// Prefetching only starts when the current pages are loaded.
		const isThere = this.begun && this.#shown.every(({ payload, error }) => payload || error);
		untrack(() => {
			const wide = this.#serie.info.publisher?.name === FAST_PUBLISHER;
			const near = prefetchOrder(around, this.frameLoaded.length, wide);
			// Aborts downloads of pages that the user has skipped.
			const wanted = isThere ? near : near.filter((page) => page >= Math.min(...shownPages));
			this.#releaseOthers(wanted, around);
			const others = isThere ? near.filter((page) => !shownPages.includes(page)) : [];
			this.#ask([...shownPages, ...others]);
		});
	}

	retry(page: number): void {
		this.frameLoaded[page]!.download?.abort();
		void this.#load(page, true);
	}

	/** Retries all failed pages. */
	recover(): void {
		for (const state of this.frameLoaded.filter(({ error }) => error)) {
			state.download?.abort();
			Object.assign(state, { download: undefined, error: false });
		}
		this.#retries++;
	}

	/** Displays an error for a page that can't be drawn. */
	fail(page: number): void {
		this.frameLoaded[page]!.payload = undefined;
		this.frameLoaded[page]!.error = true;
	}

	destroy(): void {
		this.#queue = [];
		for (const { download } of this.frameLoaded) download?.abort();
	}

	#ask(pages: number[]): void {
		this.#queue = pages.filter((page) => this.#isMissing(page));
		this.#startNext();
	}

	/** Errors are only displayed for visible pages. Others are retried later. */
	#report(page: number): void {
		if (this.#isShown(page)) this.frameLoaded[page]!.error = true;
		else {
			clearTimeout(this.#retryTimer);
			this.#retryTimer = setTimeout(() => this.#retries++, RETRY_MS);
		}
	}

	get #shown(): PageLoadState[] {
		return this.#reader.shownPages.flatMap((page) => this.frameLoaded[page] ?? []);
	}

	#isShown(page: number): boolean {
		return this.#reader.shownPages.includes(page);
	}

	#isMissing(page: number): boolean {
		const state = this.frameLoaded[page];
		return state !== undefined && !state.payload && !state.error && !state.download;
	}

	#releaseOthers(wanted: number[], around: number): void {
		this.frameLoaded.forEach((state, page) => {
			if (!wanted.includes(page)) state.download?.abort();
			if (Math.abs(page - around) > CACHED_AROUND) state.payload = undefined;
		});
	}

	#startNext(): void {
		const running = this.frameLoaded.filter(({ download, error }) => download && !error);
		let free = PARALLEL - running.length;
		this.#queue = this.#queue.filter((page) => {
			if (free <= 0 && !this.#isShown(page)) return true;
			free--;
			void this.#load(page);
			return false;
		});
	}

	async #load(page: number, reload = false): Promise<void> {
		const state = this.frameLoaded[page]!;
		const download = new AbortController();
		const { signal } = download;
		Object.assign(state, { download, error: false, percentage: 0 });

		let stall: ReturnType<typeof setTimeout> | undefined;
		const watch = () => {
			clearTimeout(stall);
			stall = setTimeout(() => {
				// Displays an error if the page is visible. Its download continues in the background and may
				// still succeed.
				this.#report(page);
				if (!state.error) download.abort();
				this.#startNext();
			}, STALL_MS);
		};
		const onProgress = (percentage: number) => {
			watch();
			Object.assign(state, { error: false, percentage });
		};
		watch();
		try {
			const source = this.#serie.chapter.pages[page]!;
			const payload = await readPayload(await fetchPage(source, { signal, onProgress, reload }));
			if (!signal.aborted) {
				Object.assign(state, { error: false, payload, geometry: payload.geometry });
				this.usualGeometry ??= payload.geometry;
			}
		} catch {
			if (!signal.aborted) this.#report(page);
		} finally {
			clearTimeout(stall);
			if (state.download === download) state.download = undefined;
			this.#startNext();
		}
	}
}
