import type { Toast } from '#lib/core/records.ts';

const SHOWN_MS = { short: 3000, medium: 5000, long: 7000 };

/** Shows one toast after the other. */
export class ToastQueue {
	visible = $state(false);
	current = $state.raw<Toast>({ message: '' });
	/** The first one is on the screen until it has left. */
	#queue: Toast[] = [];

	add(toast: Toast): void {
		if (!toast.message) return;
		this.#queue.push(toast);
		if (this.#queue.length === 1) this.#show(toast);
	}

	/** To be called when the card has left the screen. */
	next(): void {
		this.#queue.shift();
		if (this.#queue[0]) this.#show(this.#queue[0]);
	}

	#show(toast: Toast) {
		this.current = toast;
		this.visible = true;
		setTimeout(() => (this.visible = false), SHOWN_MS[toast.duration ?? 'short']);
	}
}
