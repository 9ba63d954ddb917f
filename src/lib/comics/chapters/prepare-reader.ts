import { preloadCode } from '$app/navigation';
import { READER_ROUTE } from '#lib/core/routes.ts';

/** To be called where a way into the reader has been shown and nothing else is under way. */
export function prepareReader(): void {
	// It is asked for again when it is needed.
	preloadCode(READER_ROUTE).catch(() => {});
}
