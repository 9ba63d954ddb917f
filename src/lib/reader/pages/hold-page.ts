import { drawPage, emptyCanvas, type PageLook } from './draw-page.ts';
import { DrawWorkerPool, type DrawTask, type HeldPage } from './draw-worker-pool.ts';
import { pageSize } from './fit-page.ts';

/** Draws on the main thread, for browsers without (reliable) OffscreenCanvas support. */
function drawHere(task: DrawTask): HeldPage {
	const { canvas, payload, onDrawn, onFailed } = task;
	let wanted: PageLook | undefined;
	const redraw = async (look: PageLook) => {
		if (look === wanted) return;
		wanted = look;
		const isWanted = () => look === wanted;
		await drawPage(canvas, payload, look, isWanted).then(
			() => isWanted() && onDrawn(look),
			() => isWanted() && onFailed()
		);
	};
	void redraw(task.look);
	return {
		redraw,
		release: () => {
			wanted = undefined;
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

export function holdPage(task: DrawTask): HeldPage {
	const { canvas, payload, look } = task;
	// The canvas needs its size before it is drawn, to prevent layout shifts.
	Object.assign(canvas, pageSize(payload.geometry, look.applyCrop));
	const byWorker = drawWorkers && 'transferControlToOffscreen' in canvas;
	return byWorker ? drawWorkers.draw(task) : drawHere(task);
}
