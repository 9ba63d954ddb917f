import { onHardwareBack } from '#lib/platform/app.ts';

interface BackHandler {
	priority: number;
	/** Answers false to leave the press to the next handler. */
	run: () => unknown;
}

/** The first one answers: the highest priority, and of equals the newest. */
let handlers: BackHandler[] = [];
let listening = false;

function press(): void {
	for (const handler of handlers) if (handler.run() !== false) return;
}

/**
 * Answers the phone's back button until the returned function is called. The shell's own answer,
 * a step back, has priority 0.
 */
export function onBackButton(run: BackHandler['run'], priority = 1): () => void {
	if (!listening) onHardwareBack(press);
	listening = true;
	const handler = { priority, run };
	const place = handlers.findIndex((other) => other.priority <= priority);
	handlers = handlers.toSpliced(place < 0 ? handlers.length : place, 0, handler);
	return () => {
		handlers = handlers.filter((other) => other !== handler);
	};
}
