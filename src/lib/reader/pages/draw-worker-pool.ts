import type { PageLook } from './draw-page.ts';
import type { DrawMessage, DrawReply } from './draw-worker.ts';
import type { PagePayload } from '#lib/comics/chapters/page-file.ts';

/** Number of workers: one for each page of the three spreads that double-page mode renders. */
const SIZE = 6;

export interface DrawTask {
	canvas: HTMLCanvasElement;
	payload: PagePayload;
	look: PageLook;
	/** Distance from the current page, which determines the priority. */
	distance: () => number;
	onDrawn: (look: PageLook) => void;
	onFailed: () => void;
}

/** Handle for a page that is drawn by the pool. */
export interface DrawnPage {
	redraw: (look: PageLook) => void;
	release: () => void;
}

interface Entry {
	id: number;
	task: DrawTask;
	worker?: Worker;
}

/**
 * Pool of workers that draw pages. A transferred canvas can't change its worker, so each page keeps its
 * worker until it is released. Callers must not hold more pages than there are workers.
 */
export class DrawWorkerPool {
	#available: Worker[] = [];
	#created = 0;
	#waiting: Entry[] = [];
	#lastId = 0;
	#create: () => Worker;

	constructor(create: () => Worker) {
		this.#create = create;
		// Starts the first worker early, while the first page is still loading.
		this.#available.push(this.#add());
	}

	draw(task: DrawTask): DrawnPage {
		const entry: Entry = { id: ++this.#lastId, task };
		this.#waiting.push(entry);
		// Deferred, so that pages added in the same tick are sorted by distance first.
		queueMicrotask(() => this.#assign());
		return {
			redraw: (look) => {
				if (task.look === look) return;
				task.look = look;
				if (entry.worker) post(entry.worker, { type: 'redraw', look });
			},
			release: () => {
				this.#waiting = this.#waiting.filter((other) => other !== entry);
				if (entry.worker) this.#reuse(entry.worker);
				entry.worker = undefined;
			}
		};
	}

	#assign(): void {
		while (this.#waiting.length > 0 && (this.#available.length > 0 || this.#created < SIZE)) {
			const [entry] = this.#waiting.sort((a, b) => a.task.distance() - b.task.distance());
			this.#waiting.shift();
			this.#start(entry!, this.#available.pop() ?? this.#add());
		}
	}

	#add(): Worker {
		this.#created++;
		const worker = this.#create();
		worker.onerror = () => this.#drop(worker);
		return worker;
	}

	#drop(worker: Worker): void {
		worker.terminate();
		this.#created--;
		this.#available = this.#available.filter((other) => other !== worker);
		this.#assign();
	}

	#start(entry: Entry, worker: Worker): void {
		const { id, task } = entry;
		entry.worker = worker;
		worker.onmessage = ({ data }: MessageEvent<DrawReply>) => {
			// Ignores messages that refer to the worker's previous page.
			if (data.id !== id) return;
			if (data.look) task.onDrawn(data.look);
			else task.onFailed();
		};
		worker.onerror = () => {
			entry.worker = undefined;
			task.onFailed();
			this.#drop(worker);
		};
		const canvas = task.canvas.transferControlToOffscreen();
		const { payload, look } = task;
		post(worker, { type: 'draw', id, canvas, payload, look }, [canvas]);
	}

	#reuse(worker: Worker): void {
		worker.onmessage = null;
		post(worker, { type: 'release' });
		this.#available.push(worker);
		this.#assign();
	}
}

function post(worker: Worker, message: DrawMessage, transfer: Transferable[] = []): void {
	worker.postMessage(message, transfer);
}
