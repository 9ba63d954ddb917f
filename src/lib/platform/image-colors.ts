/**
 * Loads an image scaled down to `width` px. `createImageBitmap` decodes it off the main thread, unlike an
 * `Image` drawn on a canvas.
 */
export async function loadThumbnail(src: string, width: number): Promise<ImageBitmap> {
	const response = await fetch(src);
	return createImageBitmap(await response.blob(), { resizeWidth: width });
}

/** Returns RGBA values, four bytes per pixel. */
export function readPixels(picture: ImageBitmap): Uint8ClampedArray {
	const { width, height } = picture;
	const context = new OffscreenCanvas(width, height).getContext('2d', {
		willReadFrequently: true
	})!;
	context.drawImage(picture, 0, 0);
	return context.getImageData(0, 0, width, height).data;
}

/** Average colour of every `step`th pixel, as #rrggbb. */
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

/** Average colour of an image, cached by URL and computed from a 16 px copy. */
export async function averageColor(src: string): Promise<string> {
	const average = averages.get(src) ?? averageOf(readPixels(await loadThumbnail(src, 16)), 1);
	averages.set(src, average);
	return average;
}
