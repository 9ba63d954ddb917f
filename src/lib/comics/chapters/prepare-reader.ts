import { preloadCode } from '$app/navigation';
import { READER_ROUTE } from '#lib/core/routes.ts';

/** Preloads the reader's code. Call it when a link to the reader is visible and the network is idle. */
export function prepareReader(): void {
	// Errors are ignored, because the router imports the code again when the reader opens.
	preloadCode(READER_ROUTE).catch(() => {});
}
