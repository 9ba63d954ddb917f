import type { ReaderSettings } from '#lib/core/records.ts';
import type { PageGeometry } from '#lib/comics/chapters/page-file.ts';

export interface Size {
	width: number;
	height: number;
}

interface Fit extends Pick<ReaderSettings, 'verticalScroll' | 'hozFill'> {
	/** Stands beside another one. */
	facing?: boolean;
	/** On a device without touch, where a column need not fill the screen. */
	wideScreen?: boolean;
}

/** Small scans are not blown up beyond this. */
const MAX_SCALE = 2;
/** Screens wider than this in relation to their height show columns narrower than themselves. */
const MIN_COLUMN_RATIO = 0.8;

/** The page's own size, or that of what is left of it without its border. */
export function pageSize(geometry: PageGeometry, cropped: boolean): Size {
	const { width, height, cropLeft, cropRight, cropTop, cropBottom } = geometry;
	return cropped
		? { width: cropRight - cropLeft, height: cropBottom - cropTop }
		: { width, height };
}

/** How large a page is shown, in whole pixels: fractions would open seams between strips. */
export function fitPage(page: Size, screen: Size, fit: Fit): Size {
	const scale = Math.min(MAX_SCALE * (fit.hozFill || 1), scaleOf(page, screen, fit));
	return { width: Math.round(page.width * scale), height: Math.round(page.height * scale) };
}

function scaleOf(page: Size, screen: Size, fit: Fit): number {
	const { verticalScroll, hozFill, facing, wideScreen } = fit;
	if (facing) return Math.min(screen.width / 2 / page.width, screen.height / page.height);
	if (!verticalScroll) {
		return Math.min(screen.width / page.width, (screen.height / page.height) * (hozFill || 1));
	}
	if (wideScreen) return Math.min(1, screen.width / page.width) * (hozFill || 1);
	const isTall = screen.height / screen.width >= MIN_COLUMN_RATIO;
	const column = isTall ? screen.width : screen.height * (hozFill || 1);
	return Math.min(screen.width, column) / page.width;
}
