import type { Attachment } from 'svelte/attachments';

/** Images that load faster than this appear without a fade. */
const FADE_AFTER_MS = 150;

/**
 * Replaces the URL of removed images to stop their requests. Without a `src`, Chromium would keep the
 * image and the page around it in memory forever; an empty one fires an `error` event.
 */
const EMPTY_IMAGE = 'data:image/gif;base64,R0lGODlhAQABAAAAACH5BAEKAAEALAAAAAABAAEAAAICTAEAOw==';

/**
 * Calls `onReady` when an image can be displayed. `late` is true if it should fade in, because the user
 * has had to wait; cached images are ready immediately.
 */
export const whenLoaded =
	(onReady: (late: boolean) => void): Attachment<HTMLImageElement> =>
	(image) => {
		if (image.complete && image.naturalWidth > 0) return onReady(false);
		const start = performance.now();
		let removed = false;
		const loaded = async () => {
			// Wait for decoding, too: on a busy phone it can take seconds after the `load` event.
			await image.decode().catch(() => {});
			if (!removed) onReady(performance.now() - start > FADE_AFTER_MS);
		};
		image.addEventListener('load', loaded, { once: true });
		return () => {
			removed = true;
			image.removeEventListener('load', loaded);
			// Browsers continue to load images that were removed from the page.
			if (!image.isConnected) image.src = EMPTY_IMAGE;
		};
	};
