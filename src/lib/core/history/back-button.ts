import { onHardwareBack } from '#lib/platform/app.ts';

interface BackHandler {
	priority: number;
	/** Returning false passes the button press on to the next handler. */
	run: () => unknown;
}

/** Sorted by descending priority, newest first. */
let handlers: BackHandler[] = [];
let listening = false;

function press(): void {
	for (const handler of handlers) if (handler.run() !== false) return;
}

/**
 * Handles the phone's hardware back button until the returned function is called. The app shell's default
 * handler, which navigates back, has priority 0.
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
