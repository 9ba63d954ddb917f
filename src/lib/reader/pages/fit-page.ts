import type { ReaderSettings } from '#lib/core/records.ts';
import type { PageGeometry } from '#lib/comics/chapters/page-file.ts';

export interface Size {
	width: number;
	height: number;
}

interface Fit extends Pick<ReaderSettings, 'verticalScroll' | 'hozFill'> {
	/** True if another page is displayed next to this one. */
	facing?: boolean;
	/** True on non-touch devices, where the column can be narrower than the screen. */
	wideScreen?: boolean;
}

/** Maximum enlargement, to keep small scans from looking blurred. */
const MAX_SCALE = 2;
/** If the screen's height-to-width ratio is lower than this, the column is narrower than the screen. */
const MIN_COLUMN_RATIO = 0.8;

/** Size of the page, without its white border if `cropped`. */
export function pageSize(geometry: PageGeometry, cropped: boolean): Size {
	const { width, height, cropLeft, cropRight, cropTop, cropBottom } = geometry;
	return cropped
		? { width: cropRight - cropLeft, height: cropBottom - cropTop }
		: { width, height };
}

/** Returns the display size of a page, rounded to whole pixels to avoid gaps between image slices. */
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
