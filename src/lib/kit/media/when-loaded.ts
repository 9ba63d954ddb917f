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
		let left = false;
		const loaded = async () => {
			// A busy phone shows nothing for seconds of what it has yet to decode.
			await image.decode().catch(() => {});
			if (!left) tell(performance.now() - start > MOMENT_MS);
		};
		image.addEventListener('load', loaded, { once: true });
		return () => {
			left = true;
			image.removeEventListener('load', loaded);
		};
	};
