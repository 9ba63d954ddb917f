import sharp from 'sharp';

type Piece = string | number | false | undefined | readonly (string | number)[];

/** Template tag for SVG markup: rounds numbers, joins lists and omits false values. */
export function svg(parts: TemplateStringsArray, ...pieces: Piece[]): string {
	let text = parts[0]!;
	pieces.forEach((piece, index) => {
		text += write(piece) + parts[index + 1]!;
	});
	return text;
}

function write(piece: Piece): string {
	if (typeof piece === 'number') return String(Math.round(piece * 100) / 100);
	if (piece === false || piece === undefined) return '';
	return typeof piece === 'string' ? piece : piece.map(write).join(' ');
}

export type Stop = [offset: number, colour: string, opacity?: number];

/** SVG document with the gradients, patterns and clip paths that its elements share. */
export class Sheet {
	readonly width: number;
	readonly height: number;
	#shared = new Map<string, string>();

	constructor(width: number, height: number) {
		this.width = width;
		this.height = height;
	}

	#share(make: (id: string) => string): string {
		const key = make('');
		let id = this.#shared.get(key);
		if (!id) {
			id = `d${this.#shared.size}`;
			this.#shared.set(key, id);
		}
		return `url(#${id})`;
	}

	/** Linear gradient; an angle of 90° runs from top to bottom. */
	linear(stops: Stop[], angle = 90): string {
		const x = Math.cos((angle * Math.PI) / 180) / 2;
		const y = Math.sin((angle * Math.PI) / 180) / 2;
		return this.#share(
			(id) =>
				svg`<linearGradient id="${id}" x1="${0.5 - x}" y1="${0.5 - y}" x2="${0.5 + x}" y2="${0.5 + y}">${stops.map(stop)}</linearGradient>`
		);
	}

	radial(stops: Stop[]): string {
		return this.#share((id) => svg`<radialGradient id="${id}">${stops.map(stop)}</radialGradient>`);
	}

	clip(path: string): string {
		return this.#share((id) => `<clipPath id="${id}"><path d="${path}"/></clipPath>`);
	}

	finish(body: string, pixels = this.width): string {
		const defs = [...this.#shared].map(([key, id]) => key.replace('id=""', `id="${id}"`)).join('');
		return svg`<svg xmlns="http://www.w3.org/2000/svg" width="${Math.round(pixels)}" height="${Math.round((pixels * this.height) / this.width)}" viewBox="0 0 ${this.width} ${this.height}"><defs>${defs}</defs>${body}</svg>`;
	}
}

const stop = ([offset, colour, opacity = 1]: Stop) =>
	svg`<stop offset="${offset}" stop-color="${colour}" stop-opacity="${opacity}"/>`;

export async function toWebp(drawing: string, quality = 84): Promise<Buffer> {
	return sharp(Buffer.from(drawing)).webp({ quality, effort: 1 }).toBuffer();
}

export const fill = (path: string, colour: string, more = '') =>
	`<path d="${path}" fill="${colour}" ${more}/>`;

export const line = (path: string, colour: string, width: number, more = '') =>
	svg`<path d="${path}" fill="none" stroke="${colour}" stroke-width="${width}" stroke-linejoin="round" ${!more.includes('linecap') && 'stroke-linecap="round"'} ${more}/>`;

export const disc = (x: number, y: number, radius: number, colour: string, more = '') =>
	svg`<circle cx="${x}" cy="${y}" r="${radius}" fill="${colour}" ${more}/>`;

export const oval = (x: number, y: number, rx: number, ry: number, colour: string, more = '') =>
	svg`<ellipse cx="${x}" cy="${y}" rx="${rx}" ry="${ry}" fill="${colour}" ${more}/>`;

export const box = (x: number, y: number, w: number, h: number, colour: string, more = '') =>
	svg`<rect x="${x}" y="${y}" width="${w}" height="${h}" fill="${colour}" ${more}/>`;

/** Moves, rotates and scales an SVG drawing around its own origin. */
export const put = (body: string, x: number, y: number, scale = 1, angle = 0, flip = 1) =>
	svg`<g transform="translate(${x} ${y}) rotate(${angle}) scale(${String(scale * flip)} ${String(scale)})">${body}</g>`;

/**
 * Halftone dots in rows below `y`; `half` is half the width of a row.
 * Drawn as dashes of length 0, since SVG patterns render ten times slower.
 */
export function dotted(
	x: number,
	y: number,
	height: number,
	half: number | ((y: number) => number),
	colour: string,
	gap: number,
	radius: number
): string {
	const step = gap * 0.5;
	let path = '';
	for (let row = 1; row * step < height; row++) {
		const reach = typeof half === 'number' ? half : half(y + row * step);
		const columns = Math.floor(reach / gap);
		const shift = row % 2 ? gap / 2 : 0;
		if (columns > 0)
			path += svg`M${x - columns * gap + shift} ${y + row * step}h${columns * gap * 2 - shift * 2 + 0.1}`;
	}
	return line(path, colour, radius * 2, svg`stroke-dasharray="0 ${gap}"`);
}

/** Returns half the width of a circle at a given height, for round areas of `dotted`. */
export const round = (y: number, radius: number) => (at: number) =>
	Math.sqrt(Math.max(0, radius ** 2 - (at - y) ** 2)) - 1;

/** Slanted stripes over a rectangle; a clip path can hide the ends that extend beyond it. */
export function striped(
	x: number,
	y: number,
	width: number,
	height: number,
	colour: string,
	gap: number,
	thick: number,
	slant = 1
): string {
	let path = '';
	const shift = height * slant;
	for (let at = x - Math.max(0, shift); at < x + width - Math.min(0, shift); at += gap) {
		path += svg`M${at} ${y}l${shift} ${height}`;
	}
	return line(path, colour, thick);
}
