import { loadThumbnail, readPixels } from '#lib/platform/image-colors.ts';

/** [red, green, blue], 0 to 255 each. */
type Colour = number[];

export interface CoverPalette {
	/** Undefined if the image couldn't be loaded. */
	averageColor?: Colour;
	/** Up to four saturated colours of the cover, most frequent first, followed by their average. */
	backgroundColors: string[];
	/** Blurred copy of the cover as a data URL, for backgrounds. */
	haze?: string;
}

/** Whether a colour's saturation reaches the threshold (0 to 10). */
export function paletteColorTest(colour: Colour | undefined, threshold = 1): boolean {
	if (!colour) return false;
	return ((Math.max(...colour) - Math.min(...colour)) / 255) * 10 >= threshold;
}

function* coloursOf(pixels: ArrayLike<number>): Generator<Colour> {
	for (let at = 0; at < pixels.length; at += 4) {
		yield [pixels[at]!, pixels[at + 1]!, pixels[at + 2]!];
	}
}

export function prominentColours(
	pixels: ArrayLike<number>,
	{ amount, group }: { amount: number; group: number }
): Colour[] {
	const counts = new Map<string, { colour: Colour; count: number }>();
	for (const pixel of coloursOf(pixels)) {
		const colour = pixel.map((channel) => Math.min(Math.round(channel / group) * group, 255));
		const entry = counts.get(colour.join()) ?? { colour, count: 0 };
		entry.count++;
		counts.set(colour.join(), entry);
	}
	return [...counts.values()]
		.sort((a, b) => b.count - a.count)
		.slice(0, amount)
		.map(({ colour }) => colour);
}

function averageColour(pixels: ArrayLike<number>): Colour {
	const colours = [...coloursOf(pixels)];
	return [0, 1, 2].map((channel) =>
		Math.round(colours.reduce((sum, colour) => sum + colour[channel]!, 0) / colours.length)
	);
}

/** Selects up to four saturated colours. For pale covers, the threshold is lowered. */
export function strongColours(prominent: Colour[]): Colour[] {
	let strong: Colour[] = [];
	for (let threshold = 7; threshold >= 3 && strong.length < 4; threshold--) {
		strong = prominent.filter((colour) => paletteColorTest(colour, threshold));
	}
	return strong.slice(0, 4);
}

/** Width in px of the copy whose pixels are counted. */
const COPY_WIDTH = 32;

/** Blurs the cover by scaling it down to a few pixels and up again. */
function drawHaze(cover: ImageBitmap): string {
	let picture: CanvasImageSource = cover;
	for (const width of [16, 4, 8, 16, 32, 64]) {
		const canvas = document.createElement('canvas');
		canvas.width = width;
		canvas.height = width * 1.5;
		const context = canvas.getContext('2d')!;
		context.drawImage(picture, 0, 0, canvas.width, canvas.height);
		if (width === 4) dimPixels(context);
		picture = canvas;
	}
	return (picture as HTMLCanvasElement).toDataURL();
}

function dimPixels(context: CanvasRenderingContext2D): void {
	const { width, height } = context.canvas;
	const image = context.getImageData(0, 0, width, height);
	for (let at = 0; at < image.data.length; at += 4) {
		image.data.set(asGround([...image.data.subarray(at, at + 3)], HAZE_LIGHT), at);
	}
	context.putImageData(image, 0, 0);
}

const toText = (colour: Colour) => `rgb(${colour.join(', ')})`;

const palettes = new Map<string, CoverPalette>();

/** Returns the palette if the cover was analysed before. */
export const knownPalette = (coverImage: string) => palettes.get(coverImage);

export async function getCoverPalette(coverImage: string): Promise<CoverPalette> {
	const known = palettes.get(coverImage);
	if (known) return known;
	try {
		const cover = await loadThumbnail(coverImage, COPY_WIDTH);
		const pixels = readPixels(cover);
		const strong = strongColours(prominentColours(pixels, { amount: 32, group: 55 }));
		const averageColor = averageColour(pixels);
		const palette = {
			averageColor,
			backgroundColors: [...strong, averageColor].map(toText),
			haze: drawHaze(cover)
		};
		palettes.set(coverImage, palette);
		return palette;
	} catch {
		return { backgroundColors: [] };
	}
}

/** Maximum luminance of a background on which secondary text has a contrast of 4.5:1. */
const GROUND_LIGHT = 0.045;
/** Maximum luminance behind titles and icons, which need less contrast. */
const HAZE_LIGHT = 0.09;

const toLight = (channel: number) => (channel / 255) ** 2.2;
const toChannel = (light: number) => Math.floor(255 * light ** (1 / 2.2));

/** Darkens a colour until all text colours are readable on it. */
export function asGround(colour: Colour, most = GROUND_LIGHT): Colour {
	const [red = 0, green = 0, blue = 0] = colour.map(toLight);
	const light = 0.2126 * red + 0.7152 * green + 0.0722 * blue;
	if (light <= most) return colour;
	return [red, green, blue].map((channel) => toChannel((channel * most) / light));
}

/** `asGround` for hex colours of the service ("#4C1B6B"). Other values are returned unchanged. */
export function groundOf(text = ''): string {
	const channels = /^#(..)(..)(..)$/.exec(text)?.slice(1);
	return channels ? toText(asGround(channels.map((channel) => parseInt(channel, 16)))) : text;
}

/** Returns five background colours for a cover. Missing ones are filled with the average colour. */
export function groundColours({ backgroundColors }: CoverPalette): string[] {
	const colours = backgroundColors.map((text) => toText(asGround(text.match(/\d+/g)!.map(Number))));
	const average = colours.pop();
	if (!average) return [];
	return [...colours, ...Array<string>(5 - colours.length).fill(average)];
}
