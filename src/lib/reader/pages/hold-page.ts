import { drawnSize, drawPage, emptyCanvas, type PageLook } from './draw-page.ts';
import { DrawWorkerPool, type DrawTask, type HeldPage } from './draw-worker-pool.ts';

/** For browsers that let no worker draw for the page. */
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

/** They live as long as the app: the next chapter needs them again. */
const drawWorkers = new DrawWorkerPool(
	() => new Worker(new URL('./draw-worker.ts', import.meta.url), { type: 'module' })
);

export function holdPage(task: DrawTask): HeldPage {
	const { canvas, payload, look } = task;
	// Safari lays a canvas out by the size with which a worker got it.
	Object.assign(canvas, drawnSize(payload, look));
	return 'transferControlToOffscreen' in canvas ? drawWorkers.draw(task) : drawHere(task);
}
