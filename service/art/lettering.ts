import { type Dice, times } from './dice.ts';
import { type FontName, measure, outline, trace, write } from './letters.ts';
import { light, mix, type Palette } from './palettes.ts';
import { box, disc, dotted, fill, line, type Sheet, svg } from './sheet.ts';
import type { CoverKind } from './types.ts';

export interface Area {
	x: number;
	y: number;
	width: number;
	height: number;
}

interface Row {
	text: string;
	size: number;
}

const small =
	/^(di|da|e|o|a|il|lo|la|i|gli|le|un|una|del|della|dei|delle|al|alla|nel|nella|in|su|sul|sulla|per|con|tra|che|non)$/i;
/** Line height for font size 1: capitals with accents need more space. */
const leading = (text: string) => (/[À-Ý]/.test(text) ? 1.06 : 0.86);
const below = 0.08;
const cap = 0.7;

/** Returns all ways to break the words into at most `most` lines. */
function breaks(words: string[], most: number): string[][] {
	if (words.length === 0) return [[]];
	if (most === 1) return [[words.join(' ')]];
	const found: string[][] = [];
	for (let count = 1; count <= words.length; count++) {
		const first = words.slice(0, count).join(' ');
		for (const rest of breaks(words.slice(count), most - 1)) found.push([first, ...rest]);
	}
	return found;
}

/** Splits a long word after a vowel near its middle. */
function hyphenate(word: string): string[] {
	if (word.length < 15) return [word];
	const middle = Math.ceil(word.length / 2);
	const after = [0, -1, 1, -2, 2].find((step) =>
		/[AEIOU][^AEIOU][AEIOU]/.test(word.slice(middle + step - 1, middle + step + 2))
	);
	const cut = middle + (after ?? 0);
	return [`${word.slice(0, cut)}-`, word.slice(cut)];
}

/** Breaks a title so that its letters are as large as possible and no line ends with an article. */
function setRows(
	title: string,
	font: FontName,
	width: number,
	height: number,
	poster: boolean
): Row[] {
	const words = title.toUpperCase().split(/\s+/).filter(Boolean).flatMap(hyphenate);
	let best: Row[] = [];
	let bestScore = -Infinity;
	for (const lines of breaks(words, words.length > 6 ? 5 : 4)) {
		const measured = lines.map((text) => ({ text, own: measure(text, font) }));
		const widest = Math.max(...measured.map(({ own }) => own));
		const rows = measured.map(({ text, own }) => ({
			text,
			own,
			size: width / (poster ? Math.max(own, widest * 0.62) : widest)
		}));
		const shrink = Math.min(
			1,
			height / rows.reduce((sum, { text, size }) => sum + size * leading(text), 0)
		);
		const hanging = lines.slice(0, -1).filter((text) => small.test(text.split(' ').at(-1) ?? ''));
		const least = Math.min(...rows.map(({ size }) => size)) * shrink;
		const score =
			rows.reduce((sum, { size, own }) => sum + (size * shrink) ** 2 * own, 0) *
			(1 - hanging.length * 0.22) *
			(least > width * 0.11 ? 1 : 0.5);
		if (score > bestScore) {
			bestScore = score;
			best = rows.map(({ text, size }) => ({ text, size: size * shrink }));
		}
	}
	return best;
}

type Warp = (x: number, y: number, width: number, height: number) => [number, number];

const warps = {
	straight: (x, y) => [x, y],
	lean: (x, y) => [x - y * 0.16, y - x * 0.07],
	climb: (x, y) => [x, y - x * 0.1],
	arch: (x, y, width) => [x, y + ((x - width / 2) / width) ** 2 * width * 0.24],
	swell: (x, y, width, height) => {
		const share = Math.abs(x / width - 0.5) * 2;
		return [x, (y - height / 2) * (0.86 + share * 0.3) + height / 2];
	},
	charge: (x, y, width, height) => [x, (y - height / 2) * (0.78 + (x / width) * 0.44) + height / 2],
	wave: (x, y, width) => [x, y + Math.sin((x / width) * Math.PI * 2) * width * 0.03]
} satisfies Record<string, Warp>;

interface Paint {
	sheet: Sheet;
	path: string;
	/** Font size, from which the widths of outlines are calculated. */
	size: number;
	face: string;
	ink: string;
	accent: string;
	area: Area;
	/** SVG path of the strips behind the lines of text. */
	bands: string;
}

const edge = (path: string, colour: string, width: number, more = '') =>
	svg`<path d="${path}" fill="${colour}" stroke="${colour}" stroke-width="${width}" stroke-linejoin="round" ${more}/>`;

