import { drawPage, emptyCanvas, type PageLook } from './draw-page.ts';
import { DrawWorkerPool, type DrawTask, type HeldPage } from './draw-worker-pool.ts';
import { pageSize } from './fit-page.ts';

/** For browsers that let no worker draw for the page, or don't show what it has drawn. */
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

/** Its pages at times stay black when a worker draws them. */
const isSafari = navigator.vendor.startsWith('Apple');

/** They live as long as the app: the next chapter needs them again. */
const drawWorkers = isSafari
	? undefined
	: new DrawWorkerPool(
			() => new Worker(new URL('./draw-worker.ts', import.meta.url), { type: 'module' })
		);

export function holdPage(task: DrawTask): HeldPage {
	const { canvas, payload, look } = task;
	// The page is laid out by it before anything is drawn.
	Object.assign(canvas, pageSize(payload.geometry, look.applyCrop));
	const byWorker = drawWorkers && 'transferControlToOffscreen' in canvas;
	return byWorker ? drawWorkers.draw(task) : drawHere(task);
}
