/** The pixels of a picture, four bytes each. Rejects when it cannot be loaded or read. */
export async function readPixels(src: string): Promise<Uint8ClampedArray> {
	const image = new Image();
	image.crossOrigin = 'anonymous';
	image.src = src;
	await image.decode();
	const { naturalWidth: width, naturalHeight: height } = image;
	const canvas = new OffscreenCanvas(width, height);
	const context = canvas.getContext('2d', { willReadFrequently: true })!;
	context.drawImage(image, 0, 0);
	return context.getImageData(0, 0, width, height).data;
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

/** Reads few pixels: enough for a colour that goes with the picture. */
export const averageColor = async (src: string, step = 800) =>
	averageOf(await readPixels(src), step);
