import type { Attachment } from 'svelte/attachments';

/** Nobody notices a shorter wait. */
const MOMENT_MS = 150;

/**
 * Tells when a picture can be shown, and whether it was waited for: only then should it fade in. One
 * that the browser still holds is there at once.
 */
export const whenLoaded =
	(tell: (late: boolean) => void): Attachment<HTMLImageElement> =>
	(image) => {
		if (image.complete && image.naturalWidth > 0) return tell(false);
		const start = performance.now();
		const loaded = () => tell(performance.now() - start > MOMENT_MS);
		image.addEventListener('load', loaded, { once: true });
		return () => image.removeEventListener('load', loaded);
	};
