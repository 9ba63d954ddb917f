import { readFile } from 'node:fs/promises';
import { createRequire } from 'node:module';
import { convert } from 'fontverter';
import * as hb from 'harfbuzzjs';
import { svg } from './sheet.ts';

// Text is converted to SVG paths, so that pictures don't depend on installed fonts.
const fonts = {
	black: await load('@fontsource-variable/outfit/files/outfit-latin-wght-normal.woff2', 900),
	bold: await load('@fontsource-variable/figtree/files/figtree-latin-wght-normal.woff2', 800),
	slant: await load('@fontsource-variable/figtree/files/figtree-latin-wght-italic.woff2', 900)
};
export type FontName = keyof typeof fonts;

async function load(file: string, weight: number): Promise<hb.Font> {
	const packed = await readFile(createRequire(import.meta.url).resolve(file));
	const font = new hb.Font(new hb.Face(new hb.Blob(await convert(packed, 'sfnt'))));
	font.setScale(1000, 1000);
	font.setVariations([new hb.Variation('wght', weight)]);
	return font;
}

type Point = [x: number, y: number];
interface Stroke {
	type: string;
	points: Point[];
}
export interface Glyph {
	/** Left edge of the glyph in its line of text, in ems. */
	x: number;
	width: number;
	strokes: Stroke[];
}
export interface Outline {
	width: number;
	glyphs: Glyph[];
}

const shapes = new Map<string, Stroke[]>();
const outlines = new Map<string, Outline>();

function shapeOf(name: FontName, glyph: number): Stroke[] {
	const key = `${name} ${glyph}`;
	let strokes = shapes.get(key);
	if (!strokes) {
		strokes = fonts[name].glyphToJson(glyph).map(({ type, values }) => {
			const points: Point[] = [];
			for (let at = 0; at < values.length; at += 2) {
				points.push([values[at]! / 1000, -values[at + 1]! / 1000]);
			}
			return { type, points };
		});
		shapes.set(key, strokes);
	}
	return strokes;
}

/** Glyphs of a line of text, in ems, with the baseline at y = 0. */
export function outline(text: string, name: FontName): Outline {
	const key = `${name} ${text}`;
	const known = outlines.get(key);
	if (known) return known;
	const buffer = new hb.Buffer();
	buffer.addText(text);
	buffer.guessSegmentProperties();
	hb.shape(fonts[name], buffer);
	const places = buffer.getGlyphPositions();
	let x = 0;
	const glyphs = buffer.getGlyphInfos().map(({ codepoint }, index) => {
		const width = places[index]!.xAdvance / 1000;
		const glyph = { x, width, strokes: shapeOf(name, codepoint) };
		x += width;
		return glyph;
	});
	const made = { width: x, glyphs };
	if (outlines.size > 4000) outlines.clear();
	outlines.set(key, made);
	return made;
}

/** SVG path of a glyph whose points are transformed by `place`. */
export function trace({ x, strokes }: Glyph, place: (x: number, y: number) => Point): string {
	let path = '';
	let last: Point = [0, 0];
	for (const { type, points } of strokes) {
		// Long straight edges get additional points, so that `place` can bend them.
		const end = points.at(-1) ?? last;
		if (type === 'L' && Math.hypot(end[0] - last[0], end[1] - last[1]) > 0.25) {
			for (const share of [1 / 3, 2 / 3]) {
				path += svg`L${place(x + last[0] + (end[0] - last[0]) * share, last[1] + (end[1] - last[1]) * share)}`;
			}
		}
		path += type + points.map((point) => svg`${place(x + point[0], point[1])}`).join(' ');
		last = end;
	}
	return path;
}

/** SVG path of a line of text, centred on x by default. */
export function write(
	text: string,
	name: FontName,
	size: number,
	x: number,
	y: number,
	anchor: 0 | 0.5 | 1 = 0.5
): string {
	const { width, glyphs } = outline(text, name);
	const left = x - width * size * anchor;
	return glyphs
		.map((glyph) => trace(glyph, (px, py) => [left + px * size, y + py * size]))
		.join('');
}

export const measure = (text: string, name: FontName): number => outline(text, name).width;
