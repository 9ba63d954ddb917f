import type { Reader } from '../reader.svelte.ts';
import { fitPage, pageSize, type Size } from './fit-page.ts';
import type { PageGeometry } from '#lib/comics/chapters/page-file.ts';

/** Returns a page's display size for the current settings and window size. Reactive. */
export function fitToScreen(reader: Reader, geometry: PageGeometry, facing = false): Size {
	const { verticalScroll, hozFill } = reader.settings;
	return fitPage(pageSize(geometry, reader.cutsBorder), reader.screen, {
		verticalScroll: verticalScroll && !reader.settings.doublePage,
		hozFill: !reader.settings.doublePage && hozFill,
		facing,
		wideScreen: !reader.touchLayout
	});
}

/** Returns the display size of the current page or spread. */
export function shownSize(reader: Reader): Size {
	const { shownPages, loader, screen } = reader;
	const sizes = shownPages.map((page) => {
		const geometry = loader.frameLoaded[page]?.geometry ?? loader.usualGeometry;
		return geometry ? fitToScreen(reader, geometry, shownPages.length > 1) : screen;
	});
	return {
		width: Math.min(
			screen.width,
			sizes.reduce((sum, { width }) => sum + width, 0)
		),
		height: Math.max(...sizes.map(({ height }) => height))
	};
}
