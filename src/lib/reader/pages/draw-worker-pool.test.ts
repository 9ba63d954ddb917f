/*
 * Tests the pool's scheduling without real threads or canvases. `setUp` builds a pool on fake
 * workers that only record what is posted, and the tests play the worker's part by calling
 * `onmessage` and `onerror` themselves. The pool assigns pages in a microtask, so each test awaits
 * a resolved promise before it looks at the workers.
 */
import { expect, test, vi } from 'vitest';
import type { DrawMessage, DrawReply } from './draw-worker.ts';
import { DrawWorkerPool } from './draw-worker-pool.ts';

class FakeWorker {
	static all: FakeWorker[] = [];
	posted: DrawMessage[] = [];
	onmessage?: (event: { data: DrawReply }) => void;
	onerror?: () => void;
	terminate = vi.fn();
	constructor() {
		FakeWorker.all.push(this);
	}
	postMessage(message: DrawMessage) {
		this.posted.push(message);
	}
	get types() {
		return this.posted.map(({ type }) => type).join();
	}
}

const look = { applyTexture: false, applyCrop: false };

function setUp() {
	// The list is static and would otherwise keep the workers of the previous test.
	FakeWorker.all = [];
	const pool = new DrawWorkerPool(() => new FakeWorker() as unknown as Worker);
	const log: string[] = [];
	const draw = (frame: number, current = 5) =>
		pool.draw({
			canvas: { transferControlToOffscreen: () => frame } as unknown as HTMLCanvasElement,
			payload: { slices: [], geometry: {} as never },
			look,
			distance: () => Math.abs(frame - current),
			onDrawn: () => log.push(`drawn ${frame}`),
			onFailed: () => log.push(`failed ${frame}`)
		});
	// Lists the frame last sent to each worker, in order of creation. The fake canvas transfers
	// its frame number, so `canvas` is that number. A released or crashed worker still shows its
	// last frame.
	const drawing = () =>
		FakeWorker.all.map(({ posted }) => {
			const last = posted.findLast(({ type }) => type === 'draw');
			return last?.type === 'draw' ? last.canvas : undefined;
		});
	return { draw, drawing, log };
}

test('draws the nearest pages first, limited by the number of workers', async () => {
	const { draw, drawing } = setUp();
	const held = [1, 9, 7, 5, 4, 6, 3, 8].map((frame) => draw(frame));
	await Promise.resolve();
	expect(drawing()).toEqual([5, 4, 6, 7, 3, 8]);
	// Releasing page 5 starts the nearest waiting page. Page 9 was released before it was drawn.
	held[1]!.release();
	// Page 5 was on the first worker, which takes page 1 within this call, so no await is needed.
	held[3]!.release();
	expect(drawing()).toEqual([1, 4, 6, 7, 3, 8]);
	expect(FakeWorker.all).toHaveLength(6);
});

test('ignores messages about a released page', async () => {
	const { draw, log } = setUp();
	const first = draw(5);
	await Promise.resolve();
	const [worker] = FakeWorker.all;
	// Ids count up from 1 in each pool, so this answers the first draw, although the same worker
	// draws the second.
	const answer = { data: { id: 1, look } };
	first.release();
	draw(5);
	await Promise.resolve();
	worker!.onmessage!(answer);
	expect(log).toEqual([]);
	worker!.onmessage!({ data: { id: 2, look } });
	worker!.onmessage!({ data: { id: 2 } });
	expect(log).toEqual(['drawn 5', 'failed 5']);
	expect(worker!.types).toBe('draw,release,draw');
});

test('replaces a crashed worker', async () => {
	const { draw, log, drawing } = setUp();
	// Crashes the idle worker that the constructor started: no page is affected, so nothing is
	// logged for it.
	FakeWorker.all[0]!.onerror!();
	draw(5);
	await Promise.resolve();
	FakeWorker.all[1]!.onerror!();
	expect(log).toEqual(['failed 5']);
	draw(5);
	await Promise.resolve();
	expect(drawing()).toEqual([undefined, 5, 5]);
});
