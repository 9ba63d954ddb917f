import type { PagePayload } from '#lib/comics/chapters/page-file.ts';
import { pageSize } from './fit-page.ts';
import paper from './paper.jpg?inline';

export interface PageLook {
	/** Adds a paper texture. */
	applyTexture: boolean;
	/** Crops the white border. */
	applyCrop: boolean;
}

const PAPER_STRENGTH = 0.85;

let paperPicture: Promise<ImageBitmap> | undefined;

function loadPaper(): Promise<ImageBitmap> {
	return (paperPicture ??= fetch(paper)
		.then((answer) => answer.blob())
		.then((picture) => createImageBitmap(picture)));
}

type Canvas = HTMLCanvasElement | OffscreenCanvas;
type Context = CanvasRenderingContext2D | OffscreenCanvasRenderingContext2D;

const contexts = new WeakMap<Canvas, Context>();

/** Cached, because Safari allows only one `getContext` call per OffscreenCanvas. */
function contextOf(canvas: Canvas): Context {
	const context = contexts.get(canvas) ?? canvas.getContext('2d');
	if (!context) throw new Error('There is no memory left for the page.');
	contexts.set(canvas, context);
	return context;
}

/** Draws a page. `isCurrent` is checked after decoding the images, because the user may have moved on. */
export async function drawPage(
	canvas: Canvas,
	payload: PagePayload,
	look: PageLook,
	isCurrent: () => boolean = () => true
): Promise<void> {
	const { slices, geometry } = payload;
	const { applyTexture, applyCrop } = look;
	const [texture, ...pictures] = await Promise.all([
		applyTexture ? loadPaper() : undefined,
		...slices.map((slice) => createImageBitmap(slice))
	]);
	if (isCurrent()) {
		Object.assign(canvas, pageSize(geometry, applyCrop));
		const context = contextOf(canvas);
		if (applyCrop) context.translate(-geometry.cropLeft, -geometry.cropTop);
		let top = 0;
		for (const picture of pictures) {
			context.drawImage(picture, 0, top);
			top += picture.height;
		}
		if (texture) {
			context.globalCompositeOperation = 'multiply';
			context.globalAlpha = PAPER_STRENGTH;
			context.fillStyle = context.createPattern(texture, 'repeat')!;
			context.fillRect(0, 0, geometry.width, geometry.height);
		}
	}
	for (const picture of pictures) picture.close();
}

/** Releases the canvas' memory, which browsers keep as long as it has a size. */
export function emptyCanvas(canvas: Canvas): void {
	canvas.width = canvas.height = 1;
}
