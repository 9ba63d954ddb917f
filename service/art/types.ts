export type Picture = { data: Buffer; type: 'image/webp' };

export type CoverKind = 'manga' | 'comics' | 'manhwa' | 'webcomic' | 'italian';

/** Covers of a series share their colours and characters through `seed`; `volume` changes the scene. */
export interface CoverSpec {
	seed: string;
	title: string;
	kind?: CoverKind;
	volume?: number;
	/** Draws only the scene, or only the title on a transparent background. */
	layer?: 'scene' | 'title';
}

export interface PageSpec {
	seed: string;
	/** Number of the chapter; each chapter has different pages. */
	chapter?: number;
	/** Index of the page; page 0 is the title page, and the last one ends the chapter. */
	page: number;
	pages: number;
	/** "manga" is black and white and read from right to left, "strip" is scrolled vertically. */
	style: 'manga' | 'comics' | 'strip';
	title: string;
	lines: string[];
}

/** Page as WebP strips from top to bottom; the crop box excludes the white border. */
export interface DrawnPage {
	slices: Buffer[];
	width: number;
	height: number;
	cropLeft: number;
	cropRight: number;
	cropTop: number;
	cropBottom: number;
}
