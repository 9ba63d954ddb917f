export type Picture = { data: Buffer; type: 'image/webp' };

export type CoverKind = 'manga' | 'comics' | 'manhwa' | 'webcomic' | 'italian';

/** Volumes of one series share the seed, and with it palette and hero; the volume changes the scene. */
export interface CoverSpec {
	seed: string;
	title: string;
	kind?: CoverKind;
	volume?: number;
	/** Only the scene, or only the lettering on nothing. */
	layer?: 'scene' | 'title';
}

/** 'manga' is black and white and reads right to left, 'comics' is in colour, 'strip' is one tall segment of a vertical chapter. */
export interface PageSpec {
	seed: string;
	/** Sets the pages of one series apart that have the same place in their chapter. */
	chapter?: number;
	/** From 0: the first is the title page, the last closes the chapter. */
	page: number;
	pages: number;
	style: 'manga' | 'comics' | 'strip';
	title: string;
	lines: string[];
}

/** Slices are WebP strips from top to bottom; the crop box leaves out the white border. */
export interface DrawnPage {
	slices: Buffer[];
	width: number;
	height: number;
	cropLeft: number;
	cropRight: number;
	cropTop: number;
	cropBottom: number;
}
