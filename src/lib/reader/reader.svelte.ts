import { createContext } from 'svelte';
import { innerHeight, innerWidth } from 'svelte/reactivity/window';
import type { DevicePage } from '#lib/comics/chapters/device-chapters.ts';
import type {
	Chapter,
	LibraryUserData,
	Position,
	ReadableChapter,
	ReaderSettings,
	SerieInfo,
	Volume
} from '#lib/core/records.ts';
import { routes } from '#lib/core/routes.ts';
import { PageLoader } from './pages/page-loader.svelte.ts';
import { pairPages } from './views/pair-pages.ts';
import { turnPage, type Direction } from './views/turn-page.ts';

/** What the reader's load answers. */
export interface ReaderData {
	/** Why there is nothing to read: held elsewhere, not bought, not on the device, not out yet. */
	error?: { statusCode: 401 | 403 | 404 | 409; data: string };
	serie: ReaderSerie;
	/** What the service tells of the series, where that was not waited for. */
	update?: Promise<KnownSerie | null | undefined>;
}

export type KnownSerie = Pick<ReaderSerie, 'info' | 'myStats' | 'recordKnown'>;

export interface ReaderSerie {
	info: SerieInfo;
	volume: Volume;
	chapter: ReaderChapter;
	/** The user's record of the series; empty when it is not in the library. */
	myStats: LibraryUserData;
	/** The service has told `myStats`; else there may be more to it. */
	recordKnown: boolean;
	/** The position asked for; `pageChange` is false when the page on screen shall stay. */
	reading: Position & { pageChange: boolean };
}

export interface ReaderChapter extends Omit<ReadableChapter, 'pages'> {
	/** Fewer than the chapter's list entry tells when this is a preview. */
	pages: PageSource[];
	downloaded: boolean;
	firstPageLeft?: boolean;
	/** New with every load. */
	unique: string;
}

/** A page's address, or its file on the device. */
export type PageSource = string | DevicePage;

/** What lies over or behind the last page: at most one of them is open. */
export type EndFlag = 'chapterEndGateOpen' | 'previewEndReached' | 'chapterEndReached';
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
 * The single truth of an open reader. It outlives chapters and layouts, so whichever view is shown
 * goes on at `currentPage`. Page indexes count from 0.
 */
export class Reader {
	/** Replaced as a whole, never changed within. */
	serie: ReaderSerie = $state.raw()!;
	error: ReaderData['error'] = $state.raw();
	/** Brings the pages of the chapter. */
	loader: PageLoader = $state.raw()!;
	settings: ReaderSettings = $state({ ...DEFAULT_SETTINGS });

	/** The page on screen. Written by the view as the reader scrolls; it follows when others write. */
	currentPage = $state(0);
	/** The page that a tap has just turned away from: a second one may still lead back there. */
	leftByTap: number | undefined = $state();
	/** The page that the reader has reached for sure. */
	reachedPage = $derived(this.leftByTap ?? this.currentPage);
	/** Another chapter is on its way; until then nothing turns and nothing is loaded ahead. */
	chapterChangePending = $state(false);

	chapterEndReached = $state(false);
	previewEndReached = $state(false);
	chapterEndGateOpen = $state(false);

	interfaceHidden = $state(false);
	/** The frame has a panel open: the interface stays and no page turns. */
	keepInterfaceShown = $state(false);
	navigationLocked = $state(false);
	/** The pointer has left the controls. */
	pointerOffControls = $state(false);

	/** The element that holds the pages, and that the fingers enlarge. */
	zoomSurface: HTMLElement | undefined = $state.raw();
	/** Scrolls the column of the vertical flow. */
	scroller: HTMLElement | undefined = $state.raw();
	/** The page is enlarged, or about to be: nothing scrolls. */
	pageZoomed = $state(false);
	zoomAtLeftEdge = $state(false);
	zoomAtRightEdge = $state(false);
	doubleTapped = $state(false);

	/** Kept here, since to ask the browser for it costs a layout. */
	screen = $derived({ width: innerWidth.current ?? 0, height: innerHeight.current ?? 0 });
	/** What the device offers. */
	touchLayout = $state(true);
	tapNavigation = $state(true);
	pinchZoomAllowed = $state(true);

	/** Each click on the magnifier that follows the pointer: a new record, for clicks at one place. */
	lensClickX: { x: number } | undefined = $state.raw();

