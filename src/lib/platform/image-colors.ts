/**
 * The pixels of a picture, or of a copy that is only so wide, four bytes each. Rejects when it cannot
 * be loaded or read.
 */
export async function readPixels(src: string, width?: number): Promise<Uint8ClampedArray> {
	const image = new Image();
	image.crossOrigin = 'anonymous';
	image.src = src;
	await image.decode();
	const scale = width === undefined ? 1 : width / image.naturalWidth;
	const size = [image.naturalWidth * scale, image.naturalHeight * scale] as const;
	const context = new OffscreenCanvas(...size).getContext('2d', { willReadFrequently: true })!;
	context.drawImage(image, 0, 0, ...size);
	return context.getImageData(0, 0, ...size).data;
}

/** The average of every `step`th pixel, as #rrggbb. */
export function averageOf(pixels: ArrayLike<number>, step: number): string {
	const sums = [0, 0, 0];
	let count = 0;
	for (let pixel = 0; pixel < pixels.length; pixel += 4 * step) {
		for (const channel of sums.keys()) sums[channel]! += pixels[pixel + channel]!;
		count++;
	}
	return `#${sums
		.map((sum) =>
			Math.round(sum / count)
				.toString(16)
				.padStart(2, '0')
		)
		.join('')}`;
}

const averages = new Map<string, string>();

/** A colour that goes with the picture. Rows are full of covers: each is read once, and small. */
export async function averageColor(src: string): Promise<string> {
	const average = averages.get(src) ?? averageOf(await readPixels(src, 16), 1);
	averages.set(src, average);
	return average;
}
