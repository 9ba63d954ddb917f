import { createContext } from 'svelte';
import { innerHeight, innerWidth } from 'svelte/reactivity/window';
import type { Chapter, Position, ReaderSettings } from '#lib/core/records.ts';
import { routes } from '#lib/core/routes.ts';
import { isPreview, storesProgress } from '#lib/core/series.ts';
import { PageLoader } from './pages/page-loader.svelte.ts';
import { pairPages } from './views/pair-pages.ts';
import type { EndFlag, ReaderData, ReaderSerie } from './types.ts';
import { turnPage, type Direction } from './views/turn-page.ts';

const END_FLAGS: EndFlag[] = ['chapterEndGateOpen', 'previewEndReached', 'chapterEndReached'];

export const DEFAULT_SETTINGS: ReaderSettings = {
	doublePage: false,
	verticalScroll: false,
	toLeft: false,
	hozFill: false,
	animationOn: true,
	borderCut: false,
	textureOn: false,
	doublePageShadowOn: false,
	bgColor: 'black',
	hideInterface: 'click',
	zoom: false,
	followMouse: false
};

/**
 * State of the reader for an open series. It is kept when the chapter or layout changes, so that every
 * view continues at `currentPage`. Page indexes start at 0.
 */
export class Reader {
	/** Replaced as a whole; not deeply reactive. */
	serie: ReaderSerie = $state.raw()!;
	error: ReaderData['error'] = $state.raw();
	loader: PageLoader = $state.raw()!;
	settings: ReaderSettings = $state({ ...DEFAULT_SETTINGS });

	/**
	 * Index of the displayed page. Views update it while the user scrolls, and scroll if it is changed
	 * elsewhere.
	 */
	currentPage = $state(0);
	/**
	 * Page from which the last tap turned away. If the tap was the first of a double tap, the page turn is
	 * reverted.
	 */
	leftByTap: number | undefined = $state();
	/** Like `currentPage`, but ignores a page turn that may still be reverted. */
	reachedPage = $derived(this.leftByTap ?? this.currentPage);
	/** True while another chapter is loading. Pages can't be turned during that time. */
	chapterChangePending = $state(false);

	chapterEndReached = $state(false);
	previewEndReached = $state(false);
	chapterEndGateOpen = $state(false);

	interfaceHidden = $state(false);
	/** True while a settings panel is open: the toolbars stay visible and pages can't be turned. */
	keepInterfaceShown = $state(false);
	navigationLocked = $state(false);
	/** True if the pointer isn't over a toolbar. */
	pointerOffControls = $state(false);

	/** Element that contains the pages and is scaled by pinch zooming. */
	zoomSurface: HTMLElement | undefined = $state.raw();
	/** Scroll container of the vertical layout. */
	scroller: HTMLElement | undefined = $state.raw();
	/** True while the page is zoomed in or a pinch gesture has started. Scrolling is disabled. */
	pageZoomed = $state(false);
	zoomAtLeftEdge = $state(false);
	zoomAtRightEdge = $state(false);
	doubleTapped = $state(false);

	/** Cached, because reading the window's size from the DOM forces a layout. */
	screen = $derived.by(() => {
		void [innerWidth.current, innerHeight.current];
		// On iPhones, `innerWidth` is smaller while the page is enlarged.
		const { clientWidth: width, clientHeight: height } = document.documentElement;
		return { width, height };
	});
	/** True on touch devices, like `tapNavigation` and `pinchZoomAllowed`. */
	touchLayout = $state(true);
	tapNavigation = $state(true);
	pinchZoomAllowed = $state(true);

	/**
	 * Last click with the magnifier. A new object for each click, so that effects also run for repeated
	 * clicks.
	 */
	lensClickX: { x: number } | undefined = $state.raw();

	/** Pages read and reading time since the last report. */
	pagesRead: number[] = $state([]);
	secondsReadingCounter = $state(0);