const paints = {
	sticker: ({ path, size, face, ink }) =>
		edge(path, ink, size * 0.2, svg`transform="translate(0 ${size * 0.05})"`) + fill(path, face),
	logo: ({ path, size, face, ink, accent }) =>
		edge(path, ink, size * 0.3) +
		edge(path, face, size * 0.19) +
		fill(path, light(accent) > 0.72 ? ink : accent),
	block: ({ path, size, face, ink, accent }) =>
		[6, 5, 4, 3, 2, 1]
			.map((step) =>
				edge(
					path,
					step === 6 ? ink : mix(accent, ink, 0.25),
					size * (step === 6 ? 0.13 : 0.05),
					svg`transform="translate(${size * step * 0.017} ${size * step * 0.022})"`
				)
			)
			.join('') +
		edge(path, ink, size * 0.07) +
		fill(path, face),
	halves: ({ sheet, path, size, face, ink, accent }) =>
		edge(path, ink, size * 0.2) +
		fill(
			path,
			sheet.linear([
				[0, face],
				[0.56, face],
				[0.561, mix(accent, face, 0.25)],
				[1, mix(accent, face, 0.1)]
			])
		),
	glow: ({ path, size, face, ink, accent }) =>
		edge(path, ink, size * 0.34, 'opacity=".35"') +
		edge(path, accent, size * 0.22, 'opacity=".35"') +
		edge(path, accent, size * 0.13) +
		edge(path, ink, size * 0.07) +
		fill(path, face),
	tone: ({ sheet, path, size, face, ink, accent, area }) =>
		edge(path, ink, size * 0.2) +
		fill(path, face) +
		`<g clip-path="${sheet.clip(path)}">` +
		dotted(
			area.x + area.width / 2,
			area.y + area.height * 0.6,
			area.height * 0.6,
			area.width / 2 + 12,
			accent,
			7,
			1.9
		) +
		'</g>',
	tape: ({ path, size, ink, accent, bands }) =>
		edge(bands, ink, size * 0.1) +
		fill(bands, accent) +
		fill(path, light(accent) > 0.5 ? ink : '#ffffff'),
	clean: ({ path, size, face, ink }) =>
		edge(path, ink, size * 0.1, 'opacity=".55"') + fill(path, face)
} satisfies Record<string, (paint: Paint) => string>;

export interface Treatment {
	font: FontName;
	warp: keyof typeof warps;
	paint: keyof typeof paints;
	poster: boolean;
	align: 0 | 0.5;
	bounce: boolean;
	/** Places each letter below the previous one. */
	stacked?: boolean;
}

const manners: Record<CoverKind, (keyof typeof paints)[]> = {
	manga: ['logo', 'sticker', 'logo', 'halves', 'tone'],
	comics: ['block', 'halves', 'sticker', 'block', 'tone', 'tape'],
	manhwa: ['clean', 'glow', 'sticker', 'logo'],
	webcomic: ['sticker', 'logo', 'tone', 'clean', 'tape'],
	italian: ['block', 'tape', 'sticker', 'halves', 'tape']
};

export function chooseTreatment(dice: Dice, kind: CoverKind): Treatment {
	const bounce = dice.chance(kind === 'webcomic' ? 0.4 : 0.12);
	const names = Object.keys(warps) as (keyof typeof warps)[];
	return {
		font: dice.pick<FontName>(['black', 'black', 'slant', 'bold']),
		warp: bounce ? 'straight' : dice.pick([...names, 'straight', 'lean']),
		paint: dice.pick(manners[kind]),
		poster: dice.chance(0.6),
		align: dice.chance(0.25) ? 0 : 0.5,
		bounce
	};
}

export interface Lettered {
	drawing: string;
	area: Area;
}

