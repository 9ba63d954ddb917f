import { drawPage, emptyCanvas, type PageLook } from './draw-page.ts';
import { DrawWorkerPool, type DrawTask, type DrawnPage } from './draw-worker-pool.ts';
import { pageSize } from './fit-page.ts';

/** Draws on the main thread, for browsers without (reliable) OffscreenCanvas support. */
function drawHere(task: DrawTask): DrawnPage {
	const { canvas, payload, onDrawn, onFailed } = task;
	let latest: PageLook | undefined;
	const redraw = async (look: PageLook) => {
		if (look === latest) return;
		latest = look;
		const isCurrent = () => look === latest;
		await drawPage(canvas, payload, look, isCurrent).then(
			() => isCurrent() && onDrawn(look),
			() => isCurrent() && onFailed()
		);
	};
	void redraw(task.look);
	return {
		redraw,
		release: () => {
			latest = undefined;
			emptyCanvas(canvas);
		}
	};
}

/** In Safari, canvases drawn by a worker sometimes stay black. */
const isSafari = navigator.vendor.startsWith('Apple');

/** Shared by all chapters, because starting workers takes time. */
const drawWorkers = isSafari
	? undefined
	: new DrawWorkerPool(
			() => new Worker(new URL('./draw-worker.ts', import.meta.url), { type: 'module' })
		);

export function startDrawing(task: DrawTask): DrawnPage {
	const { canvas, payload, look } = task;
	// The canvas needs its size before it is drawn, to prevent layout shifts.
	Object.assign(canvas, pageSize(payload.geometry, look.applyCrop));
	const byWorker = drawWorkers && 'transferControlToOffscreen' in canvas;
	return byWorker ? drawWorkers.draw(task) : drawHere(task);
}