	/** Index of the current chapter in `chaptersList`. */
	position = $derived.by(() => {
		const { info, reading } = this.serie;
		const isRead = ({ number }: Chapter) => number === reading.chapter;
		const inVolume = info.chaptersList.findIndex(
			(chapter) => isRead(chapter) && chapter.volume === reading.volume
		);
		return inVolume >= 0 ? inVolume : info.chaptersList.findIndex(isRead);
	});
	previousChapter = $derived(this.serie.info.chaptersList[this.position - 1]);
	nextChapter = $derived(this.serie.info.chaptersList[this.position + 1]);
	pageCount = $derived(this.serie.chapter.pages.length);
	isPreview = $derived(isPreview(this.serie.chapter, this.serie.info.chaptersList[this.position]));
	/** Whether the library stores the reading progress. True if the library record isn't loaded yet. */
	hasProgress = $derived(!this.serie.recordKnown || storesProgress(this.serie.myStats));
	/** Series published in chapters have one image per page instead of slices. */
	wholeImages = $derived(this.serie.info.loadMode === 'chapter');
	/** Cropping only works for pages that are drawn on a canvas. */
	cutsBorder = $derived(this.settings.borderCut && !this.wholeImages);
	/** Pages of each screen in double-page mode. */
	spreads = $derived(pairPages(this.serie.info.category, this.serie.chapter));
	/** Indexes of the displayed pages. */
	shownPages = $derived(
		(this.settings.doublePage &&
			this.spreads.find((pages) => pages.includes(this.currentPage))) || [this.currentPage]
	);
	/** True if the panel at the chapter's end is scrolled like a page; otherwise it covers the pages. */
	endsInline = $derived(
		!this.settings.doublePage && (this.touchLayout || this.settings.verticalScroll)
	);
	openEnd = $derived(END_FLAGS.find((flag) => this[flag]));
	/**
	 * Whether the toolbars are hidden. At the end of a chapter they are always visible, for the navigation
	 * to other chapters.
	 */
	controlsHidden = $derived(this.interfaceHidden && !this.openEnd);

	#loadChapter: (address: string) => Promise<unknown>;

	/** `loadChapter` opens the URL of another chapter and resolves when it is displayed. */
	constructor(data: ReaderData, loadChapter: (address: string) => Promise<unknown>) {
		this.#loadChapter = loadChapter;
		this.open(data);
	}

	/** Opens a loaded chapter. */
	open({ error, serie }: ReaderData): void {
		this.error = error;
		this.serie = serie;
		this.chapterChangePending = false;
		this.leftByTap = undefined;
		// Zooming is reset for each chapter.
		this.settings.hozFill = false;
		this.showEnd();
		if (serie.reading.pageChange) this.currentPage = serie.reading.page - 1;
		this.loader?.destroy();
		this.loader = new PageLoader(this);
	}

	/** Opens one of the panels at the chapter's end, or closes all of them. */
	showEnd(open?: EndFlag): void {
		for (const flag of END_FLAGS) this[flag] = flag === open;
	}

	/** Displays a page and closes the panel at the chapter's end. */
	showPage(page: number): void {
		if (this.chapterChangePending) return;
		this.showEnd();
		this.currentPage = Math.max(0, Math.min(page, this.pageCount - 1));
	}

	/** Turns to the next or previous page or spread, or to another chapter at the ends. */
	turn(direction: Direction): void {
		if (this.navigationLocked || this.chapterChangePending) return;
		const turn = turnPage(direction, this);
		if (!turn) return;
		if ('leave' in turn) this.leaveChapter(turn.leave);
		else if ('end' in turn) this.showEnd(turn.end);
		else this.showPage(turn.page);
	}

	/** Opens the beginning of the next chapter, or the end of the previous one. */
	leaveChapter(direction: Direction): void {
		const chapter = direction === 'next' ? this.nextChapter : this.previousChapter;
		if (!chapter || this.navigationLocked || this.chapterChangePending) return;
		void this.openChapter(chapter, direction === 'next' ? 1 : chapter.pages);
	}

	/** `page` starts at 1. */
	async openChapter({ volume, number }: Chapter, page = 1): Promise<void> {
		if (this.chapterChangePending) return;
		await this.#load({ volume: volume ?? this.serie.volume.number, chapter: number, page });
	}

	/** Loads the chapter again and stays at the current page. */
	reload(): Promise<void> {
		return this.#load({ ...this.serie.reading, page: this.currentPage + 1 });
	}

	#load(position: Position): Promise<void> {
		const address = routes.reader(this.serie.info.pathName, position);
		return this.changeChapter(() => this.#loadChapter(address));
	}

	/** Displays a loading indicator until `load` has resolved. */
	async changeChapter(load: () => Promise<unknown>): Promise<void> {
		this.chapterChangePending = true;
		try {
			await load();
		} finally {
			this.chapterChangePending = false;
		}
	}
}

export const [getReader, setReader] = createContext<Reader>();
