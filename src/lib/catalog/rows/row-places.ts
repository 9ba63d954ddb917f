import type { Attachment } from 'svelte/attachments';

/** How far each row was scrolled sideways, by its key. */
const places = new Map<string, number>();

/** A row that is drawn again stands where the reader left it, once its cards are there. */
export const keepRowPlace =
	(key: string): Attachment<HTMLElement> =>
	(element) => {
		const place = places.get(key) ?? 0;
		const stopped = new AbortController();
		const { signal } = stopped;
		const cards = new MutationObserver(goBack);

		function goBack() {
			const line = element.querySelector('.scroll-row');
			if (!line) return;
			line.scrollLeft = place;
			if (line.scrollLeft >= place - 1) settle();
		}
		/** Also when the reader takes the row in hand before all of its cards have come. */
		function settle() {
			cards.disconnect();
			element.addEventListener(
				'scroll',
				({ target }) => places.set(key, (target as Element).scrollLeft),
				{ capture: true, passive: true, signal }
			);
		}

		if (place > 0) {
			element.addEventListener('pointerdown', settle, { once: true, signal });
			cards.observe(element, { childList: true, subtree: true });
			goBack();
		} else {
			settle();
		}
		return () => {
			cards.disconnect();
			stopped.abort();
		};
	};
