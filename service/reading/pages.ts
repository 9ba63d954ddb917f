/*
 * Serves one page of a chapter as a ZIP file. The route looks up the series, volume and chapter in
 * the state, turns the page number into an index from 0 and passes it to pagePayload. That
 * function gathers all that the drawing depends on in a spec, which is both the input of drawPage
 * and part of the cache key. The slices drawn are then packed one by one or joined into a single
 * picture, depending on the load mode of the series.
 */
import { zipSync, type Zippable } from 'fflate';
import sharp from 'sharp';
import { cached, drawPage, type PageSpec } from '../art/index.ts';
import type { Chapter, Serie } from '../catalogue/model.ts';
import type { Routes } from '../http.ts';
import { scripts } from '../seed/scripts.ts';
import { findSerie } from '../state.ts';

/** Dialogue for a page; empty if none was written, so that the drawing code makes some up. */
function linesOf(serie: Serie, chapter: Chapter, index: number): string[] {
	// Only chapters numbered 1 use a script; others get an empty list.
	const script = chapter.number === 1 ? scripts[serie.pathName] : undefined;
	if (!script) return [];
	// Printed chapters open with a title page, which has no dialogue.
	const silent = serie.pageStyle === 'strip' ? 0 : 1;
	// Spreads the script evenly over the pages with dialogue. With 8 lines, 5 pages and a title
	// page, at(0) and at(1) are 0, at(2) is 2 and at(5) is 8: page 0 gets nothing and the others
	// two lines each. Neighbouring pages share a bound, so no line is lost or repeated.
	const at = (page: number) =>
		Math.max(0, Math.round(((page - silent) * script.length) / (chapter.pages - silent)));
	return script.slice(at(index), at(index + 1));
}

/** Joins slices vertically into one picture. */
async function joined(slices: Buffer[], width: number, height: number): Promise<Buffer> {
	// A single slice is returned as it is, which avoids a second lossy encoding.
	if (slices.length === 1) return slices[0]!;
	let top = 0;
	const layers = [];
	for (const input of slices) {
		// Each slice starts where the previous ones end, so the heights are read in order: 800,
		// 800 and 400 give the offsets 0, 800 and 1600.
		layers.push({ input, left: 0, top });
		top += (await sharp(input).metadata()).height;
	}
	return sharp({ create: { width, height, channels: 3, background: 'white' } })
		.composite(layers)
		.webp({ quality: 82 })
		.toBuffer();
}

/** Page as a ZIP file with its slices from top to bottom and its geometry. */
export function pagePayload(serie: Serie, chapter: Chapter, index: number): Promise<Buffer> {
	const whole = serie.loadMode === 'chapter';
	const spec: PageSpec = {
		seed: serie.pathName,
		chapter: chapter.number,
		page: index,
		pages: chapter.pages,
		style: serie.pageStyle,
		title: serie.title.it,
		lines: linesOf(serie, chapter, index)
	};
	// The key includes `whole` because the same spec gives a different ZIP file for joined and
	// separate slices.
	return cached(JSON.stringify(['payload', whole, spec]), async () => {
		const { slices, ...geometry } = await drawPage(spec);
		const { width, height } = geometry;
		const pictures = whole ? [await joined(slices, width, height)] : slices;
		const entries: Zippable = {};
		pictures.forEach((data, at) => {
			// Two digits keep the names in reading order when sorted as text, up to 100 slices.
			entries[`slice-${String(at).padStart(2, '0')}.webp`] = new Uint8Array(data);
		});
		entries['geometry.json'] = new TextEncoder().encode(JSON.stringify(geometry));
		// WebP data is already compressed, so level 0 just stores it. The fixed time makes equal
		// pages give equal bytes.
		return Buffer.from(zipSync(entries, { level: 0, mtime: '2024-01-01T00:00:00' }));
	});
}

export const pageRoutes: Routes = (app, state) => {
	app.get('/pages/:pathName/:volume/:chapter/:page', async (request, reply) => {
		const { pathName, volume, chapter, page } = request.params as Record<string, string>;
		const serie = findSerie(state, pathName!);
		const found = serie?.volumes
			.find(({ number }) => number === Number(volume))
			?.chapters.find(({ number }) => number === Number(chapter));
		// Page "1" becomes index 0. Text that isn't a number becomes NaN, which the integer check
		// below turns into a 404.
		const index = Number(page) - 1;
		if (!serie || !found || !Number.isInteger(index) || index < 0 || index >= found.pages) {
			return reply.callNotFound();
		}
		return reply
			.header('cache-control', 'public, max-age=604800')
			.type('application/zip')
			.send(await pagePayload(serie, found, index));
	});
};
