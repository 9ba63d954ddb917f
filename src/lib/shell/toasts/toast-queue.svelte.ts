import type { Toast } from './toast.ts';

const SHOWN_MS: Partial<Record<string, number>> = { long: 7000, medium: 5000 };
const SHORT_MS = 3000;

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
		setTimeout(() => (this.visible = false), SHOWN_MS[toast.duration ?? ''] ?? SHORT_MS);
	}
}