	/** Pages read, and seconds spent on them, since they were last reported. */
	pagesRead: number[] = $state([]);
	secondsReadingCounter = $state(0);

	/** The chapter's place in `chaptersList`. */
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
	/** A whole chapter may still have fewer pages than its series' record tells. */
	isPreview = $derived(
		this.serie.chapter.limited !== false &&
			(this.serie.info.chaptersList[this.position]?.pages ?? 0) > this.pageCount
	);
	/** The user's library keeps how far they have read; in doubt it does. */
	hasProgress = $derived(!this.serie.recordKnown || this.serie.myStats.progress !== undefined);
	/** Series by chapters come as whole images. */
	wholeImages = $derived(this.serie.info.loadMode === 'chapter');
	/** The border can be cut off drawn pages only. */
	cutsBorder = $derived(this.settings.borderCut && !this.wholeImages);
	/** The screens of the double-page layout. */
	spreads = $derived(pairPages(this.serie.info.category, this.serie.chapter));
	/** The pages on screen. */
	shownPages = $derived(
		(this.settings.doublePage &&
			this.spreads.find((pages) => pages.includes(this.currentPage))) || [this.currentPage]
	);
	/** Where pages are scrolled, what stands at the chapter's end follows them; else it covers them. */
	endsInline = $derived(
		!this.settings.doublePage && (this.touchLayout || this.settings.verticalScroll)
	);
	openEnd = $derived(END_FLAGS.find((flag) => this[flag]));
	/** At the end of a chapter they tell where to go from here. */
	controlsHidden = $derived(this.interfaceHidden && !this.openEnd);

	#loadChapter: (address: string) => Promise<unknown>;

	/** `loadChapter` navigates to a chapter's address and resolves once that is done. */
	constructor(data: ReaderData, loadChapter: (address: string) => Promise<unknown>) {
		this.#loadChapter = loadChapter;
		this.open(data);
	}

	/** Takes what a load brought. */
	open({ error, serie }: ReaderData): void {
		this.error = error;
		this.serie = serie;
		this.chapterChangePending = false;
		this.leftByTap = undefined;
		// Each chapter begins at its usual width, where fingers can enlarge it.
		this.settings.hozFill = false;
		this.showEnd();
		if (serie.reading.pageChange) this.currentPage = serie.reading.page - 1;
		this.loader?.destroy();
		this.loader = new PageLoader(this);
	}

	/** Opens what stands at the chapter's end; without a flag, closes it. */
	showEnd(open?: EndFlag): void {
		for (const flag of END_FLAGS) this[flag] = flag === open;
	}

	/** Closes what stands at the chapter's end, too. */
	showPage(page: number): void {
		if (this.chapterChangePending) return;
		this.showEnd();
		this.currentPage = Math.max(0, Math.min(page, this.pageCount - 1));
	}

	/** One page or spread on or back; beyond the chapter's ends to what comes there. */
	turn(direction: Direction): void {
		if (this.navigationLocked || this.chapterChangePending) return;
		const turn = turnPage(direction, this);
		if (!turn) return;
		if ('leave' in turn) this.leaveChapter(turn.leave);
		else if ('end' in turn) this.showEnd(turn.end);
		else this.showPage(turn.page);
	}

	/** To the beginning of the next chapter, or back to the end of the one before. */
	leaveChapter(direction: Direction): void {
		const chapter = direction === 'next' ? this.nextChapter : this.previousChapter;
		if (!chapter || this.navigationLocked || this.chapterChangePending) return;
		void this.openChapter(chapter, direction === 'next' ? 1 : chapter.pages);
	}

	/** Goes to another chapter, at a page counted from 1. */
	async openChapter({ volume, number }: Chapter, page = 1): Promise<void> {
		if (this.chapterChangePending) return;
		await this.#load({ volume: volume ?? this.serie.volume.number, chapter: number, page });
	}

	/** Asks for the chapter again, at the page on screen. */
	reload(): Promise<void> {
		return this.#load({ ...this.serie.reading, page: this.currentPage + 1 });
	}

	#load(position: Position): Promise<void> {
		const address = routes.reader(this.serie.info.pathName, position);
		return this.changeChapter(() => this.#loadChapter(address));
	}

	/** Shows that a chapter is on its way until `load` has ended. */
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
