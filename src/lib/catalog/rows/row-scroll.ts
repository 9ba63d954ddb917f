import type { Attachment } from 'svelte/attachments';

/**
 * Horizontal positions by page name and row number. Not stored in `PageRow`, because a sign-in recreates the
 * rows.
 */
const scrollPositions = new Map<string, number>();

/** Restores a row's horizontal scroll position once its cards are rendered. */
export const restoreRowScroll =
	(key: string): Attachment<HTMLElement> =>
	(element) => {
		const savedPosition = scrollPositions.get(key) ?? 0;
		const stopped = new AbortController();
		const { signal } = stopped;
		const cards = new MutationObserver(restore);

		function restore() {
			const line = element.querySelector('.scroll-row');
			if (!line) return;
			line.scrollLeft = savedPosition;
			if (line.scrollLeft >= savedPosition - 1) startRecording();
		}
		/** Stops restoring the saved scroll position, and records the row's position from now on. */
		function startRecording() {
			cards.disconnect();
			element.addEventListener(
				'scroll',
				({ target }) => scrollPositions.set(key, (target as Element).scrollLeft),
				{ capture: true, passive: true, signal }
			);
		}

		if (savedPosition > 0) {
			element.addEventListener('pointerdown', startRecording, { once: true, signal });
			cards.observe(element, { childList: true, subtree: true });
			restore();
		} else {
			startRecording();
		}
		return () => {
			cards.disconnect();
			stopped.abort();
		};
	};
