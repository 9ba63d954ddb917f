/**
 * A small copy of a picture; rejects when it cannot be loaded. It is decoded and shrunk beside the main
 * thread, which does both itself for an `Image` that is drawn on a canvas.
 */
export async function loadSmall(src: string, width: number): Promise<ImageBitmap> {
	const answer = await fetch(src);
	return createImageBitmap(await answer.blob(), { resizeWidth: width });
}

/** Four bytes for each pixel. */
export function pixelsOf(picture: ImageBitmap): Uint8ClampedArray {
	const { width, height } = picture;
	const context = new OffscreenCanvas(width, height).getContext('2d', {
		willReadFrequently: true
	})!;
	context.drawImage(picture, 0, 0);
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

const averages = new Map<string, string>();

/** A colour that goes with the picture. Rows are full of covers: each is read once, and small. */
export async function averageColor(src: string): Promise<string> {
	const average = averages.get(src) ?? averageOf(pixelsOf(await loadSmall(src, 16)), 1);
	averages.set(src, average);
	return average;
}