/** Draws a title as large as the area allows, at its top or bottom edge. */
export function letterTitle(
	sheet: Sheet,
	title: string,
	how: Treatment,
	palette: Palette,
	area: Area,
	atTop: boolean
): Lettered {
	const rows = how.stacked
		? [...title.toUpperCase()].map((text) => ({ text, size: area.width }))
		: setRows(title, how.font, area.width, area.height, how.poster);
	const width = Math.max(...rows.map(({ text, size }) => measure(text, how.font) * size));
	const height = rows.reduce((sum, { text, size }) => sum + size * leading(text), 0);
	const warp: Warp = warps[how.warp];
	const bounds = { left: Infinity, top: Infinity, right: -Infinity, bottom: -Infinity };
	const size = Math.min(...rows.map((row) => row.size));
	let bands = '';
	const draw = (place: (x: number, y: number) => [number, number]) => {
		bands = '';
		let y = 0;
		let count = 0;
		return rows
			.map((row) => {
				y += row.size * leading(row.text);
				const own = outline(row.text, how.font);
				const left = (width - own.width * row.size) * how.align;
				const base = y - row.size * below;
				if (how.paint === 'tape') {
					const from = left - row.size * 0.14;
					const step = (own.width + 0.28) * (row.size / 8);
					const side = (level: number) =>
						times(9, (index) => svg`${place(...warp(from + step * index, level, width, height))}`);
					const lower = side(base + row.size * 0.1).reverse();
					bands += `M${[...side(base - row.size * (cap + 0.1)), ...lower].join('L')}Z`;
				}
				return own.glyphs
					.map((glyph) => {
						const turn = how.bounce ? (count++ % 2 ? 0.07 : -0.07) : 0;
						const middle = glyph.x + glyph.width / 2;
						return trace(glyph, (x, glyphY) => {
							const dx = x - middle;
							const dy = glyphY + cap / 2;
							const turnedX = middle + dx - dy * turn;
							const turnedY = dy + dx * turn - cap / 2 + turn * 0.5;
							return place(
								...warp(left + turnedX * row.size, base + turnedY * row.size, width, height)
							);
						});
					})
					.join('');
			})
			.join('');
	};
	draw((x, y) => {
		bounds.left = Math.min(bounds.left, x);
		bounds.right = Math.max(bounds.right, x);
		bounds.top = Math.min(bounds.top, y);
		bounds.bottom = Math.max(bounds.bottom, y);
		return [x, y];
	});
	const margin = size * 0.17;
	const scale = Math.min(
		area.width / (bounds.right - bounds.left + margin * 2),
		area.height / (bounds.bottom - bounds.top + margin * 2)
	);
	const wide = (bounds.right - bounds.left + margin * 2) * scale;
	const tall = (bounds.bottom - bounds.top + margin * 2) * scale;
	const left = area.x + (area.width - wide) * how.align;
	const top = atTop ? area.y : area.y + area.height - tall;
	const path = draw((x, y) => [
		left + (x - bounds.left + margin) * scale,
		top + (y - bounds.top + margin) * scale
	]);
	const taken = { x: left, y: top, width: wide, height: tall };
	const face = palette.title;
	const drawing = paints[how.paint]({
		sheet,
		path,
		size: size * scale,
		face,
		ink: palette.ink,
		accent: palette.accent,
		area: taken,
		bands
	});
	return { drawing, area: taken };
}

/** Badge with the number of a volume, centred on x, y. */
export function volumeSign(
	dice: Dice,
	number: number,
	palette: Palette,
	x: number,
	y: number,
	radius: number
): string {
	const text = String(number);
	const size = Math.min(radius * 1.5, (radius * 1.45) / measure(text, 'black'));
	const ink = light(palette.accent) > 0.5 ? palette.ink : '#ffffff';
	const digits = fill(write(text, 'black', size, x, y + size * 0.35), ink);
	const ring = svg`stroke="${palette.ink}" stroke-width="${radius * 0.14}" stroke-linejoin="round"`;
	const shape = dice.int(0, 3);
	if (shape === 0) return disc(x, y, radius, palette.accent, ring) + digits;
	if (shape === 1) {
		const points = Array.from({ length: 24 }, (_, index) => {
			const reach = radius * (index % 2 ? 1.02 : 1.3);
			return svg`${x + Math.cos((index * Math.PI) / 12) * reach} ${y + Math.sin((index * Math.PI) / 12) * reach}`;
		});
		return fill(`M${points.join('L')}Z`, palette.accent, ring) + digits;
	}
	if (shape === 2) {
		return (
			box(
				x - radius,
				y - radius,
				radius * 2,
				radius * 2,
				palette.accent,
				svg`${ring} rx="${radius * 0.25}" transform="rotate(-6 ${x} ${y})"`
			) + digits
		);
	}
	return (
		disc(x, y, radius, palette.ink) +
		line(
			svg`M${x - radius * 0.86} ${y}a${radius * 0.86} ${radius * 0.86} 0 1 0 ${radius * 1.72} 0a${radius * 0.86} ${radius * 0.86} 0 1 0 ${-radius * 1.72} 0`,
			palette.accent,
			radius * 0.1
		) +
		fill(write(text, 'black', size, x, y + size * 0.35), palette.accent)
	);
}
