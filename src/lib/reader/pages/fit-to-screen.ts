import type { Reader } from '../reader.svelte.ts';
import { fitPage, pageSize, type Size } from './fit-page.ts';
import type { PageGeometry } from './payload.ts';

/** The size at which the reader's settings show a page; follows them and the window. */
export function fitToScreen(reader: Reader, geometry: PageGeometry, facing = false): Size {
	const { verticalScroll, hozFill } = reader.settings;
	return fitPage(pageSize(geometry, reader.cutsBorder), reader.screen, {
		verticalScroll: verticalScroll && !reader.settings.doublePage,
		hozFill: !reader.settings.doublePage && hozFill,
		facing,
		wideScreen: !reader.touchLayout
	});
}
