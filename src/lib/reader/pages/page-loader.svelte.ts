import { untrack } from 'svelte';
import { afterPaint } from '#lib/core/after-paint.ts';
import type { Reader } from '../reader.svelte.ts';
import type { PageLook } from './draw-page.ts';
import { fetchPage } from './fetch-page.ts';
import {
	readPayload,
	type PageGeometry,
	type PagePayload
} from '#lib/comics/chapters/page-file.ts';
import { prefetchOrder } from './prefetch-order.ts';

/** A download that brings nothing for so long has stalled. */
const STALL_MS = 5000;
/** When a page that failed out of sight is asked for again. */
const RETRY_MS = 3000;
/** Who waits longer for the first page gets the controls before it. */
const PATIENCE_MS = 1000;
/** How many pages may come at a time beside those on screen. */
const PARALLEL = 3;
/** Pages farther away than this give back their memory. */
const KEPT_AROUND = 10;
/** Jumps that follow each other so quickly lead through pages that nobody waits for. */
const SLIDING_MS = 150;
/** Its readers leaf through quickly. */
const FAST_PUBLISHER = 'Mirovale';

export class PageLoadState {
	percentage = $state(0);
	error = $state(false);
	payload: PagePayload | undefined = $state.raw();
	/** Stays when the payload goes, so that the page keeps its place. */
	geometry: PageGeometry | undefined = $state.raw();
	/** How the page looks on screen; missing while it isn't drawn. */
	drawn: PageLook | undefined = $state.raw();
	/** Runs while its bytes are on their way. */
	download: AbortController | undefined;
}

/** Brings the pages of one chapter, the nearest first. */
export class PageLoader {
	frameLoaded: PageLoadState[];
	/** That of the page that came first, from which the others' is guessed. */
	usualGeometry: PageGeometry | undefined = $state.raw();
	/**
	 * The page around which others are drawn and fetched. It follows the one on screen as soon as the
	 * browser has shown that, so that a turn waits for nothing else.
	 */
	around = $state(0);
	/** The first page is on screen, or long in coming: all that it doesn't need waits for this. */
	begun = $state(false);

	#reader: Reader;
	#serie: Reader['serie'];
	#queue: number[] = [];
	#retries = $state(0);
	#following = false;
	#jumpedAt = 0;

	constructor(reader: Reader) {
		this.around = reader.currentPage;
		this.#reader = reader;
		this.#serie = reader.serie;
		this.frameLoaded = reader.serie.chapter.pages.map(() => new PageLoadState());
		// At once: the page can travel while the screen for it is being built.
		this.#ask(reader.shownPages);
	}

	/** To be run in an effect. */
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

	/** To be run in an effect. */
	begin(): void | (() => void) {
		if (this.begun) return;
		const begin = () => (this.begun = true);
		const isThere = this.#shown.every(({ drawn, error }) => drawn || error);
		// The browser shows it first.
		if (isThere) return void afterPaint().then(begin);
		const timer = setTimeout(begin, PATIENCE_MS);
		return () => clearTimeout(timer);
	}

	/** To be run in an effect. */
	prefetchPages(): void {
		const { currentPage, shownPages, chapterChangePending } = this.#reader;
		const { around } = this;
		void this.#retries;
		if (around !== currentPage || chapterChangePending) return;
		// Nothing competes with what the reader waits for.
		const isThere = this.begun && this.#shown.every(({ payload, error }) => payload || error);
		untrack(() => {
			const wide = this.#serie.info.publisher?.name === FAST_PUBLISHER;
			const near = prefetchOrder(around, this.frameLoaded.length, wide);
			// Nor do pages that were left before they came.
			const wanted = isThere ? near : near.filter((page) => page >= Math.min(...shownPages));
			this.#letGo(wanted, around);
			const others = isThere ? near.filter((page) => !shownPages.includes(page)) : [];
			this.#ask([...shownPages, ...others]);
		});
	}

	retry(page: number): void {
		this.frameLoaded[page]!.download?.abort();
		void this.#load(page, true);
	}

	/** Asks again for whatever has failed. */
	recover(): void {
		for (const state of this.frameLoaded.filter(({ error }) => error)) {
			state.download?.abort();
			Object.assign(state, { download: undefined, error: false });
		}
		this.#retries++;
	}

	/** Shows a page that cannot be drawn as failed. */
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

	/** Only who waits for a page hears that it failed. */
	#report(page: number): void {
		if (this.#isShown(page)) this.frameLoaded[page]!.error = true;
		else setTimeout(() => this.#retries++, RETRY_MS);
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

	#letGo(wanted: number[], around: number): void {
		this.frameLoaded.forEach((state, page) => {
			if (!wanted.includes(page)) state.download?.abort();
			if (Math.abs(page - around) > KEPT_AROUND) state.payload = undefined;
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
				// The download goes on, and may still end well.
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
